// What the design of a room's air coolers reads and gives.
import type { CoolerModel } from '../data/coolerModels.ts';
import type { ChamberInput, FanMotor } from '../records.ts';
import type { ResolvedCooler } from './settings.ts';

/** What the design reads of a room. */
export type CooledRoom = Pick<ChamberInput, 'room' | 'roof' | 'mode' | 'equipment'>;

/** "Each" is of one cooler, powers are in kW, air flows in m³/h, surfaces in m². */
export interface CoolerFigures {
  r: ResolvedCooler;
  /** Number of coolers as asked for, at least 1. */
  count: number;
  qEach: number;
  /** Cooling of the air across a cooler, K. */
  dtAir: number;
  airEach: number;
  airTotal: number;
  areaEach: number;
  areaTotal: number;
  /** Log-mean temperature difference, K. */
  dtLm: number;
  /** Air flow that the heat alone needs, for all coolers. */
  airByHeat: number;
  /** Air changes an hour. */
  circ: number;
  /** The throw that the room needs; of ceiling coolers to each side. */
  throwM: number;
  /** Estimated air speed in the working zone, m/s; a shock freezer has none. */
  vZone?: number;
  fanKwEach: number;
  fanKwTotal: number;
  defrostKwEach: number;
  defrostKwTotal: number;
  /** Load on the panel: fans, and heaters of electric defrost. */
  elecKwTotal: number;
  /** The chosen catalogue model. */
  model?: CoolerModelFit;
  /** The name of a chosen model that the catalogues do not hold (any more). */
  unknownModel?: string;
}

export interface CoolerModelFit {
  m: CoolerModel;
  /** Capacity of one cooler at the regime of the room. */
  capW: number;
  /** Reserve over the need; negative when the model falls short. */
  reservePct: number;
  /** `capW` is no figure of the maker's. */
  calculated: boolean;
}

/** The fans that the coolers really have: a chosen model may be made with the other kind only. */
export function fanMotor({ r, model }: Pick<CoolerFigures, 'r' | 'model'>): FanMotor {
  if (!model) return r.fans;
  const { motorAcW, motorEcW } = model.m;
  if (r.fans === 'EC') return motorEcW === null ? 'AC' : 'EC';
  return motorAcW === null && motorEcW !== null ? 'EC' : 'AC';
}
