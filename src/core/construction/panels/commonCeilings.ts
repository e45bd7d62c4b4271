// Common ceilings: under a canopy, rooms of one height that touch share one ceiling over their common outline.
// Its panels lie from truss to truss.
import { memoByRef } from '../../memo.ts';
import { contactsOf, key } from '../../plan/contacts.ts';
import { roundMm, TINY } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { WALLS } from '../../room/surfaces.ts';
import { canopyChambers } from '../buildItems.ts';
import { trussLayout } from '../canopy/trussLayout.ts';
import { chamberOutlines } from './outlines.ts';
import type { CeilingRect, CeilingRow } from './overheadShapes.ts';
import { areaM2, CEILING_GAP_MM, inMm, type PanelSurface, splitPanels } from './panelCut.ts';
import { panelFiller, panelMm } from './surfacePanels.ts';

export interface CeilingGroup {
  /** Ids of the rooms in list order; the first one carries the ceiling. */
  ids: string[];
  names: string[];
  /** Clear height of the first room. */
  height: number;
  /** Outlines on the plan with the wall panels, m. */
  rects: CeilingRect[];
  /** Thickness of the thickest ceiling among the members, and what fills it. */
  thicknessMm: number;
  filler: string;
  /** Names of the members whose own ceiling is thinner. */
  thinner: string[];
}

/** Rooms lower or higher than this do not share a ceiling, m. */
const SAME_HEIGHT_M = 0.01;
/** Rooms that touch along less than this do not share a ceiling either, m. */
const MIN_CONTACT_M = 0.3;
/** A truss this near the edge of a group cuts no bay off, and no row is narrower, m. */
const SLIVER_M = 0.05;

/** The groups that get a common ceiling; none unless the construction part asks for it. */
export function contourCeilingOf(
  chambers: readonly AnyChamber[],
  build: BuildSettings | undefined,
): CeilingGroup[] {
  return build?.enabled && build.ceiling === 'contour' ? contourCeilingGroups(chambers) : [];
}

/** Whether the room lies under one of these ceilings. */
export function inCeilingGroup(groups: readonly CeilingGroup[], id: string): boolean {
  return groups.some(({ ids }) => ids.includes(id));
}

/** Rooms under the canopy that could share a ceiling. */
export const contourCeilingGroups = memoByRef((chambers: readonly AnyChamber[]): CeilingGroup[] => {
  const underCanopy = canopyChambers(chambers);
  const outlines = new Map(
    chamberOutlines(underCanopy, chambers).map(({ c, x, y, l, w }) => [c.id, { x, y, l, w }]),
  );
  return joined(
    underCanopy.filter(({ input }) => !input.panelsOff?.includes('ceiling')),
    chambers,
  ).map((members): CeilingGroup => {
    const thicknesses = members.map(({ input }) => panelMm(input, 'ceiling'));
    const thicknessMm = Math.max(...thicknesses);
    return {
      ids: members.map(({ id }) => id),
      names: members.map(({ name }) => name),
      height: members[0]!.input.room.height,
      rects: members.map(({ id }) => outlines.get(id)!),
      thicknessMm,
      filler: panelFiller(members[thicknesses.indexOf(thicknessMm)]!.input, 'ceiling'),
      thinner: members.filter((_, i) => thicknesses[i]! < thicknessMm).map(({ name }) => name),
    };
  });
});

/** Groups of two and more candidates that touch, directly or through others, in list order. */
function joined(candidates: readonly AnyChamber[], chambers: readonly AnyChamber[]): AnyChamber[][] {
  if (candidates.length < 2) return [];
  const contacts = contactsOf(chambers);
  const waiting = new Map(candidates.map((chamber) => [chamber.id, chamber]));
  const groups: AnyChamber[][] = [];
  for (const first of candidates) {
    if (!waiting.delete(first.id)) continue;
    const ids = new Set([first.id]);
    const queue = [first];
    for (const { id, input } of queue) {
      for (const { id: beyond, a0, a1 } of WALLS.flatMap((wall) => contacts.get(key(id, wall)) ?? [])) {
        const other = waiting.get(beyond);
        if (!other || a1 - a0 < MIN_CONTACT_M - TINY) continue;
        if (Math.abs(other.input.room.height - input.room.height) > SAME_HEIGHT_M + TINY) continue;
        waiting.delete(beyond);
        ids.add(beyond);
        queue.push(other);
      }
    }
    if (ids.size > 1) groups.push(candidates.filter(({ id }) => ids.has(id)));
  }
  return groups;
}

export type Interval = [from: number, to: number];

/** `u` follows the trusses, `v` lies across. */
interface Strip {
  v: Interval;
  u: Interval[];
}

