import { EXTRA_LINE_NOTE, GROUP_TITLES, type PricedLine } from '../../../core/estimate/cost.ts';
import { PANEL_ACCESSORIES } from '../../../core/estimate/line.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import { hideKpLine } from '../../../core/proposal/hiddenLines.ts';
import type { EstimateGroup, KpState } from '../../../core/records.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useContextMenu } from '../../project/contextMenu.ts';
import { useProposal } from '../proposalInHand.ts';
import {
  ExtraRows,
  NO_PRICE,
  OnRequestRows,
  type PriceViewProps,
  SumHead,
  TotalRows,
} from './priceParts.tsx';
import { KpSum } from './sheetParts.tsx';

/** The estimate line by line. Here a line can be taken out of the proposal and its price. */
export function PriceSpecification(props: PriceViewProps) {
  const { doc, factor, withVat } = props;
  const { project, prices, kp } = useProposal();
  const { lines, works, saleByGroup } = estimateOf(project, prices).res;
  const ownWorks = works.filter(({ note }) => note !== EXTRA_LINE_NOTE);
  const sumOfWorks = ownWorks.reduce((sum, { sale }) => sum + sale, 0);
  const groups = (Object.keys(GROUP_TITLES) as EstimateGroup[])
    .map((id) => ({ id, rows: lines.filter(({ group }) => group === id) }))
    .filter(({ rows }) => rows.length > 0);
  const head = (title: string, sum: number) => (
    <tr className="kpd-r-grp">
      <td>{title}</td>
      <td />
      <td>
        <KpSum value={sum * factor} />
      </td>
      {doc.editing && <td />}
    </tr>
  );
  return (
    <table className="kpd-tbl kpd-sums">
      <thead>
        <tr>
          <th>Раздел и позиции</th>
          <th>Количество</th>
          <SumHead withVat={withVat} />
          {doc.editing && <th />}
        </tr>
      </thead>
      {groups.map(({ id, rows }) => (
        <tbody key={id}>
          {head(GROUP_TITLES[id], saleByGroup[id])}
          {rows
            .filter(({ source }) => source !== 'included')
            .map((line) => (
              <LineRow key={line.key} line={line} kp={kp} factor={factor} />
            ))}
          {id === 'equipment' && <OnRequestRows {...props} />}
        </tbody>
      ))}
      {ownWorks.length > 0 && (
        <tbody>
          {head('Работы', sumOfWorks)}
          {ownWorks.map(({ title, sale }, i) => (
            <tr key={i}>
              <td>{typographyRu(title)}</td>
              <td />
              <td>{kp.showLinePrices && <KpSum value={sale * factor} />}</td>
              {doc.editing && <td />}
            </tr>
          ))}
        </tbody>
      )}
      <ExtraRows {...props} showLinePrices={kp.showLinePrices} />
      <TotalRows {...props} inParts />
    </table>
  );
}

function LineRow({ line, kp, factor }: { line: PricedLine; kp: KpState; factor: number }) {
  const { edit } = useProposal();
  const menuOf = useContextMenu();
  const { key, title, qty, unit, source, sale } = line;
  return (
    <tr onContextMenu={edit && menuOf({ kind: 'line', key, title })}>
      <td>{typographyRu(lineTitle(line))}</td>
      <td>{typographyRu(`${numFixed(qty, unit === 'шт' ? 0 : 1)} ${unit}`)}</td>
      <td>{kp.showLinePrices && (source === 'none' ? NO_PRICE : <KpSum value={sale * factor} />)}</td>
      {edit && (
        <td>
          {key !== PANEL_ACCESSORIES && (
            <button
              type="button"
              className="kpd-x"
              data-tip="Убрать позицию из КП и из расчёта стоимости"
              onClick={() => edit.change((now) => hideKpLine(now, key))}
            >
              убрать
            </button>
          )}
        </td>
      )}
    </tr>
  );
}

function lineTitle({ key, title, chamber }: Pick<PricedLine, 'key' | 'title' | 'chamber'>): string {
  return chamber && !key.startsWith('door') ? `${title} · ${chamber}` : title;
}
