import { memo } from 'react';
import { PANEL_ACCESSORIES } from '../../../core/estimate/line.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import { listedQtyText } from '../../../core/proposal/content/priceRows.ts';
import { type SpecificationRow, specificationOf } from '../../../core/proposal/content/specification.ts';
import { hideKpLine } from '../../../core/proposal/hiddenLines.ts';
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
  const { groups, works, worksSum } = specificationOf(estimateOf(project, prices).res, factor);
  return (
    <table className="kpd-tbl kpd-sums">
      <PriceHead title="Раздел и позиции" withVat={withVat} editing={editing} />
      {groups.map(({ id, title, sum: ofGroup, rows }) => (
        <tbody key={id}>
          <GroupRow title={title} sum={ofGroup} editing={editing} />
          {rows.map((row) => (
            <LineRow key={row.line.key} row={row} showPrice={showLinePrices} edit={edit} />
          ))}
          {id === 'equipment' && <OnRequestRows {...props} />}
        </tbody>
      ))}
      {works.length > 0 && (
        <tbody>
          <GroupRow title="Работы" sum={worksSum} editing={editing} />
          {works.map(({ title, sum }, i) => (
            <tr key={i}>
              <td>{typographyRu(title)}</td>
              <td />
              <td>{showLinePrices && <KpSum value={sum} />}</td>
              {editing && <td />}
            </tr>
          ))}
        </tbody>
      )}
      <ExtraRows {...props} showLinePrices={showLinePrices} />
      <TotalRows inParts />
    </table>
  );
}

interface LineRowProps {
  row: SpecificationRow;
  showPrice: boolean;
  edit: KpEditHooks | undefined;
}

const LineRow = memo(function LineRow({ row, showPrice, edit }: LineRowProps) {
  const menuOf = useContextMenu();
  const { line, sum } = row;
  const { key, title, source } = line;
  return (
    <tr onContextMenu={edit && menuOf({ kind: 'line', key, title })}>
      <td>{typographyRu(row.title)}</td>
      <td>{typographyRu(listedQtyText(line))}</td>
      <td>{source === 'none' ? NO_PRICE : showPrice && <KpSum value={sum} />}</td>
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
