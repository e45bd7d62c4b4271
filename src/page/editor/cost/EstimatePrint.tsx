import { DEFAULT_COST_SETTINGS } from '../../../core/estimate/cost.ts';
import type { Prices } from '../../../core/estimate/warehouseEstimate.ts';
import { estimateTableOf } from '../../../core/project/derived.ts';
import type { ProjectState } from '../../../core/records.ts';
import { longDate } from '../../../core/text/dates.ts';
import { decimalText } from '../../../core/text/numbers.ts';
import { AppLogo } from '../../kit/AppLogo.tsx';
import text from '../../kit/print/textDocument.module.css';
import { costFields } from './costFields.ts';
import { EstimateCards } from './EstimateCards.tsx';
import styles from './EstimatePrint.module.css';
import { EstimateRows } from './EstimateRows.tsx';
import { HiddenLines } from './HiddenLines.tsx';

/** The estimate on paper, for the firm itself. */
export function EstimatePrint({ project, prices }: { project: ProjectState; prices: Prices }) {
  const { meta, cost } = project;
  const table = estimateTableOf(project, prices);
  const about = [
    meta.customer && `Заказчик: ${meta.customer}`,
    meta.engineer && `Инженер: ${meta.engineer}`,
    longDate(prices.now),
    `цены и суммы с НДС ${table.vat}`,
    'внутренний документ: закупка и маржа',
  ];
  return (
    <article className={text.document}>
      <AppLogo height={36} tone="light" />
      <h1>Смета и цены — {meta.name || 'расчёт'}</h1>
      <p className={text.about}>{about.filter(Boolean).join(' · ')}</p>
      <h2>Стоимость склада</h2>
      <EstimateCards table={table} />
      <h2>Состав и цены, с НДС {table.vat}</h2>
      <EstimateRows table={table} print />
      <HiddenLines hidden={table.hidden} />
      <h2>Наценки и работы</h2>
      <dl className={styles.settings}>
        {costFields(cost?.settings ?? DEFAULT_COST_SETTINGS).map(({ label, value }) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{decimalText(value)}</dd>
          </div>
        ))}
      </dl>
    </article>
  );
}
