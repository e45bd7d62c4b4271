import { memo } from 'react';
import { layoutSectionTitle } from '../../../core/proposal/kpSheets.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { lowerFirst, plural } from '../../../core/text/words.ts';
import { classes } from '../../kit/classes.ts';
import { EnvelopeBlock } from './EnvelopeBlock.tsx';
import type { SheetProps } from './sheetDoc.ts';
import {
  KpAppendixRefs,
  KpBlockTitle,
  KpDecisionTiles,
  KpSectionStart,
  KpSheet,
  KpSheetTitle,
} from './sheetParts.tsx';

/** What cools the rooms, and whether it is enough. */
export const EquipmentSheet = memo(function EquipmentSheet(props: SheetProps) {
  const { doc, hide } = props;
  return (
    <KpSheet doc={doc} id="equipment">
      <KpSheetTitle doc={doc} id="equipment" sec="equip" />
      <EquipmentSummary {...props} />
      {doc.appx.envelope && doc.sec('envelope') !== undefined && (
        <>
          <KpSectionStart doc={doc} id="equipment" sec="envelope" first={false} tools={hide('envelope')} />
          <EnvelopeBlock {...props} />
        </>
      )}
    </KpSheet>
  );
});

export function EquipmentSummary({ doc, m, on, hide, note }: SheetProps) {
  const { summary, checks, decisions, onRequest } = m;
  const isOn = on('summary');
  return (
    <>
      {isOn && summary.length > 0 && (
        <table className="kpd-tbl kpd-sumtbl">
          <thead>
            <tr>
              <th>Итог по камерам {hide('summary')}</th>
              <th>Нужно от компрессора</th>
              <th>Компрессор даёт</th>
              <th>Воздухоохладители дают</th>
            </tr>
          </thead>
          <tbody>
            {summary.map(({ label, need, comp, compNote, coolers, coolersNote, bad }) => (
              <tr key={label} className={classes(bad && 'kpd-r-bad')}>
                <td>
                  <b>{typographyRu(label)}</b>
                </td>
                <td>{typographyRu(need)}</td>
                <td>
                  {typographyRu(comp)} {compNote && <small>{typographyRu(`· ${compNote}`)}</small>}
                </td>
                <td>
                  {coolers ? typographyRu(coolers) : '—'}{' '}
                  {coolers && <small>{typographyRu(`· ${coolersNote}`)}</small>}
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
      {isOn && !doc.appx.equip && checks.ok.length > 0 && (
        <p className="kpd-checks">
          Проверки:
          {checks.ok.map((text) => (
            <span key={text}>{typographyRu(text)}</span>
          ))}
        </p>
      )}
      {doc.editing && checks.bad.length > 0 && <FailedChecks texts={checks.bad} />}
      {isOn && !doc.appx.equip && decisions.length > 0 && (
        <>
          <KpBlockTitle>Принятые решения</KpBlockTitle>
          <KpDecisionTiles rows={decisions} />
        </>
      )}
      <KpAppendixRefs
        a={doc.appx}
        items={[
          ['calc', 'расчёт холодопроизводительности'],
          ['equip', 'проверки, решения и паспорта оборудования'],
          ['layout', m.schemes.length > 0 ? 'расстановка и схемы' : lowerFirst(layoutSectionTitle(m))],
        ]}
      />
      {isOn && note('summary')}
      {on('priceNotes') && onRequest.length > 0 && (
        <div className="kpd-block">
          <KpBlockTitle
            note={`по запросу, в итог не входят${doc.sec('price') ? ': строки в разделе стоимости' : ''}`}
          >
            Опции
          </KpBlockTitle>
          <table className="kpd-tbl kpd-opts">
            <tbody>
              {onRequest.map(({ title, why }) => (
                <tr key={title}>
                  <td>
                    <b>{typographyRu(title)}</b>
                  </td>
                  <td>{typographyRu(why)}</td>
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      )}
    </>
  );
}

/** Checks that fail, for the engineer alone: they never print, and stand there also while their section is hidden. */
function FailedChecks({ texts }: { texts: readonly string[] }) {
  const n = texts.length;
  return (
    <div className="kpd-warn" role="alert">
      <b>
        Перед отправкой: расчёт не проходит {n} {plural(n, 'проверку', 'проверки', 'проверок')}.
      </b>{' '}
      Заказчик этот блок не увидит: исправьте подбор на вкладках камеры.
      <ul>
        {texts.map((text) => (
          <li key={text}>{typographyRu(text)}</li>
        ))}
      </ul>
    </div>
  );
}
