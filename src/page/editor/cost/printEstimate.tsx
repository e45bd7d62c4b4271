import { withEngineer } from '../../../core/proposal/company.ts';
import { loadBrand } from '../../company/companyParts.ts';
import { printWhenReady } from '../../kit/print/printWhenReady.ts';
import type { Editor } from '../editor.ts';
import { EstimatePrint } from './EstimatePrint.tsx';

/**
 * Prints the estimate, always through the dialog: purchase prices and margin must not lie in the project's folder,
 * beside what is sent to the customer.
 */
export function printEstimate({ project, prices }: Editor): void {
  printWhenReady({
    title: `Смета и цены — ${project.meta.name || 'расчёт'}`,
    content: <EstimatePrint project={withEngineer(project, loadBrand())} prices={prices} />,
  });
}
