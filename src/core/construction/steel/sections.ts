// Steel sections and the checks that choose among them: strength, deflection, slenderness and stability, simplified
// after СП 16.13330.2017. Forces are in kN, moments in kN·m, line loads in kN/m, spans in m.
import { interp } from '../../data/interp.ts';
import { roundTo } from '../../text/numbers.ts';

export interface SteelSection {
  /** Name as member lists and drawings write it. */
  name: string;
  /** cm². */
  A: number;
  /** kg/m. */
  mass: number;
  /** cm⁴ and cm³, for bending in the plane of the depth. */
  Ix: number;
  Wx: number;
  /** The least radius of gyration, cm. */
  iMin: number;
  /** Depth, width and wall or web thickness, mm. */
  h: number;
  b: number;
  t: number;
}

/** What a design keeps of a chosen section. */
export type SectionBrief = Pick<SteelSection, 'name' | 'h' | 'b' | 't' | 'mass'>;

/** Yield strength and elastic modulus in MPa, density in kg/m³. */
const STEEL = { Ry: 240, E: 206_000, density: 7850 } as const;

/** Weight of one kg, kN. */
export const G = 9.81 / 1000;
/** Service factor of the members. */
const GC = 0.95;
/** Design strength, kN/cm². */
export const R = STEEL.Ry * GC * 0.1;

/** What design loads are of normative ones: roofing with its purlins, other steel, snow, wind, hung ceilings. */
export const LOAD_FACTORS = { roofing: 1.1, steel: 1.05, snow: 1.4, wind: 1.4, ceiling: 1.2 } as const;

/** Square and rectangular hollow sections of ГОСТ 30245. Every catalogue rises by mass. */
export const TUBES: readonly SteelSection[] = byMass(
  [
    [60, 40, 3],
    [60, 60, 3],
    [60, 60, 4],
    [80, 60, 4],
    [80, 80, 4],
    [80, 80, 5],
    [100, 100, 4],
    [100, 100, 5],
    [120, 120, 5],
    [140, 100, 5],
    [120, 120, 6],
    [140, 140, 5],
    [140, 140, 6],
    [160, 160, 6],
    [180, 180, 6],
    [160, 160, 8],
    [200, 200, 6],
    [180, 180, 8],
    [200, 200, 8],
    [250, 250, 8],
    [250, 250, 10],
    [300, 300, 10],
    [300, 300, 12],
  ].map(([h, b, t]) => tube(h!, b!, t!)),
);

/** Cold-bent channels, for purlins and the beams under ceilings. */
export const CHANNELS: readonly SteelSection[] = byMass(
  [
    [100, 50, 3],
    [120, 50, 4],
    [140, 60, 4],
    [160, 60, 4],
    [160, 80, 4],
    [180, 70, 5],
    [160, 80, 5],
    [200, 80, 5],
    [200, 80, 6],
    [250, 80, 6],
    [250, 100, 6],
    [300, 100, 6],
    [300, 100, 8],
  ].map(([h, b, t]) => bentChannel(h!, b!, t!)),
);

/** Hot-rolled I-beams of the Б1 series, for rafters. */
export const IBEAMS: readonly SteelSection[] = byMass([
  iBeam('20Б1', 200, 100, 5.6, 8.5, 12),
  iBeam('25Б1', 248, 124, 5, 8, 12),
  iBeam('30Б1', 296, 140, 5.8, 8.5, 15),
  iBeam('35Б1', 346, 155, 6.2, 8.5, 18),
  iBeam('40Б1', 392, 165, 7, 9.5, 21),
  iBeam('45Б1', 443, 180, 7.8, 11, 21),
  iBeam('50Б1', 492, 200, 8.8, 12, 21),
  iBeam('55Б1', 543, 220, 9.5, 13.5, 24),
  iBeam('60Б1', 593, 230, 10.5, 15.5, 24),
]);

/** Equal angles: cm², kg/m, and the section modulus in cm³. */
export const ANGLES = { '63×5': { A: 6.13, mass: 4.81, W: 5.07 } } as const;

/** The lightest section that passes; the heaviest where none does. */
export function pickSection(
  list: readonly SteelSection[],
  passes: (section: SteelSection) => boolean,
): SteelSection {
  return list.find(passes) ?? list.at(-1)!;
}

export function sectionBrief({ name, h, b, t, mass }: SteelSection): SectionBrief {
  return { name, h, b, t, mass: roundTo(mass, 0.01) };
}

