// What a catalogue compressor gives at a regime, worked out from the rating points of its maker.
import type { Compressor } from '../../data/compressors/catalog.ts';
import { interp } from '../../data/interp.ts';
import { memoByRef } from '../../memo.ts';
import type { Refrigerant } from '../../records.ts';
import { decimalText, TOLERANCE } from '../../text/numbers.ts';
import { refrigerationCycle } from '../cycle.ts';
import { PropsSI } from '../properties.ts';
import { COOLPROP_FLUID, REF_FACTOR } from '../refrigerants.ts';

export interface CompressorCapacity {
  /** W. */
  w: number;
  /** No figure of the maker's table, nor one between two of them. */
  calculated: boolean;
  /** How it was worked out. */
  note?: string;
}

/** Change of ln W for each kelvin of condensing temperature. */
const TC_SLOPE = -0.02;
/** How far a line of the table is drawn out beyond its ends, K. */
const LINE_REACH = 5;
/** The same reach for a model of two points, below and above, K. */
const TWO_POINT_REACH = { below: 10, above: 15 };
/** Condensing temperature at which the points of such a model are compared, °C. */
const TC_REFERENCE = 45;
/** Condensing temperatures this near count as one, K. */
const SAME_TC = 0.01;

/**
 * The capacity of a compressor at a regime; nothing where the table gives no ground for the regime or the refrigerant.
 */
export function capacityAt(
  compressor: Compressor,
  t0: number,
  tc: number,
  refrigerant: Refrigerant = 'R404A',
): CompressorCapacity | undefined {
  const factor = REF_FACTOR[refrigerant];
  if (factor === undefined) return undefined;
  const table = tableOf(compressor);
  const rating = table.lines.length > 0 ? onLines(table, t0, tc) : betweenTwoPoints(table, t0, tc);
  if (!rating) return undefined;
  const notes = [
    ...(compressor.estimated ? ['оценка по ряду, не данные производителя'] : []),
    ...(compressor.analogOf ? [`по ${compressor.analogOf} той же геометрии`] : []),
    ...(factor === 1 ? [] : [`пересчёт с R404A на ${refrigerant} ×${decimalText(factor)}`]),
    ...rating.notes,
  ];
  return {
    w: rating.w * factor,
    calculated: notes.length > 0,
    ...(notes.length > 0 && { note: notes.join('; ') }),
  };
}

/** Points of one condensing temperature, from the coldest evaporation up. */
interface Line {
  tc: number;
  t0: number[];
  lnW: number[];
}

interface RatingTable {
  points: Compressor['points'];
  /** Lines of two points or more, from the lowest condensing temperature up. */
  lines: Line[];
  /** Limits of all points, °C. */
  tcMin: number;
  tcMax: number;
  /** All points brought to the reference condensing temperature, read while there are no lines. */
  reduced: Line;
}

interface Rating {
  w: number;
  notes: string[];
}

const tableOf = memoByRef((compressor: Compressor): RatingTable => {
  const points = compressor.points.toSorted(([a], [b]) => a - b);
  const condensing = [...new Set(points.map(([, tc]) => tc))].sort((a, b) => a - b);
  const line = (tc: number, own: Compressor['points']): Line => ({
    tc,
    t0: own.map(([t0]) => t0),
    lnW: own.map(([, pointTc, watts]) => Math.log(watts) - TC_SLOPE * (pointTc - tc)),
  });
  return {
    points,
    lines: condensing
      .map((tc) =>
        line(
          tc,
          points.filter((point) => point[1] === tc),
        ),
      )
      .filter(({ t0 }) => t0.length > 1),
    tcMin: condensing[0] ?? 0,
    tcMax: condensing.at(-1) ?? 0,
    reduced: line(TC_REFERENCE, points),
  };
});

