// Purlins and columns, which canopy and frames choose alike.
import { type Remark, remark } from '../../remark.ts';
import { fixed, numFixed } from '../../text/numbers.ts';
import type { GroundLevels } from '../ground/groundLevels.ts';
import {
  CHANNELS,
  carriesBeam,
  compressionLimit,
  G,
  LOAD_FACTORS,
  pickSection,
  R,
  type SteelSection,
  slendernessOf,
  TUBES,
} from './sections.ts';

/** What plates and offcuts add to the mass of purlins and columns. */
export const FITTINGS = 1.05;

export interface Purlin {
  section: SteelSection;
  /** False: even the heaviest channel bends too far or breaks. */
  carries: boolean;
}

/**
 * The purlin over `span`, `spacing` apart, under roofing and snow in kPa. It carries itself too, so it is chosen
 * again with its weight, `rounds` times.
 */
export function pickPurlin(
  span: number,
  spacing: number,
  { roofing, snow }: { roofing: number; snow: number },
  rounds: number,
): Purlin {
  let purlin: Purlin = { section: CHANNELS[0]!, carries: false };
  for (let round = 0; round < rounds; round++) {
    const own = purlin.section.mass * G;
    const design =
      (roofing * LOAD_FACTORS.roofing + snow * LOAD_FACTORS.snow) * spacing + own * LOAD_FACTORS.steel;
    const normative = (roofing + snow) * spacing + own;
    const passes = (one: SteelSection) => carriesBeam(one, span, { design, normative }, span / 200);
    const section = pickSection(CHANNELS, passes);
    purlin = { section, carries: passes(section) };
  }
  return purlin;
}

/** Said of a purlin that is too weak. `carriers`: what the purlins lie on, `step` apart. */
export function purlinRemarks(
  { section, carries }: Purlin,
  carriers: 'ферм' | 'рам',
  step: number,
): Remark[] {
  if (carries) return [];
  const text = `Прогон ${section.name} не проходит при шаге ${carriers} ${numFixed(step, 1)} м — уменьшите шаг.`;
  return [remark('steelAtLimit', text)];
}

export interface Column {
  section: SteelSection;
  /** Share of its strength that is used. */
  use: number;
  slenderness: number;
  /** How deep it stands in its footing, m. */
  embed: number;
}

const MAX_SLENDERNESS = 150;

/** The column `height` above the floor, its foot in a socket and its top free to move. */
export function pickColumn(height: number, axial: number, moment: number): Column {
  const length = 2 * height;
  const useOf = (section: SteelSection) =>
    axial / compressionLimit(section, length) + (moment * 100) / (section.Wx * R);
  const carrying = TUBES.filter((one) => one.h >= 100 && useOf(one) <= 1);
  const section =
    carrying.find((one) => slendernessOf(one, length) <= MAX_SLENDERNESS) ??
    // Not the heaviest: its thicker wall makes it no stiffer.
    carrying.toSorted((a, b) => slendernessOf(a, length) - slendernessOf(b, length))[0] ??
    TUBES.at(-1)!;
  const use = useOf(section);
  const slenderness = slendernessOf(section, length);
  return { section, use, slenderness, embed: Math.max(0.6, (1.5 * section.h) / 1000) };
}

/** Said of a column that is too weak. */
export function columnRemarks({ section, use, slenderness }: Column): Remark[] {
  if (use <= 1 && slenderness <= MAX_SLENDERNESS) return [];
  const why =
    use > 1
      ? `использование ${fixed(use * 100, 0)} %`
      : `гибкость ${fixed(slenderness, 1)} больше ${MAX_SLENDERNESS}`;
  const text = `Колонна ${section.name} не проходит (${why}) — нужен индивидуальный расчёт.`;
  return [remark('steelAtLimit', text)];
}

/** Higher wall panels need girts behind them. */
const MAX_FREE_WALL_M = 6.5;

/** Said where the wall panels need girts. `highest`: the highest wall beside the columns, m. */
export function girtRemarks(highest: number): Remark[] {
  if (highest <= MAX_FREE_WALL_M) return [];
  const text = `Стены выше 6,5 м (${numFixed(highest, 1)} м): стеновым панелям нужны ригели фахверка — в каркас не включены, уточните у проектировщика.`;
  return [remark('wallGirts', text)];
}

/**
 * Moment at the foot of a column, kN·m, when the wind presses on walls, not only on the roof's edge. `wind`: kN on a
 * metre of height of one frame; `roofM`: what stands on the columns, `H` high. Estimates, not taken from a norm: the wind
 * presses with 0.8 on the near wall, 0.5 more pull at the far one; the roof holds the heads of the columns, so that a fifth
 * of the sway reaches their feet; the roof's edge adds 0.3 m.
 */
export function cladColumnMoment(wind: number, H: number, roofM: number, columnRows: number): number {
  const force = wind * 1.3 * (H + roofM + 0.3);
  return (0.8 * wind * H ** 2) / 2 + (force / columnRows) * 0.2 * H;
}

/** Length of a column from the socket, which begins 5 cm below the ground, to its top. */
export function columnLength({ embed }: Column, top: number, { z }: GroundLevels): number {
  return top - z + 0.05 + embed;
}
