import { panelSupply, suppliesTotal } from '../../../core/proposal/content/panelDifferences.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import type { SheetProps } from './sheetDoc.ts';

/** What every control panel takes from the mains. */
export function ElectricSummary({ m: { served } }: Pick<SheetProps, 'm'>) {
  if (served.length === 0) return null;
  return (
    <table className="kpd-tbl kpd-elsum">
      <thead>
        <tr>
          <th>Щит управления</th>
          <th>Pр, кВт</th>
          <th>Iр, А</th>
          <th>Вводной автомат</th>
          <th>Кабель ввода</th>
        </tr>
      </thead>
      <tbody>
        {served.map((room) => {
          const { name, kw, ib, breaker, cable } = panelSupply(room);
          return (
            <tr key={room.c.id}>
              <td>
                <b>{typographyRu(name)}</b>
              </td>
              <td>{kw}</td>
              <td>{ib}</td>
              <td>{breaker}</td>
              <td>{typographyRu(`${cable} мм²`)}</td>
            </tr>
          );
        })}
        {served.length > 1 && (
          <tr className="kpd-r-sum">
            <td>Итого, сумма расчётных мощностей</td>
            <td>{typographyRu(`${suppliesTotal(served)} кВт`)}</td>
            <td colSpan={3} />
          </tr>
        )}
      </tbody>
    </table>
  );
}
