import { memo, type ReactNode } from 'react';
import { kpBlocksOf } from '../../../core/project/derived.ts';
import { blockHeading, type PrintedBlock } from '../../../core/proposal/content/priceRows.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { useProposal } from '../proposalInHand.ts';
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

/** A block for each refrigeration system, the envelope, the construction part and what else there is. */
export function PriceBySystems(props: PriceViewProps) {
  const { doc, m, withVat } = props;
  const { project, prices } = useProposal();
  const blocks = kpBlocksOf(project, prices).filter(({ kind }) => kind !== 'extra');
  const lastCold = blocks.findLast(({ kind, aux }) => kind === 'cold' && !aux);
  const isShared = m.spec.length > 0 && m.cuts.some(({ shared }) => shared.length > 0);
  return (
    <table className="kpd-tbl kpd-sums">
      <PriceHead title="Система и состав" withVat={withVat} editing={doc.editing} />
      {blocks.map((block) => (
        <Block key={block.id} block={block} isShared={isShared} editing={doc.editing}>
          {block === lastCold && <OnRequestRows {...props} />}
        </Block>
      ))}
      <ExtraRows {...props} showLinePrices />
      <TotalRows inParts={!withVat} />
    </table>
  );
}

interface BlockProps {
  block: PrintedBlock;
  /** Some walls that are sold belong to two rooms. */
  isShared: boolean;
  editing: boolean;
  children: ReactNode;
}

const Block = memo(function Block({ block, isShared, editing, children }: BlockProps) {
  const common = block.kind === 'envelope' && isShared ? 'общие стены посчитаны один раз' : undefined;
  return (
    <tbody>
      <GroupRow title={blockHeading(block)} note={block.note ?? common} sum={block.sum} editing={editing} />
      {block.rows.map(({ title, note, qty = '', sum, noPrice }, i) => (
        <tr key={i}>
          <td>
            {typographyRu(title)}
            {note && <small>{typographyRu(note)}</small>}
          </td>
          <td>{typographyRu(qty)}</td>
          <td>{noPrice ? NO_PRICE : <KpSum value={sum} />}</td>
          {editing && <td />}
        </tr>
      ))}
      {children}
    </tbody>
  );
});
