// What every item of a room's heat balance consists of, and what the items share.
import type { CalcMethod, ChamberInput, LoadId, OperationsInput, Psychrometrics } from '../records.ts';
import { DEFAULT_OPERATIONS } from '../room/defaults.ts';

/** One line of a calculation: a figure and how it came about. */
export interface CalcStep {
  label: string;
  /** The formula with the numbers put in: `fixed` or the shortest form, with a point. Absent on plain figures. */
  formula?: string;
  value: number;
  unit: string;
}

export interface LoadItem {
  id: LoadId;
  title: string;
  /** Daily mean of the heat into the room; negative for a credit. */
  kw: number;
  /** Heat in the worst hour of the working shift. Absent: as `kw`. Credits and defrost have 0. */
  peakKw?: number;
  /** Heat that leaves the room: counts in the day, never in the peak. */
  credit?: true;
  /** False: switched off by the engineer, or no defrost. */
  enabled: boolean;
  steps: CalcStep[];
  notes?: string[];
}

/** Heat of an item in the worst hour of the working shift, kW. */
export function peakOf({ kw, peakKw = kw }: LoadItem): number {
  return peakKw;
}

/** What the balance hands to every item. */
export interface CalcContext {
  method: CalcMethod;
  /** Where the properties of moist air come from. */
  src: Psychrometrics;
  ops: OperationsInput;
}

export function contextOf(
  input: Pick<ChamberInput, 'method' | 'psychrometrics' | 'operations'>,
): CalcContext {
  const method = input.method === 'tbal' ? 'tbal' : 'modern';
  const ops = input.operations ?? DEFAULT_OPERATIONS;
  const src = input.psychrometrics ?? (method === 'modern' ? 'ashrae' : 'tbalTable');
  return { method, src, ops };
}

/** A note that stands after a credit's own ones. */
export const CREDIT_NOTE =
  'Отрицательная статья: входит в суточный баланс, в пиковую нагрузку смены — нет. Оборудование должно держать температуру и в худший час, когда этого холода нет (двери закрыты, холодного продукта ещё нет, соседняя камера на оттайке или выключена): так считают ASHRAE Refrigeration, гл. 24 (в расчётных примерах «credit … is assumed to be zero») и отечественная методика (нагрузку на камерное оборудование — по сумме только положительных теплопритоков). Суточный баланс с ней не опускается ниже дня без работы.';

/** Heat that leaves the room, with the item's own note. */
export function creditItem(id: LoadId, title: string, kw: number, steps: CalcStep[], note: string): LoadItem {
  return { id, title, kw, peakKw: 0, credit: true, enabled: true, steps, notes: [note, CREDIT_NOTE] };
}

export const SEC_PER_DAY = 86_400;
