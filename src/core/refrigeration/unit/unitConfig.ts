// The condensing unit of a room: its compressors and how their capacity is controlled.
import type { ChamberInput } from '../../records.ts';
import type { Remark } from '../../remark.ts';
import { rounded } from '../../text/numbers.ts';
import { equipmentOf } from '../equipment.ts';
import { type CompressorCapacity, capacityAt } from './capacity.ts';
import { type DigitalTwin, TYPE_TEXT } from './compressors.ts';
import { systemRegime } from './regime.ts';
import { reservePct } from './selection.ts';
import type { VfdRule } from './speedRules.ts';
import { carryingCount, checkUnit } from './unitChecks.ts';
import {
  choiceOf,
  type Modulation,
  modulationOf,
  type ResolvedCompressor,
  type UnitRequest,
} from './unitChoice.ts';
import { compressorsWord, onCompressors } from './unitWords.ts';

/** Mains frequency, to which the rated capacity belongs. */
const NET_HZ = 50;
/** Lowest frequency of a compressor whose maker names no range. */
const ASSUMED_MIN_HZ = 30;
/** Lowest capacity of a digital scroll compressor, %. */
const DIGITAL_MIN_PCT = 10;

/** What the chosen compressors of a room give at its design regime, W; nothing without a model or its data. */
export function unitCapacityW(
  input: Pick<ChamberInput, 'room' | 'climate' | 'equipment'>,
): number | undefined {
  const { model, count } = choiceOf(input.equipment?.compressor);
  if (!model) return undefined;
  const equipment = equipmentOf(input.equipment);
  const { t0, tk } = systemRegime(input, equipment);
  const capacity = capacityAt(model, t0, tk, equipment.refrigerant);
  return capacity && capacity.w * count;
}

export type UnitControl = 'onoff' | 'steps' | 'vfd' | 'digital';

export interface UnitConfig extends ResolvedCompressor {
  typeText: string;
  /** How many compressors would carry the load, where no model is chosen yet and the maker's tables tell. */
  carrying?: number;
  /** `capEachW` to `calculated` are there when the catalogue rates the model at the regime. */
  capEachW?: number;
  capTotalW?: number;
  /** Reserve over the duty, %. */
  reservePct?: number;
  calculated?: boolean;
  capNote?: string;
  /** Power input of one compressor for what it gives at the regime; of no known capacity: for its share of the duty. */
  kwEach: number;
  control: UnitControl;
  controlText: string;
  /** Lowest capacity of the unit, %. */
  minPct: number;
  /** The frequency converter of the lead compressor. */
  vfd?: {
    rule: VfdRule;
    hz: readonly [min: number, max: number];
    /** The maker names no range. */
    assumed: boolean;
  };
  /** The digital model that leads, and the one it stands in for. */
  digital?: DigitalTwin & { instead: string };
  canModulate: boolean;
  modulationWhy: string;
  /** Why the capacity cannot follow the load although it was asked to. */
  blocked?: string;
  unitTitle: string;
  nodeTitle: string;
  remarks: Remark[];
}

export function resolveUnit(request: UnitRequest): UnitConfig {
  const choice = choiceOf(request.compressor);
  const { type, model, count } = choice;
  const capacity = model && capacityAt(model, request.t0, request.tk, request.refrigerant);
  const modulation = modulationOf(request.compressor);
  const control = controlOf(request, choice, modulation);
  const isBlocked = request.modulation && !modulation.method;
  const carrying = model ? undefined : carryingCount(request, choice);
  return {
    ...choice,
    typeText: TYPE_TEXT[type],
    ...(carrying !== undefined && { carrying }),
    ...(capacity && unitCapacity(capacity, count, request.qCompKw)),
    kwEach: (capacity ? capacity.w / 1000 : request.qCompKw / count) / request.cop,
    ...control,
    controlText: controlTextOf({ ...control, count, brand: choice.brand }),
    canModulate: modulation.method !== undefined,
    modulationWhy: modulation.why,
    ...(isBlocked && { blocked: modulation.why }),
    unitTitle: `Компрессорно-конденсаторный агрегат${count > 1 ? ` на ${onCompressors(count)}` : ''}`,
    nodeTitle: nodeTitle(control.control, count),
    remarks: checkUnit(request, choice, capacity, modulation),
  };
}

function unitCapacity({ w, calculated, note }: CompressorCapacity, count: number, qCompKw: number) {
  return {
    capEachW: w,
    capTotalW: w * count,
    reservePct: reservePct(w * count, qCompKw * 1000),
    calculated,
    ...(note !== undefined && { capNote: note }),
  };
}

type Control = Pick<UnitConfig, 'control' | 'minPct' | 'vfd' | 'digital'>;

function controlOf(
  { modulation: isAsked }: UnitRequest,
  { count, model }: ResolvedCompressor,
  { method, rule, twin }: Modulation,
): Control {
  if (isAsked && method === 'vfd') {
    const hz = rule.hz ?? ([ASSUMED_MIN_HZ, NET_HZ] as const);
    const vfd = { rule, hz, assumed: !rule.hz };
    return { control: 'vfd', minPct: ((hz[0] / NET_HZ) * 100) / count, vfd };
  }
  if (isAsked && method === 'digital') {
    const digital = twin && model ? { digital: { ...twin, instead: model.model } } : {};
    return { control: 'digital', minPct: DIGITAL_MIN_PCT / count, ...digital };
  }
  return { control: count > 1 ? 'steps' : 'onoff', minPct: 100 / count };
}

/** The compressors, or the unit with them, where the converter comes from somebody else. */
export function withoutConverter(title: string): string {
  return title.replace('с частотным регулированием', 'под частотное регулирование');
}

function nodeTitle(control: UnitControl, count: number): string {
  if (control === 'vfd') {
    return count > 1
      ? 'Компрессоры, ведущий с частотным регулированием'
      : 'Компрессор с частотным регулированием';
  }
  if (control === 'digital') {
    return count > 1 ? 'Компрессоры, ведущий цифровой спиральный' : 'Компрессор цифровой спиральный';
  }
  return count > 1 ? 'Компрессоры' : 'Компрессор';
}

/** The control of the unit in words. */
function controlTextOf(unit: Control & Pick<UnitConfig, 'count' | 'brand'>): string {
  const { control, count, brand, minPct, vfd, digital } = unit;
  const range = `${rounded(minPct, 0)}–100 %`;
  switch (control) {
    case 'onoff':
      return 'пуском и остановом компрессора (pump-down по реле низкого давления)';
    case 'steps': {
      const steps = Array.from({ length: count }, (_, k) => rounded((100 * (k + 1)) / count, 0));
      return `ступенями: ${compressorsWord(count)}, ${steps.join(', ')} %`;
    }
    case 'vfd': {
      const [min, max] = vfd!.hz;
      const hz = `${min}–${max} Гц${
        vfd!.assumed
          ? ' (диапазон подтвердить у производителя)'
          : ` по допуску производителя, производительность считаем до ${NET_HZ} Гц`
      }`;
      return count > 1
        ? `частотный преобразователь на ведущем компрессоре (${hz}), остальные — ступенями; регулирование агрегата ${range}`
        : `частотный преобразователь (${hz}); регулирование ${range}`;
    }
    case 'digital': {
      const lead = digital ? `${brand} ${digital.model}` : 'цифровой спиральный Copeland ZBD';
      const unloading = `разгрузка ${DIGITAL_MIN_PCT}–100 %`;
      return count > 1
        ? `ведущий — ${lead} (${unloading}), остальные — ступенями; регулирование агрегата ${range}`
        : `${lead}, ${unloading}`;
    }
  }
}