function onLines({ lines, tcMin, tcMax }: RatingTable, t0: number, tc: number): Rating | undefined {
  const reaching = lines.filter((line) => reaches(line, t0, LINE_REACH, LINE_REACH));
  const next = reaching.findIndex((line) => line.tc >= tc);
  const upper = next < 0 ? reaching.length - 1 : Math.max(1, next);
  const nearest = reaching.slice(Math.max(0, upper - 1), upper + 1);
  const [first] = nearest;
  if (!first) return undefined;
  const values = nearest.map((line) => interp(line.t0, line.lnW, t0));
  const notes = nearest.every((line) => isWithin(line, t0)) ? [] : ['t кипения за пределами таблицы'];
  if (nearest.length === 1) {
    const apart = tc - first.tc;
    if (Math.abs(apart) > SAME_TC) notes.push(`таблица при tк ${decimalText(first.tc)} °C, −2 %/К`);
    return { w: Math.exp(values[0]! + TC_SLOPE * apart), notes };
  }
  if (tc < tcMin - SAME_TC || tc > tcMax + SAME_TC) notes.push('tк за пределами таблицы');
  const condensing = nearest.map((line) => line.tc);
  return { w: Math.exp(interp(condensing, values, tc)), notes };
}

function betweenTwoPoints({ points, reduced }: RatingTable, t0: number, tc: number): Rating | undefined {
  const { below, above } = TWO_POINT_REACH;
  if (points.length < 2 || !reaches(reduced, t0, below, above)) return undefined;
  const stated = points.find((point) => Math.abs(point[0] - t0) < 0.05 && Math.abs(point[1] - tc) < 0.05);
  if (stated) return { w: stated[2], notes: [] };
  const ends = (values: number[]) => [values[0]!, values.at(-1)!];
  const warmest = reduced.t0.at(-1)!;
  const lnW =
    interp(ends(reduced.t0), ends(reduced.lnW), Math.min(t0, warmest)) + TC_SLOPE * (tc - TC_REFERENCE);
  const w = Math.exp(lnW) * (t0 > warmest ? growthBetween(points, warmest, t0, tc) : 1);
  return w > 0 ? { w, notes: ['по двум точкам каталога: −10/45 и −35/40'] } : undefined;
}

/**
 * Factor by which the capacity grows from one evaporation to a warmer one. The cylinders stay as large as they are:
 * they are filled the better the lower the pressure ratio, and the gas gets denser. NaN where the properties end.
 */
function growthBetween(points: Compressor['points'], from: number, to: number, tc: number): number {
  const { pressureRatios, drawnM3h } = fillingOf(points);
  const wattsAt = (t0: number) => {
    const { pressureRatio, m3hPerW } = gasAt(t0, tc);
    return interp(pressureRatios, drawnM3h, pressureRatio) / m3hPerW;
  };
  return wattsAt(to) / wattsAt(from);
}

/** The gas that the cylinders take in by the pressure ratio: a straight line from the warmest point to the coldest. */
const fillingOf = memoByRef((points: Compressor['points']) => {
  const ends = [points.at(-1)!, points[0]!];
  const gases = ends.map(([t0, tc]) => gasAt(t0, tc));
  return {
    pressureRatios: gases.map(({ pressureRatio }) => pressureRatio),
    drawnM3h: ends.map(([, , watts], i) => watts * gases[i]!.m3hPerW),
  };
});

/** The gas behind each watt of cold at a regime, under the conditions of the makers' ratings. */
interface Gas {
  t0: number;
  tk: number;
  pressureRatio: number;
  m3hPerW: number;
}

/** The gas of the last regimes: all models of a maker are asked for the same ones. */
const gases: Gas[] = [];
const MOST_GASES = 8;

function gasAt(t0: number, tk: number): Gas {
  const known = gases.find((gas) => gas.t0 === t0 && gas.tk === tk);
  if (known) return known;
  const conditions = { fluid: COOLPROP_FLUID.R404A, superheat: 10, subcool: 0, etaIs: 1 };
  const { p0Bar, pkBar, suctionM3h } = refrigerationCycle(PropsSI, { ...conditions, t0, tk, q0Kw: 0.001 });
  const gas = { t0, tk, pressureRatio: pkBar / p0Bar, m3hPerW: suctionM3h };
  gases.push(gas);
  if (gases.length > MOST_GASES) gases.shift();
  return gas;
}

function reaches({ t0: line }: Line, t0: number, below: number, above: number): boolean {
  return t0 >= line[0]! - below - TOLERANCE && t0 <= line.at(-1)! + above + TOLERANCE;
}

function isWithin({ t0: line }: Line, t0: number): boolean {
  return t0 >= line[0]! && t0 <= line.at(-1)!;
}
