import type { ReactNode } from 'react';
import { DEFAULT_SERVICE, kpStages, kpWarranty } from '../../../core/proposal/kpDefaults.ts';
import type { KpState } from '../../../core/records.ts';
import { fmtPct, num, roundTo, sumOf } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { plural, upperFirst } from '../../../core/text/words.ts';
import { patchKp, patchStage } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import { KpArea, KpInput, KpNumber } from './fields.tsx';
import { columns } from './sheetParts.tsx';
import type { TermsSectionProps } from './termsParts.tsx';

/** Most days that a proposal can be valid. */
const LONGEST_DAYS = 365;

/** How it is paid, how long it takes and what is guaranteed. */
export function PaymentTerms({ m, heading }: TermsSectionProps) {
  const { kp, until, edit } = useProposal();
  const stages = kpStages(kp, m.scope);
  const sum = sumOf(stages.map(({ pct }) => pct));
  return (
    <>
      {heading}
      <ol className="kpd-steps" style={columns(Math.max(1, stages.length))}>
        {stages.map(({ pct, text }, i) => (
          <li key={i}>
            {edit ? (
              <>
                <b>
                  <KpNumber
                    label={`Этап ${i + 1}, %`}
                    value={pct}
                    onChange={(value) => edit.change(patchStage(i, { pct: value }, m.scope))}
                  />{' '}
                  %
                </b>
                <KpInput
                  label={`Этап ${i + 1}`}
                  value={text}
                  onChange={(value) => edit.change(patchStage(i, { text: value }, m.scope))}
                />
              </>
            ) : (
              <>
                <b>{num(pct, 2)} %</b>
                <span>{typographyRu(upperFirst(text))}</span>
              </>
            )}
          </li>
        ))}
      </ol>
      {edit && roundTo(sum, 1) !== 100 && (
        <p className="kpd-warn">Сумма этапов оплаты: {fmtPct(sum)}, должно быть 100 %.</p>
      )}
      <dl className="kpd-kv kpd-terms">
        <Term title="Срок" field="leadTime" value={kp.leadTime} />
        <Term title="Гарантия" field="warranty" value={kpWarranty(kp, m.scope)} />
        <Term title="Сервис" field="service" value={kp.service ?? DEFAULT_SERVICE} />
        <TermBox title="Предложение действует">
          {edit ? (
            <>
              <KpNumber
                label="Предложение действует, дней"
                value={kp.validDays}
                onChange={(days) =>
                  edit.change(patchKp({ validDays: Math.min(LONGEST_DAYS, Math.max(1, roundTo(days, 1))) }))
                }
              />{' '}
              {plural(kp.validDays, 'день', 'дня', 'дней')}, до {until}
            </>
          ) : (
            typographyRu(`до ${until}`)
          )}
        </TermBox>
      </dl>
    </>
  );
}

interface TermProps {
  title: string;
  field: keyof KpState & ('leadTime' | 'warranty' | 'service');
  value: string;
}

function Term({ title, field, value }: TermProps) {
  const { edit } = useProposal();
  if (!edit && value.trim() === '') return null;
  return (
    <TermBox title={title}>
      {edit ? (
        <KpArea
          label={title}
          value={value}
          onChange={(text) => edit.change(patchKp({ [field]: text.replaceAll('\n', ' ') }))}
        />
      ) : (
        typographyRu(value)
      )}
    </TermBox>
  );
}

function TermBox({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div>
      <dt>{title}</dt>
      <dd>{children}</dd>
    </div>
  );
}
