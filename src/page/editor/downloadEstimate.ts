import { DEFAULT_COST_SETTINGS } from '../../core/estimate/cost.ts';
import { estimateCsv } from '../../core/estimate/estimateCsv.ts';
import { estimateOf } from '../../core/project/derived.ts';
import { fileNameText } from '../../core/project/file/projectFile.ts';
import { downloadFile } from '../kit/downloadFile.ts';
import type { Editor } from './editor.ts';

/** The estimate as a table for a spreadsheet, all sums with VAT. */
export function downloadEstimate({ project, prices, notify }: Editor): void {
  const name = fileNameText(project.meta.name) || 'смета';
  const { vatPct } = project.cost?.settings ?? DEFAULT_COST_SETTINGS;
  const text = estimateCsv(estimateOf(project, prices).res, vatPct);
  downloadFile(`${name} — себестоимость.csv`, text, 'text/csv;charset=utf-8');
  notify('Смета сохранена в папку загрузок.');
}
