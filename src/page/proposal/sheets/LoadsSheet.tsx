import { memo } from 'react';
import { fmtSigned, numFixed } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { roomQuoted } from '../../../core/text/words.ts';
import { BalanceBlock } from './BalanceBlock.tsx';
import { whatIfBars } from './balance.ts';
import type { SheetProps } from './sheetDoc.ts';
import { KpBlockTitle, KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** Why so much cold: the heat balance, and what would change it. */
export const LoadsSheet = memo(function LoadsSheet(props: SheetProps) {
  const { doc, m, on, hide, note } = props;
  const { balanceTable, sens } = m;
  return (
    <KpSheet doc={doc} id="loads">
      <KpSheetTitle doc={doc} id="loads" sec="calc" />
      {on('loads') && balanceTable && (
        <div className="kpd-block0">
          <KpBlockTitle note="кВт, среднесуточно" tools={hide('loads')}>
            Тепловой баланс
          </KpBlockTitle>
          <BalanceBlock table={balanceTable} />
          {note('loads')}
        </div>
      )}
      {on('sens') && sens && (
        <div className="kpd-block">
          <KpBlockTitle
            note={`${m.cold.length > 1 ? `${roomQuoted(sens.room.c.name)}, ` : ''}сейчас ${numFixed(sens.base, 1)} кВт`}
            tools={hide('sens')}
          >
            Что изменит мощность
          </KpBlockTitle>
          <SensitivityBlock {...props} />
          {note('sens')}
        </div>
      )}
    </KpSheet>
  );
});

export function SensitivityBlock({ m: { sens } }: Pick<SheetProps, 'm'>) {
  if (!sens) return null;
  const bars = whatIfBars(sens);
  return (
    <table className="kpd-tbl kpd-sens">
      <thead>
        <tr>
          <th>Если будет так</th>
          <th>меньше · больше</th>
          <th>Q0, кВт</th>
        </tr>
      </thead>
      <tbody>
        {sens.rows.map(({ title, q, dPct }, i) => (
          <tr key={title}>
            <td>{typographyRu(title)}</td>
            <td>
              <div className="kpd-track">
                <i
                  className={bars[i]!.isUp ? 'kpd-up' : 'kpd-dn'}
                  style={{ width: `${bars[i]!.percent}%` }}
                />
              </div>
            </td>
            <td>
              {numFixed(q, 1)} <small className="kpd-dq">{fmtSigned(dPct, 0)} %</small>
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
