// The heat balance of one room as another engineer checks it: what went in, every item with its steps, the result.
// Headings, rows and texts only; it reads the loads that the editor shows and calculates nothing anew.
import { mergePanelSpec, type PanelSpecRow } from '../../construction/panels/panelSpec.ts';
import type { ChamberPanels } from '../../construction/panels/panels.ts';
import type { CalcResult } from '../../loads/calculate.ts';
import { type CalcStep, CREDIT_NOTE, type LoadItem, peakOf } from '../../loads/items.ts';
import { balanceRemarks, otherMethodBalance, projectLoads } from '../../loads/projectLoads.ts';
import type { CalcMethod, ProjectMeta, WorkingChamber } from '../../records.ts';
import { isCooled } from '../../room/purpose.ts';
import { longDate } from '../../text/dates.ts';
import { decimalText, numDisplay, numFixed, sumAsWritten, sumOf } from '../../text/numbers.ts';
import { formulaText } from '../../text/typography.ts';
import { kwText } from '../content/vocabulary.ts';
import { type ReportRow, reportInputs } from './reportInputs.ts';
import { type ReportSurface, reportSurfaces } from './reportSurfaces.ts';

export interface CalculationReport {
  heading: string;
  /** Customer, engineer and day. */
  about: string;
  /** The capacity that the room needs. */
  capacity: string;
  /** How it came about, and what the other method gives. */
  basis: string[];
  comment: string;
  inputs: ReportRow[];
  surfaces: ReportSurface[];
  loads: ReportLoad[];
  sums: ReportSum[];
  /** The note under the loads, where heat leaves the room. */
  creditNote?: string;
  results: { title: string; formula: string; value: string }[];
  /** Panels of the whole warehouse; absent without panels. */
  panels?: { title: string; rows: string[][]; total: readonly [qty: string, area: string] };
  warnings: string[];
}

export interface ReportLoad {
  title: string;
  /** The engineer left it out of the balance. */
  isOff: boolean;
  steps: string[];
  kw: string;
  /** Heat in the worst hour of the shift; absent where the method has none. */
  peak?: string;
}

export interface ReportSum extends ReportRow {
  peak?: string;
}

export interface ReportSources {
  meta: ProjectMeta;
  chambers: readonly WorkingChamber[];
  /** The room that the report is about. */
  id: string;
  panels: readonly ChamberPanels[];
  today: Date;
}

const METHOD_TITLES: Readonly<Record<CalcMethod, string>> = {
  modern: 'современная (ASHRAE Refrigeration 2022, гл. 24; СП 50.13330; СП 109.13330)',
  tbal: 'как в TBAL 2.05',
};

export function calculationReport({ meta, chambers, id, panels, today }: ReportSources): CalculationReport {
  const place = chambers.findIndex((chamber) => chamber.id === id);
  const { name, input } = chambers[place]!;
  const { result } = projectLoads(chambers).rows[place]!;
  const isOne = chambers.length === 1;
  const about = [
    meta.customer && `Заказчик: ${meta.customer}`,
    meta.engineer && `Инженер: ${meta.engineer}`,
    longDate(today),
  ];
  const hasCredits = result.credit < 0;
  const spec = mergePanelSpec(panels.map(({ layout }) => layout.spec));
  return {
    heading: `${meta.name || 'Расчёт теплопритоков'}${isOne ? '' : ` — ${name}`}`,
    about: about.filter(Boolean).join(' · '),
    capacity: isCooled(input) ? kwText(result.q0, 2) : '—',
    basis: [
      ...(isCooled(input)
        ? []
        : ['Помещение без холода: расчёт справочный, в итог склада, оборудование и смету не входит']),
      `Методика: ${METHOD_TITLES[result.method]}`,
      ...peakText(result),
      otherMethodText(otherMethodBalance(input)),
    ],
    comment: meta.comment,
    inputs: reportInputs(input),
    surfaces: reportSurfaces(input, result.method),
    loads: result.loads.map((item) => loadRow(item, result)),
    sums: sumRows(result),
    ...(hasCredits && { creditNote: CREDIT_NOTE }),
    results: result.steps.map(({ label, formula, value, unit }) => ({
      title: label,
      formula: formula ? formulaText(formula) : '',
      value: `${numDisplay(value)} ${unit}`,
    })),
    ...(spec.length > 0 && { panels: panelsOf(spec, isOne) }),
    warnings: balanceRemarks(input).map(({ text }) => text),
  };
}

function peakText({ peak, q0Daily, qMin }: CalcResult): string[] {
  if (peak === undefined) return [];
  const idle = qMin === undefined ? '' : ` · день без работы ${kwText(qMin, 2)}`;
  return [`Суточный баланс ${kwText(q0Daily, 2)} · пик в смену ${kwText(peak, 2)}${idle}`];
}

function otherMethodText({ method, q0 }: CalcResult): string {
  return `Для сравнения, ${method === 'tbal' ? 'как в TBAL' : 'по современной методике'}: ${kwText(q0, 2)}`;
}

function loadRow(item: LoadItem, { peak }: CalcResult): ReportLoad {
  const { title, enabled, steps, kw } = item;
  return {
    title: enabled ? title : `${title} (не учитывается)`,
    isOff: !enabled,
    steps: steps.map(stepText),
    kw: numDisplay(kw),
    ...(peak !== undefined && { peak: numDisplay(peakOf(item)) }),
  };
}

function stepText({ label, formula, value, unit }: CalcStep): string {
  // A small share is a factor of what follows: "0,003" would be a tenth off.
  const decimals = unit === '' && value > 0 && value < 0.1 ? 5 : 3;
  return `${label}${formula ? `: ${formulaText(formula)}` : ''} = ${numDisplay(value, decimals)} ${unit}`;
}

function sumRows({ loads, credit, peak }: CalcResult): ReportSum[] {
  const daily = 'Итого среднесуточно';
  const written = (items: readonly LoadItem[], value: (item: LoadItem) => number) =>
    sumAsWritten(items.map(value), 2);
  const inShift = written(loads, peakOf);
  const net = written(loads, ({ kw }) => kw);
  const ofPeak = (text: string) => peak !== undefined && { peak: text };
  if (!(credit < 0)) return [{ title: daily, text: numFixed(net), ...ofPeak(numFixed(inShift)) }];
  const gains = written(
    loads.filter((item) => !item.credit),
    ({ kw }) => kw,
  );
  return [
    { title: 'Сумма теплопритоков', text: numFixed(gains), ...ofPeak(numFixed(inShift)) },
    { title: `${daily}, с отрицательными статьями`, text: numFixed(net), ...ofPeak('') },
  ];
}

function panelsOf(spec: readonly PanelSpecRow[], isOne: boolean): CalculationReport['panels'] & {} {
  const areas = spec.map(({ areaM2 }) => areaM2);
  const pieces = sumOf(spec.map(({ qty }) => qty));
  return {
    title: `Сэндвич-панели${isOne ? '' : ' (весь склад)'}`,
    rows: spec.map(({ kind, filler, thicknessMm, lengthMm, widthMm, qty, areaM2, note }) => [
      kind,
      filler,
      decimalText(thicknessMm),
      decimalText(lengthMm),
      decimalText(widthMm),
      decimalText(qty),
      numFixed(areaM2),
      note,
    ]),
    total: [decimalText(pieces), numFixed(sumAsWritten(areas, 2))],
  };
}
