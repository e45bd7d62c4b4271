import { Fragment } from 'react';
import { kpBlocksOf } from '../../../core/project/derived.ts';
import type { PriceBlock } from '../../../core/proposal/content/priceRows.ts';
import { typographyRu } from '../../../core/text/typography.ts';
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

/** A block for each refrigeration system, the envelope, the construction part and what else there is. */
export function PriceBySystems(props: PriceViewProps) {
  const { doc, m, factor, withVat } = props;
  const { project, prices } = useProposal();
  const blocks = kpBlocksOf(project, prices).filter(({ kind }) => kind !== 'extra');
  const lastCold = blocks.findLast(({ kind, aux }) => kind === 'cold' && !aux);
  const isShared = m.cuts.some(({ shared }) => shared.length > 0);
  return (
    <table className="kpd-tbl kpd-sums">
      <thead>
        <tr>
          <th>Система и состав</th>
          <th>Количество</th>
          <SumHead withVat={withVat} />
          {doc.editing && <th />}
        </tr>
      </thead>
      {blocks.map((block) => (
        <tbody key={block.id}>
          <tr className="kpd-r-grp">
            <td>
              {typographyRu(block.kind === 'envelope' ? 'Ограждения: панели и двери' : block.title)}
              <BlockNote block={block} isShared={isShared} />
            </td>
            <td />
            <td>
              <KpSum value={block.sale * factor} />
            </td>
            {doc.editing && <td />}
          </tr>
          {block.rows.map(({ title, note, qty = '', sale, noPrice }, i) => (
            <tr key={i}>
              <td>
                {typographyRu(title)}
                {note && <small>{typographyRu(note)}</small>}
              </td>
              <td>{typographyRu(qty)}</td>
              <td>{noPrice ? NO_PRICE : <KpSum value={sale * factor} />}</td>
              {doc.editing && <td />}
            </tr>
          ))}
          {block === lastCold && <OnRequestRows {...props} />}
        </tbody>
      ))}
      <ExtraRows {...props} showLinePrices />
      <TotalRows {...props} inParts={!withVat} />
    </table>
  );
}

function BlockNote({ block: { kind, note }, isShared }: { block: PriceBlock; isShared: boolean }) {
  const common = kind === 'envelope' && isShared ? 'общие стены между камерами посчитаны один раз' : '';
  const text = note ?? common;
  return text ? <small>{typographyRu(text)}</small> : <Fragment />;
}
