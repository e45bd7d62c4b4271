import { memo } from 'react';
import { EXTRA_LINE_NOTE, GROUP_TITLES, type PricedLine } from '../../../core/estimate/cost.ts';
import { PANEL_ACCESSORIES } from '../../../core/estimate/line.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import { listedQtyText } from '../../../core/proposal/content/priceRows.ts';
import { hideKpLine } from '../../../core/proposal/hiddenLines.ts';
import type { EstimateGroup } from '../../../core/records.ts';
import { sumOf } from '../../../core/text/numbers.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useContextMenu } from '../../project/contextMenu.ts';
import { type KpEditHooks, useProposal } from '../proposalInHand.ts';
import {
  ExtraRows,
  GroupRow,
  NO_PRICE,
  OnRequestRows,
  PriceHead,
  type PriceViewProps,
  TotalRows,
} from './priceParts.tsx';
import { KpSum } from './sheetParts.tsx';

/** The estimate line by line. Here a line can be taken out of the proposal and its price. */
export function PriceSpecification(props: PriceViewProps) {
  const { doc, factor, withVat } = props;
  const { editing } = doc;
  const { project, prices, kp, edit } = useProposal();
  const { showLinePrices } = kp;
  const { lines, works, saleByGroup } = estimateOf(project, prices).res;
  const ownWorks = works.filter(({ note }) => note !== EXTRA_LINE_NOTE);
  const groups = (Object.keys(GROUP_TITLES) as EstimateGroup[])
    .map((id) => ({ id, rows: lines.filter(({ group }) => group === id) }))
    .filter(({ rows }) => rows.length > 0);
  return (
    <table className="kpd-tbl kpd-sums">
      <PriceHead title="Раздел и позиции" withVat={withVat} editing={editing} />
      {groups.map(({ id, rows }) => (
        <tbody key={id}>
          <GroupRow title={GROUP_TITLES[id]} sum={saleByGroup[id] * factor} editing={editing} />
          {rows
            .filter(({ source }) => source !== 'included')
            .map((line) => (
              <LineRow key={line.key} line={line} factor={factor} showPrice={showLinePrices} edit={edit} />
            ))}
          {id === 'equipment' && <OnRequestRows {...props} />}
        </tbody>
      ))}
      {ownWorks.length > 0 && (
        <tbody>
          <GroupRow title="Работы" sum={sumOf(ownWorks.map(({ sale }) => sale)) * factor} editing={editing} />
          {ownWorks.map(({ title, sale }, i) => (
            <tr key={i}>
              <td>{typographyRu(title)}</td>
              <td />
              <td>{showLinePrices && <KpSum value={sale * factor} />}</td>
              {editing && <td />}
            </tr>
          ))}
        </tbody>
      )}
      <ExtraRows {...props} showLinePrices={showLinePrices} />
      <TotalRows {...props} inParts />
    </table>
  );
}

interface LineRowProps {
  line: PricedLine;
  factor: number;
  showPrice: boolean;
  edit: KpEditHooks | undefined;
}

const LineRow = memo(function LineRow({ line, factor, showPrice, edit }: LineRowProps) {
  const menuOf = useContextMenu();
  const { key, title, source, sale } = line;
  return (
    <tr onContextMenu={edit && menuOf({ kind: 'line', key, title })}>
      <td>{typographyRu(lineTitle(line))}</td>
      <td>{typographyRu(listedQtyText(line))}</td>
      <td>{showPrice && (source === 'none' ? NO_PRICE : <KpSum value={sale * factor} />)}</td>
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
});

function lineTitle({ key, title, chamber }: Pick<PricedLine, 'key' | 'title' | 'chamber'>): string {
  return chamber && !key.startsWith('door') ? `${title} · ${chamber}` : title;
}
