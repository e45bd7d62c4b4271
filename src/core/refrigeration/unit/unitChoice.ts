// What a room's condensing unit is made of, and how its capacity can follow the load.
import type { Compressor } from '../../data/compressors/catalog.ts';
import type { CompressorChoice, CompressorType, Refrigerant } from '../../records.ts';
import { roundTo } from '../../text/numbers.ts';
import {
  DEFAULT_BRAND,
  DIGITAL_SIZES,
  type DigitalTwin,
  digitalTwin,
  findCompressor,
  TYPE_TEXT,
} from './compressors.ts';
import { typeVfdRule, type VfdRule, vfdRule } from './speedRules.ts';

export interface UnitRequest {
  compressor?: CompressorChoice | undefined;
  refrigerant: Refrigerant;
  /** Evaporation and condensation, °C. */
  t0: number;
  tk: number;
  /** Capacity of the whole unit. */
  qCompKw: number;
  /** Efficiency (COP) at this regime. */
  cop: number;
  /** The capacity is to follow the load. */
  modulation: boolean;
  /** The engineer asks for it, not the program. */
  modulationByUser: boolean;
  /** Discharge temperature of the cycle, when it was computed, °C. */
  t2?: number;
}

/** The stored choice with everything that it leaves to the program. */
export interface ResolvedCompressor {
  type: CompressorType;
  brand: string;
  count: number;
  /** The model in the catalogue. */
  model?: Compressor;
  /** The name of a chosen model that the catalogue does not hold (any more). */
  unknownModel?: string;
}

export function choiceOf(stored: CompressorChoice = {}): ResolvedCompressor {
  const model = findCompressor(stored.brand, stored.model);
  const ownType = stored.type && Object.hasOwn(TYPE_TEXT, stored.type) ? stored.type : 'piston';
  const type = model?.type ?? ownType;
  return {
    type,
    brand: model?.brand ?? stored.brand ?? DEFAULT_BRAND[type],
    count: Math.max(1, roundTo(stored.count ?? 1, 1)),
    ...(model && { model }),
    ...(!model && stored.brand && stored.model && { unknownModel: `${stored.brand} ${stored.model}` }),
  };
}

/** How the capacity of the lead compressor can follow the load. */
export interface Modulation {
  /** Absent: the compressor either runs in full or stands. */
  method?: 'vfd' | 'digital';
  rule: VfdRule;
  /** The digital model of the same size. */
  twin?: DigitalTwin;
  /** Why this method, or why none. */
  why: string;
}

export function modulationOf(stored?: CompressorChoice): Modulation {
  const { type, brand, model } = choiceOf(stored);
  const rule = model ? vfdRule(model) : typeVfdRule(type, brand);
  const why = rule.text;
  if (rule.status === 'approved' || rule.status === 'request') return { method: 'vfd', rule, why };
  const twin = digitalTwin(model);
  if (twin) return { method: 'digital', rule, twin, why };
  if (!model && type === 'scroll' && brand === 'Copeland') return { method: 'digital', rule, why };
  if (model?.brand !== 'Copeland') return { rule, why };
  const sizes = DIGITAL_SIZES.map((size) => size.replace('KQE', '')).join(', ');
  return {
    rule,
    why: `${why}; у ${model.model} цифрового исполнения того же размера нет — ZBD выпускают под ${sizes}`,
  };
}
