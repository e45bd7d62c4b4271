import { buildPrice } from '../../../core/construction/buildItems.ts';
import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import { resetBuildPrices, setBuildPrice } from '../../../core/project/edits/buildEdits.ts';
import type { BuildPrices as Prices } from '../../../core/records.ts';
import { currencySign } from '../../../core/text/region.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import styles from './Build.module.css';
import type { BuildPart } from './buildPart.ts';

interface PriceRow {
  name: keyof Prices;
  label: string;
  unit: string;
  /** The price is asked for only where there is such a design. */
  only?: 'r' | 'pb';
}

function priceRows(): { title: string; rows: PriceRow[] }[] {
  return [
    {
      title: 'Поставка',
      rows: [
        { name: 'steelPerT', label: 'Металлоконструкции с изготовлением', unit: 'т' },
        { name: 'hangersPerT', label: 'Подвесы потолка', unit: 'т', only: 'r' },
        { name: 'roofingPerM2', label: 'Профлист с крепежом', unit: 'м²', only: 'r' },
        { name: 'xpsPerM3', label: 'Утеплитель XPS', unit: 'м³' },
      ],
    },
    {
      title: 'Работы',
      rows: [
        { name: 'steelInstallPerT', label: 'Монтаж металлоконструкций', unit: 'т' },
        { name: 'roofInstallPerM2', label: 'Монтаж кровли', unit: 'м²', only: 'r' },
        { name: 'foundationPerM3', label: 'Фундаменты под ключ', unit: 'м³' },
        {
          name: 'wallSupportPerPc',
          label: 'Опорный узел на стену здания (разметка, сверление, химические анкеры, установка столика)',
          unit: 'шт',
          only: 'pb',
        },
        { name: 'stripPerM3', label: translate('build.priceStrip'), unit: 'м³' },
        { name: 'fillPerM3', label: translate('build.priceFill'), unit: 'м³' },
        { name: 'curbPerM3', label: 'Подбетонка с песчаной подушкой под ключ', unit: 'м³' },
        {
          name: 'floorPerM2',
          label: 'Пол под ключ: гидроизоляция, плита, топпинг (без XPS)',
          unit: 'м²',
        },
        { name: 'floorHeatingPerM2', label: 'Обогрев основания пола', unit: 'м²' },
      ],
    },
  ];
}

/** What the construction part is priced with. */
export function BuildPrices({ part: { editor, designs } }: { part: BuildPart }) {
  const prices = (editor.project.cost?.settings ?? DEFAULT_COST_SETTINGS).build;
  return (
    <details className={styles.fold}>
      <summary>{translate('build.prices')}</summary>
      <Note>{translate('build.pricesHint')}</Note>
      {priceRows().map(({ title, rows }) => (
        <section key={title} aria-label={title}>
          <h4 className={styles.heading}>{title}</h4>
          {rows
            .filter(({ only }) => only === undefined || designs[only])
            .map(({ name, label, unit }) => (
              <NumberField
                key={name}
                className={styles.price}
                label={label}
                unit={`${currencySign()}/${unit}`}
                range={[0, 1e7]}
                value={buildPrice(prices, name)}
                onChange={(price) => editor.edit((now) => setBuildPrice(now, name, price))}
              />
            ))}
        </section>
      ))}
      <LinkButton onClick={() => editor.edit(resetBuildPrices, 'push')}>Вернуть цены по умолчанию</LinkButton>
    </details>
  );
}
