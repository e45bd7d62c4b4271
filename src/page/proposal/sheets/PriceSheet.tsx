import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import { vatWords } from '../../../core/estimate/vat.ts';
import { shownVatPct, vatFactorOf } from '../../../core/proposal/content/priceRows.ts';
import { CheckBox, Segmented } from '../../kit/fields/Switches.tsx';
import { patchKp } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import { HiddenLines } from './HiddenLines.tsx';
import { PriceBySystems } from './PriceBySystems.tsx';
import { PriceSpecification } from './PriceSpecification.tsx';
import type { PriceViewProps } from './priceParts.tsx';
import type { SheetProps } from './sheetDoc.ts';
import { KpSheet, KpSheetTitle } from './sheetParts.tsx';

/** What it costs: by systems, or line by line. */
export function PriceSheet(props: SheetProps) {
  const { doc } = props;
  const { project, kp } = useProposal();
  const { vatPct } = project.cost?.settings ?? DEFAULT_COST_SETTINGS;
  const shownVat = shownVatPct(project.cost);
  const isSpec = kp.priceView === 'spec';
  const view: PriceViewProps = { ...props, withVat: shownVat > 0, factor: vatFactorOf(project.cost) };
  return (
    <KpSheet doc={doc} id="price">
      <KpSheetTitle
        doc={doc}
        id="price"
        sec="price"
        lead={`${isSpec ? 'Полная спецификация' : 'Цена по системам'}, ${vatWords(shownVat)}`}
      />
      <PriceOptions {...props} hasVat={vatPct > 0} />
      {isSpec ? <PriceSpecification {...view} /> : <PriceBySystems {...view} />}
      {isSpec && <HiddenLines />}
    </KpSheet>
  );
}

function PriceOptions({ hide, hasVat }: SheetProps & { hasVat: boolean }) {
  const { kp, edit } = useProposal();
  if (!edit) return null;
  return (
    <div className="kpd-bar">
      <Segmented
        label="Вид цены"
        value={kp.priceView ?? 'systems'}
        onChange={(priceView) => edit.change(patchKp({ priceView }))}
        options={[
          { value: 'systems', title: 'по системам' },
          { value: 'spec', title: 'полная спецификация (здесь можно убрать позицию)' },
        ]}
      />
      {hasVat && (
        <CheckBox
          label="цены с НДС"
          checked={kp.vatIncl !== false}
          onChange={(vatIncl) => edit.change(patchKp({ vatIncl }))}
        />
      )}
      {kp.priceView === 'spec' && (
        <CheckBox
          label="цена каждой строки"
          checked={kp.showLinePrices}
          onChange={(showLinePrices) => edit.change(patchKp({ showLinePrices }))}
        />
      )}
      {hide('price')}
    </div>
  );
}