/** Share of its strength that a compressed member keeps at a slenderness: curve b of СП 16.13330.2017. */
export function bucklingFactor(slenderness: number): number {
  const reduced = slenderness * Math.sqrt(STEEL.Ry / STEEL.E);
  if (reduced <= 0.4) return 1;
  if (reduced > 4.5) return 7.6 / reduced ** 2;
  const delta = 9.87 * (1 - 0.04 + 0.09 * reduced) + reduced ** 2;
  return Math.min(1, (0.5 * (delta - Math.sqrt(delta ** 2 - 39.48 * reduced ** 2))) / reduced ** 2);
}

/** How far a beam may bend, m, by СП 20.13330. */
export function deflectionLimit(span: number): number {
  const counted = Math.min(36, Math.max(1, span));
  return span / interp([1, 3, 6, 24, 36], [120, 150, 200, 250, 300], counted);
}

export function bears(section: SteelSection, moment: number): boolean {
  return (moment * 100) / section.Wx <= R;
}

/** Whether a beam on two supports carries its load and bends no more than `limit`, m. */
export function carriesBeam(
  section: SteelSection,
  span: number,
  load: { design: number; normative: number },
  limit: number,
): boolean {
  const deflectionCm = (5 * (load.normative / 100) * (span * 100) ** 4) / (384 * (STEEL.E / 10) * section.Ix);
  return bears(section, (load.design * span ** 2) / 8) && deflectionCm <= limit * 100;
}

/** Slenderness of a member that may buckle over `length`, m. */
export function slendernessOf(section: SteelSection, length: number): number {
  return (length * 100) / section.iMin;
}

/** The greatest force that a member carries in compression. */
export function compressionLimit(section: SteelSection, length: number): number {
  return bucklingFactor(slendernessOf(section, length)) * section.A * R;
}

/** A hollow section with corners of radius 2t outside and t inside; h, b and t in mm. */
function tube(h: number, b: number, t: number): SteelSection {
  const sharp = h * b - (h - 2 * t) * (b - 2 * t);
  const area = sharp - (4 - Math.PI) * ((2 * t) ** 2 - t ** 2);
  const inertia = (w: number, d: number) =>
    (((w * d ** 3 - (w - 2 * t) * (d - 2 * t) ** 3) / 12) * area) / sharp;
  const name = h === b ? `□${h}×${t}` : `□${h}×${b}×${t}`;
  return section({ name, h, b, t }, area, inertia(b, h), inertia(h, b));
}

/** A thin-walled channel, measured on the middle line of its wall. */
function bentChannel(h: number, b: number, t: number): SteelSection {
  const [web, flange] = [h - t, b - t];
  const flanges = 2 * flange * t;
  const area = t * (h + 2 * flange);
  const centroid = (flanges * (flange / 2)) / area;
  const ix = (t * web ** 3) / 12 + flanges * (web / 2) ** 2;
  const iy = (2 * t * flange ** 3) / 12 + flanges * (flange / 2 - centroid) ** 2 + web * t * centroid ** 2;
  return section({ name: `[${h}×${b}×${t}`, h, b, t }, area, ix, iy);
}

/** `s`, `t` and `r`: thickness of web and flange and the radius between them, mm. */
function iBeam(name: string, h: number, b: number, s: number, t: number, r: number): SteelSection {
  const web = h - 2 * t;
  const area = 2 * b * t + web * s + (4 - Math.PI) * r ** 2;
  const ix = (b * h ** 3 - (b - s) * web ** 3) / 12;
  const iy = (2 * t * b ** 3 + web * s ** 3) / 12;
  return section({ name, h, b, t: s }, area, ix, iy);
}

/** A section with its figures taken from mm to the units of the catalogues. */
function section(
  size: Pick<SteelSection, 'name' | 'h' | 'b' | 't'>,
  area: number,
  ix: number,
  iy: number,
): SteelSection {
  return {
    ...size,
    A: area / 100,
    mass: (area / 1e6) * STEEL.density,
    Ix: ix / 1e4,
    Wx: ix / (size.h / 2) / 1000,
    iMin: Math.sqrt(Math.min(ix, iy) / area) / 10,
  };
}

function byMass(list: SteelSection[]): SteelSection[] {
  return list.sort((a, b) => a.mass - b.mass);
}
