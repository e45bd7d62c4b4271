import { extraLineSum } from '../../../core/proposal/content/priceRows.ts';
import type { KpExtraLine } from '../../../core/records.ts';
import { currencySign } from '../../../core/text/region.ts';
import { typographyRu } from '../../../core/text/typography.ts';
import { classes } from '../../kit/classes.ts';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { patchExtraLine, removeExtraLine, setOption } from '../editing.ts';
import { type KpEditHooks, useProposal } from '../proposalInHand.ts';
import { extraQtyText, extraTitle } from './extraLines.ts';
import { enterAdded, KpInput, KpNumber } from './fields.tsx';
import { KpSum } from './sheetParts.tsx';

export interface ExtraPriceLineProps {
  line: KpExtraLine;
  factor: number;
  showLinePrices: boolean;
}

/** A line outside the calculation, or an option. */
export function ExtraPriceLine({ line, factor, showLinePrices }: ExtraPriceLineProps) {
  const { edit } = useProposal();
  if (edit) return <EditedLine line={line} edit={edit} />;
  const { option } = line;
  const title = extraTitle(line);
  const sum = extraLineSum(line, factor);
  return (
    <tr className={classes(option && 'kpd-r-opt')}>
      <td>
        {typographyRu(option ? `Опция: ${title}` : title)}
        {option && <small>в итог не входит</small>}
      </td>
      <td>{typographyRu(extraQtyText(line))}</td>
      <td>
        {(showLinePrices || option) && <KpSum value={sum} sign={option && sum >= 0 ? '+\u00a0' : ''} />}
      </td>
    </tr>
  );
}

function EditedLine({ line, edit }: { line: KpExtraLine; edit: KpEditHooks }) {
  const { id, title, qty, unit, price, option = false } = line;
  const patch = (change: Partial<KpExtraLine>) => edit.change(patchExtraLine(id, change));
  return (
    <tr className="kpd-r-edit">
      <td>
        <KpInput
          ref={enterAdded(id)}
          label="Наименование"
          placeholder="Наименование, например «Доставка до объекта»"
          value={title}
          onChange={(text) => patch({ title: text })}
        />
      </td>
      <td>
        <KpNumber label="Количество" value={qty} onChange={(value) => patch({ qty: value })} />
        <KpInput label="Единица" value={unit} onChange={(text) => patch({ unit: text })} />
      </td>
      <td>
        <KpNumber label="Цена" value={price} onChange={(value) => patch({ price: value })} />
        <small>{currencySign()}/ед. без НДС</small>
      </td>
      <td>
        <CheckBox
          label="опция"
          hint="Опция: отдельной строкой, в итог не входит"
          checked={option}
          onChange={(isOption) => edit.change(setOption(id, isOption))}
        />
        <button type="button" className="kpd-x" onClick={() => edit.change(removeExtraLine(id))}>
          удалить
        </button>
      </td>
    </tr>
  );
}
