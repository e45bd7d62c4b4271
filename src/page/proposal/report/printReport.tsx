/*
 * Gathers what the heat calculation of one room needs from the project and the stored brand,
 * builds the report and hands it to the printer as a ready element.
 */
import { activeRoom, panelsOf } from '../../../core/project/derived.ts';
import { workingRooms } from '../../../core/project/workingRooms.ts';
import { withEngineer } from '../../../core/proposal/company.ts';
import { calculationReport } from '../../../core/proposal/report/calculationReport.ts';
import type { ProjectState } from '../../../core/records.ts';
import { loadBrand } from '../../company/companyParts.ts';
import { printWhenReady } from '../../kit/print/printWhenReady.ts';
import { CalculationReport } from './CalculationReport.tsx';

/** Prints the calculation of the open room. */
export function printReport(project: ProjectState, today: Date): void {
  // The brand is read at the moment of printing, and just the meta is taken from the project that
  // withEngineer returns; rooms and panels come from the project as passed.
  const report = calculationReport({
    meta: withEngineer(project, loadBrand()).meta,
    chambers: workingRooms(project),
    id: activeRoom(project).id,
    panels: panelsOf(project),
    today,
  });
  printWhenReady({ title: `Расчёт — ${report.heading}`, content: <CalculationReport report={report} /> });
}
