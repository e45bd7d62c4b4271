/*
 * Draws the heat balance as a table with one figure column per group of rooms, followed by the
 * formula lines that lead to the capacity. Heat gains come first, then their sum, then the credits
 * and the net result. Bar, share and dash in a row are taken from a single reference column, not
 * from all groups together. The bar and peak columns are optional, and heading, Row and sumRow
 * must agree on them or the cells shift.
 */
import type { BalanceRow, BalanceTable } from '../../../core/proposal/content/balance.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { fmtBalanceKw, GROUPS_WITH_BARS, referenceColumn, shareText } from './balance.ts';

/** The heat balance item by item, a column for each group of equal rooms, and how the capacity follows from it. */
export function BalanceBlock({ table }: { table: BalanceTable }) {
  const { groups, rows, credits, sums, peaks, nets, netShare = 0, formula } = table;
  // Bars are dropped when there are more groups than GROUPS_WITH_BARS; Row makes the same
  // comparison for its own cell.
  const hasBars = groups.length <= GROUPS_WITH_BARS;
  // Puts empty cells where other rows have a bar or a peak. Values are matched to groups by index,
  // so there may not be more values than groups.
  const sumRow = (title: string, values: readonly string[], share: string) => (
    <tr className="kpd-r-sum">
      <td>{title}</td>
      {hasBars && <td />}
      {values.map((value, i) => (
        <td key={groups[i]!.label}>{value}</td>
      ))}
      <td>{share}</td>
      {peaks && <td />}
    </tr>
  );
  // The net row needs both credits and nets; without credits the sum of the gains closes the
  // table.
  return (
    <>
      <table className={classes('kpd-tbl kpd-bal', !hasBars && 'kpd-bal-wide')}>
        <thead>
          <tr>
            <th>Статья</th>
            {hasBars && <th />}
            {groups.map(({ label }) => (
              <th key={label}>{typographyRu(label)}</th>
            ))}
            <th>Доля</th>
            {peaks && <th>В смену</th>}
          </tr>
        </thead>
        <tbody>
          {rows.map((row) => (
            <Row key={row.id} row={row} table={table} />
          ))}
          {sumRow(
            'Сумма теплопритоков',
            sums.map((sum) => numFixed(sum, 2)),
            '100 %',
          )}
          {credits.length > 0 && nets && (
            <>
              {credits.map((row) => (
                <Row key={row.id} row={row} table={table} />
              ))}
              {sumRow('Итог за сутки', nets.map(fmtBalanceKw), shareText(netShare))}
            </>
          )}
        </tbody>
      </table>
      <div className="kpd-formula">
        {formula.map(({ f, v }) => (
          <div key={f}>
            <span>{typographyRu(f)}</span>
            <b>
              {v} <small>кВт</small>
            </b>
          </div>
        ))}
      </div>
    </>
  );
}

function Row({ row: { title, kw, share, peak, credit }, table }: { row: BalanceRow; table: BalanceTable }) {
  const { groups, maxKw, peaks } = table;
  // May be undefined when the reference group lacks this item: the bar then has no length and the
  // share is a dash, while other groups still show their figures.
  const value = kw[referenceColumn(table)];
  // Credits can be below zero, and a CSS width cannot, so the bar shows the size and the class
  // shows the sign.
  const width = Math.abs(value ?? 0);
  // A value above zero also keeps the division by width below from being by zero. With value 4,
  // maxKw 8 and peak 3 the bar takes 50% of the cell and the mark stands at 75% of the bar. The
  // peak column prints its figure even where the bar has no mark.
  const hasPeak = peak !== undefined && (value ?? 0) > 0;
  return (
    <tr className={credit && 'kpd-r-neg'}>
      <td>{typographyRu(title)}</td>
      {groups.length <= GROUPS_WITH_BARS && (
        <td>
          <div
            className={classes('kpd-barv', credit && 'kpd-neg', hasPeak && 'kpd-pk')}
            style={{ width: `${(width / maxKw) * 100}%` }}
          >
            {hasPeak && <i style={{ left: `${(peak / width) * 100}%` }} />}
          </div>
        </td>
      )}
      {kw.map((one, i) => (
        <td key={groups[i]!.label}>{one === undefined ? '—' : fmtBalanceKw(one)}</td>
      ))}
      <td>{value === undefined ? '—' : shareText(share)}</td>
      {peaks && <td>{peak !== undefined && numFixed(peak, 2)}</td>}
    </tr>
  );
}