/**
 * The outline of a group, cut at the trusses and into rectangles, bay by bay. `alongX`: the trusses follow one
 * another along x, at these places.
 */
export function contourCeilingRows(
  rects: readonly CeilingRect[],
  alongX: boolean,
  trussAt: readonly number[],
): CeilingRow[] {
  // To the millimetre, or edges that differ by the error of half a panel would leave gaps.
  const parts = rects.map(({ x, y, l, w }) => {
    const [alongU, alongV]: Interval[] = [
      [roundMm(x), roundMm(x + l)],
      [roundMm(y), roundMm(y + w)],
    ];
    return alongX ? { u: alongU!, v: alongV! } : { u: alongV!, v: alongU! };
  });
  const start = Math.min(...parts.map(({ u }) => u[0]));
  const end = Math.max(...parts.map(({ u }) => u[1]));
  const inside = trussAt.filter((at) => at > start + SLIVER_M + TINY && at < end - SLIVER_M - TINY);
  const bays = intervals([start, ...inside, end]);
  const bands = intervals([...new Set(parts.flatMap(({ v }) => v))].sort((a, b) => a - b));
  return bays.flatMap((bay, i) => {
    const strips: Strip[] = [];
    for (const v of bands) {
      const u = covered(
        parts.filter((part) => part.v[0] <= v[0] && part.v[1] >= v[1]).map((part) => part.u),
        bay,
      );
      const last = strips.at(-1);
      if (last && last.v[1] === v[0] && isSame(last.u, u)) last.v = [last.v[0], v[1]];
      else if (u.length > 0) strips.push({ v, u });
    }
    return strips
      .flatMap(({ u, v }) => u.map((along) => rowAt(along, v, alongX, i + 1)))
      .filter(({ l, w }) => Math.min(l, w) > SLIVER_M + TINY);
  });
}

function intervals(ends: readonly number[]): Interval[] {
  return ends.slice(1).map((to, i) => [ends[i]!, to]);
}

/** What these intervals cover of the bay, joined where they touch. */
function covered(all: readonly Interval[], bay: Interval): Interval[] {
  const clipped = all.map(([from, to]): Interval => [Math.max(from, bay[0]), Math.min(to, bay[1])]);
  return joinIntervals(clipped.filter(([from, to]) => to - from > 1e-6));
}

/** Joins intervals that touch or overlap; the result is in order. */
export function joinIntervals(all: readonly Interval[]): Interval[] {
  const joint: Interval[] = [];
  for (const [from, to] of all.toSorted((a, b) => a[0] - b[0])) {
    const last = joint.at(-1);
    if (last && from <= last[1] + 1e-6) last[1] = Math.max(last[1], to);
    else joint.push([from, to]);
  }
  return joint;
}

function isSame(a: readonly Interval[], b: readonly Interval[]): boolean {
  return a.length === b.length && a.every(([from, to], i) => from === b[i]![0] && to === b[i]![1]);
}

function rowAt([u0, u1]: Interval, [v0, v1]: Interval, alongX: boolean, bay: number): CeilingRow {
  const [along, across] = [u1 - u0, v1 - v0].map(roundMm) as [number, number];
  return alongX ? { x: u0, y: v0, l: along, w: across, bay } : { x: v0, y: u0, l: across, w: along, bay };
}

/** The panels of a common ceiling, a surface for each row. */
export function contourCeilingLayout(
  group: CeilingGroup,
  chambers: readonly AnyChamber[],
  build: BuildSettings,
  panelWidthMm: number,
): PanelSurface[] {
  const { alongX, trussAt } = trussLayout(chambers, build);
  const rows = contourCeilingRows(group.rects, alongX, trussAt);
  const { thicknessMm, filler } = group;
  return rows.map((row, i): PanelSurface => {
    const runMm = inMm(alongX ? row.w : row.l);
    const lengthMm = inMm(alongX ? row.l : row.w) - CEILING_GAP_MM;
    const title = titleOf(row, rows);
    const area = areaM2(runMm, lengthMm);
    return {
      id: 'ceiling',
      key: `ceiling:contour:${i}`,
      title,
      thicknessMm,
      filler,
      runMm,
      lengthMm,
      startMm: 0,
      pieces: splitPanels(runMm, panelWidthMm),
      grossAreaM2: area,
      netAreaM2: area,
      contour: { ...row, alongX },
    };
  });
}

function titleOf(row: CeilingRow, rows: readonly CeilingRow[]): string {
  const inBay = rows.filter(({ bay }) => bay === row.bay);
  const bay = `Общий потолок, пролёт ${row.bay}`;
  return inBay.length > 1 ? `${bay}, участок ${inBay.indexOf(row) + 1}` : bay;
}
