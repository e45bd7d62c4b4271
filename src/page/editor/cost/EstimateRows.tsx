import { memo } from 'react';
import type { EstimateTable, LineRow, SumRow } from '../../../core/estimate/estimateTable.ts';
import { classes } from '../../kit/classes.ts';
import { tip } from '../../kit/tip.ts';
import { useContextMenu } from '../../project/contextMenu.ts';
import styles from './EstimateRows.module.css';
import { PriceCell } from './PriceCell.tsx';

/** Every line of the estimate by its group, the works and the sums. */
export function EstimateRows({ table, print = false }: { table: EstimateTable; print?: boolean }) {
  const { vat, groups, works, total, vatPart } = table;
  return (
    <table className={print ? styles.printed : styles.table}>
      <thead>
        <tr>
          <th>Позиция</th>
          <th>Кол-во</th>
          <th>Цена закупки с НДС</th>
          <th>Сумма с НДС</th>
          <th>Заказчику с НДС</th>
        </tr>
      </thead>
      {groups.map((group) => (
        <tbody key={group.group} aria-label={group.title}>
          <Sums row={group} look={styles.group} />
          {group.rows.map((row) => (
            <Line key={row.key} row={row} print={print} />
          ))}
        </tbody>
      ))}
      <tbody aria-label={works.title}>
        <Sums row={works} look={styles.group} />
        {works.rows.map((row, i) => (
          <tr key={`${i} ${row.title}`} className={styles.line}>
            <td colSpan={3}>
              <b>{row.title}</b>
              <small>{row.note}</small>
            </td>
            <td>{row.cost}</td>
            <td>{row.sale}</td>
          </tr>
        ))}
      </tbody>
      <tbody aria-label={`Итого с НДС ${vat}`}>
        <Sums row={total} look={styles.total} />
        <Sums row={vatPart} look={styles.vat} />
      </tbody>
    </table>
  );
}

function Sums({ row: { title, cost, sale }, look }: { row: SumRow; look: string | undefined }) {
  return (
    <tr className={look}>
      <th scope="row" colSpan={3}>
        {title}
      </th>
      <td>{cost}</td>
      <td>{sale}</td>
    </tr>
  );
}

/** Drawn anew only when a text in it has changed: of a thousand lines a new price changes one. */
const Line = memo(
  function Line({ row, print }: { row: LineRow; print: boolean }) {
    const { key, title, chamber, spec, basis, qty, cost, sale, isMissing, remark } = row;
    const menuOf = useContextMenu();
    const about = (spec || basis) && (
      <>
        {spec && <small {...tip(spec)}>{spec}</small>}
        {basis && <small {...tip(basis)}>{basis}</small>}
      </>
    );
    const line = (
      <tr
        className={classes(styles.line, isMissing && styles.missing)}
        data-missing={isMissing || undefined}
        onContextMenu={menuOf({ kind: 'line', key, title })}
      >
        <td>
          <b>{title}</b>
          {chamber}
          {!print && about}
        </td>
        <td>{qty}</td>
        <td className={styles.price}>
          <PriceCell row={row} />
        </td>
        <td>
          {cost}
          {remark && <small className={styles.remark}>{remark}</small>}
        </td>
        <td>{sale}</td>
      </tr>
    );
    if (!print) return line;
    return (
      <>
        {line}
        {about && (
          <tr className={styles.about}>
            <td colSpan={5}>{about}</td>
          </tr>
        )}
      </>
    );
  },
  ({ row: a }, { row: b }) => (Object.keys(a) as (keyof LineRow)[]).every((name) => a[name] === b[name]),
);
