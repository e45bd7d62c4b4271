// What both views of the price have in common.
import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import { totalRows } from '../../../core/estimate/vat.ts';
import { estimateOf } from '../../../core/project/derived.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { lowerFirst } from '../../../core/text/words.ts';
import { addExtraLine } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import { ExtraPriceLine } from './ExtraPriceLine.tsx';
import { extraLines } from './extraLines.ts';
import { KpAddButton } from './fields.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpSum } from './sheetParts.tsx';

export interface PriceViewProps extends SheetProps {
  /** Sums are shown with VAT. */
  withVat: boolean;
  /** What sums without VAT are multiplied with. */
  factor: number;
}

export const NO_PRICE = <span className="kpd-noprice">по запросу</span>;

export interface PriceHeadProps {
  title: string;
  withVat: boolean;
  /** While editing every row ends with a cell for its buttons. */
  editing: boolean;
}

export function PriceHead({ title, withVat, editing }: PriceHeadProps) {
  return (
    <thead>
      <tr>
        <th>{title}</th>
        <th>Количество</th>
        <th>{withVat ? 'Сумма с НДС' : 'Сумма без НДС'}</th>
        {editing && <th />}
      </tr>
    </thead>
  );
}

export interface GroupRowProps {
  title: string;
  note?: string | undefined;
  /** Sum as it is shown. */
  sum: number;
  editing: boolean;
}

export function GroupRow({ title, note, sum, editing }: GroupRowProps) {
  return (
    <tr className="kpd-r-grp">
      <td>
        {typographyRu(title)}
        {note && <small>{typographyRu(note)}</small>}
      </td>
      <td />
      <td>
        <KpSum value={sum} />
      </td>
      {editing && <td />}
    </tr>
  );
}

/** What the customer may ask for beside the offer. */
export function OnRequestRows({ doc, m, on }: PriceViewProps) {
  if (!on('priceNotes')) return null;
  const section = on('summary') && doc.sec('equip');
  return m.onRequest.map(({ title }) => (
    <tr key={title} className="kpd-r-opt">
      <td>
        {typographyRu(`Опция: ${lowerFirst(title)}`)}
        <small>{typographyRu(`в итог не входит${section ? `, зачем — в разделе ${section}` : ''}`)}</small>
      </td>
      <td>{m.cold.length > 1 && 'на камеру'}</td>
      <td>{NO_PRICE}</td>
      {doc.editing && <td />}
    </tr>
  ));
}

/** The engineer's own lines and options. */
export function ExtraRows({ doc, factor, showLinePrices }: PriceViewProps & { showLinePrices: boolean }) {
  const { kp, edit } = useProposal();
  const { lines, options, sum } = extraLines(kp, doc.editing, factor);
  if (lines.length + options.length === 0 && !edit) return null;
  return (
    <tbody>
      <GroupRow title="Дополнительно" sum={sum} editing={doc.editing} />
      {[...lines, ...options].map((line) => (
        <ExtraPriceLine key={line.id} line={line} factor={factor} showLinePrices={showLinePrices} />
      ))}
      {edit && (
        <tr className="kpd-add">
          <td colSpan={4}>
            <KpAddButton letter="x" add={(id) => addExtraLine(false, id)}>
              + позиция вне расчёта
            </KpAddButton>
            <KpAddButton letter="x" add={(id) => addExtraLine(true, id)}>
              + опция (не входит в итог)
            </KpAddButton>
          </td>
        </tr>
      )}
    </tbody>
  );
}

/** The rows of the total. `inParts`: net sum, VAT and total; else the total and the VAT in it. */
export function TotalRows({ inParts }: { inParts: boolean }) {
  const { project, prices, edit } = useProposal();
  const { vatPct } = project.cost?.settings ?? DEFAULT_COST_SETTINGS;
  return (
    <tbody>
      {totalRows(estimateOf(project, prices).res, vatPct, inParts).map(({ id, title, sum }) => (
        <tr key={id} className={id === 'total' ? 'kpd-r-total' : 'kpd-r-vat'}>
          <td colSpan={2}>{typographyRu(title)}</td>
          <td>
            <KpSum value={sum} />
          </td>
          {edit && <td />}
        </tr>
      ))}
    </tbody>
  );
}
