// Copper tubes for refrigerant: their sizes, and which one carries a flow.
import { TOLERANCE } from '../text/numbers.ts';

export interface CopperTube {
  /** The label as it is written everywhere: inches and the outer diameter in mm. */
  label: string;
  /** Outer and inner diameter, mm. */
  od: number;
  id: number;
}

/** Copper tubes from the thinnest up. */
export const COPPER: readonly CopperTube[] = [
  { label: '3/8″ (9,52)', od: 9.52, id: 7.9 },
  { label: '1/2″ (12,7)', od: 12.7, id: 10.9 },
  { label: '5/8″ (15,88)', od: 15.88, id: 13.8 },
  { label: '3/4″ (19,05)', od: 19.05, id: 16.9 },
  { label: '7/8″ (22,22)', od: 22.22, id: 20 },
  { label: '1 1/8″ (28,58)', od: 28.58, id: 26 },
  { label: '1 3/8″ (34,92)', od: 34.92, id: 32.1 },
  { label: '1 5/8″ (41,28)', od: 41.28, id: 38.2 },
  { label: '2 1/8″ (53,98)', od: 53.98, id: 50.4 },
  { label: '2 5/8″ (66,68)', od: 66.68, id: 62.8 },
  { label: '3 1/8″ (79,38)', od: 79.38, id: 74.8 },
];

/** The widest copper tube; it stands in where none suffices. */
export const WIDEST = COPPER.at(-1)!;

/** m² inside a tube of this inner diameter in mm. */
export function flowArea(idMm: number): number {
  return (Math.PI * (idMm / 1000) ** 2) / 4;
}

/** The thinnest tube within the velocity (m/s), or nothing when even the widest is too fast. */
export function tubeFor(massFlowKgS: number, rho: number, vMax: number): CopperTube | undefined {
  return COPPER.find(({ id }) => massFlowKgS / rho / flowArea(id) <= vMax + TOLERANCE);
}

/** The label of a tube; without one, since none in the table suffices, that of the widest and "и больше". */
export function sizeText(tube: CopperTube | undefined): string {
  return tube?.label ?? `${WIDEST.label} и больше`;
}
