// What drawings and models of the canopy show beside its measures: the rooms on its grid, their panels, its sections.
import { roundMm } from '../../plan/rects.ts';
import type { AnyChamber, BuildSettings } from '../../records.ts';
import { fixed, roundTo } from '../../text/numbers.ts';
import { frameChambers } from '../buildItems.ts';
import { isBaseHeated } from '../ground/floorHeating.ts';
import { groundChambers } from '../ground/groundLevels.ts';
import type { HangerLine } from '../panels/hangers.ts';
import { type ChamberOutline, chamberOutlines, outlineRect } from '../panels/outlines.ts';
import { panelMm } from '../panels/surfacePanels.ts';
import { oldBuildings, oldWallsOf } from '../steel/oldBuildings.ts';
import type { SectionBrief } from '../steel/sections.ts';
import type { TrussDesign } from '../steel/trusses.ts';
import { type TrussSections, trussSections } from '../steel/trussLattice.ts';
import type { CanopyLayout } from './trussLayout.ts';
import { thickestWallMm, type WallGap, wallGaps } from './wallGaps.ts';

/** The rooms under the canopy, from the corner of its column grid. */
export interface CanopyPlan {
  chambers: RoomOnGrid[];
  /** The boxes inside them. */
  boxes: RoomOnGrid[];
  /** What else stands there: old buildings, and rooms with frames of their own. */
  buildings: (RectOnGrid & { name: string })[];
  /** The other rooms that are built on the ground, and the walls of an old building. */
  beside: RectOnGrid[];
  /** The corner of the outline on the plan. */
  x0: number;
  y0: number;
  /** Trusses follow one another along x and span along y. */
  alongX: boolean;
}

export type RoomOnGrid = Omit<ChamberOutline, 'c' | 'corner'> & {
  id: string;
  /** The room has no ceiling panels of its own. */
  isOpenAbove: boolean;
  gaps: WallGap[];
};
/** A rectangle along x and y, without any height. */
export type RectOnGrid = Pick<RoomOnGrid, 'x' | 'y' | 'l' | 'w'>;

/** What only the drawings need. */
export interface CanopyDrawing {
  truss: {
    nP: number;
    p: number;
    /** Places of the nodes from the left end; only for a truss over middle columns. */
    nodes?: number[];
    sup?: number[];
    middle?: number;
    mass: number;
    forces: TrussForces;
  } & TrussSections;
  purlin: SectionBrief;
  column: SectionBrief & { embed: number; length: number };
  purlinLines: number;
  /** Mass of all purlins. */
  purlinsKg: number;
  hangers: HangerLine[];
  /** The thickest panels of the rooms. */
  wallMm: number;
  ceilMm: number;
  floorMm: number;
  chambers: RoomPanels[];
  boxes: RoomPanels[];
}

/** Forces in both chords and in the diagonals at the supports, as a table writes them. */
export interface TrussForces {
  top: string;
  bot: string;
  dE: string;
}

export interface RoomPanels {
  id: string;
  name: string;
  tRoom: number;
  heated: boolean;
  floorMm: number;
  ceilMm: number;
  /** Thickness of its thickest wall. */
  wallMm: number;
  /** Length between its walls. */
  inL: number;
  inW: number;
}

export function trussDrawing(truss: TrussDesign, cos: number, overRows: boolean): CanopyDrawing['truss'] {
  return {
    nP: truss.nP,
    p: truss.p,
    ...(overRows && { nodes: truss.nodes.map(roundMm), sup: truss.sup, middle: truss.middle }),
    mass: roundTo(truss.mass, 1),
    forces: trussForces(truss, cos),
    ...trussSections(truss),
  };
}

/** `cos`: that of the roof's slope. */
export function trussForces({ N, Fd }: TrussDesign, cos: number): TrussForces {
  return {
    top: `N = −${fixed(N / cos, 0)} кН`,
    bot: `N = +${fixed(N, 0)} кН`,
    dE: `N = ${fixed(Fd, 0)} кН`,
  };
}

export function canopyPlan(
  { chambers: under, out, x0, y0, alongX }: CanopyLayout,
  all: readonly AnyChamber[],
  { offsetM }: BuildSettings,
): CanopyPlan {
  const others = groundChambers(all).filter((one) => !one.input.inside && !under.includes(one));
  const rooms = chamberOutlines([...under, ...others], all).filter(({ c }) => others.includes(c));
  const onGrid = <Rect extends RectOnGrid>(rect: Rect): Rect => ({
    ...rect,
    x: rect.x - x0 + offsetM,
    y: rect.y - y0 + offsetM,
  });
  const roomOnGrid = (outline: ChamberOutline): RoomOnGrid => {
    const { c, corner: _, ...rect } = outline;
    const isOpenAbove = c.input.panelsOff?.includes('ceiling') === true;
    return { ...onGrid(rect), id: c.id, isOpenAbove, gaps: wallGaps(outline, all).map(onGrid) };
  };
  const oldWalls = out.flatMap(oldWallsOf).map(({ x, y, length: l, width: w }) => ({ x, y, l, w }));
  const beside = [...rooms, ...oldWalls].map(({ x, y, l, w }) => onGrid({ x, y, l, w }));
  // A box at a wall of its room has its panels on that wall.
  const boxes = chamberOutlines(boxesIn(under, all), all).map((box): ChamberOutline => {
    const host = out.find(({ c }) => c.id === box.c.input.inside!.id)!;
    const [x, y] = [Math.max(box.x, host.x), Math.max(box.y, host.y)];
    const l = Math.min(box.x + box.l, host.x + host.l) - x;
    return { ...box, x, y, l, w: Math.min(box.y + box.w, host.y + host.w) - y };
  });
  const buildings = [...oldBuildings(all), ...chamberOutlines(frameChambers(all), all).map(outlineRect)].map(
    ({ name, x, y, length: l, width: w }) => onGrid({ name, x, y, l, w }),
  );
  return {
    chambers: out.map(roomOnGrid),
    boxes: boxes.map(roomOnGrid),
    buildings,
    beside,
    x0,
    y0,
    alongX,
  };
}

/** The rooms to be built inside these rooms. */
function boxesIn(rooms: readonly AnyChamber[], all: readonly AnyChamber[]): AnyChamber[] {
  const hosts = new Set(rooms.map(({ id }) => id));
  return all.filter(({ input }) => input.inside && hosts.has(input.inside.id) && !input.existingRoom);
}

/** `under`: the rooms under the canopy. */
export function roomPanels(
  under: readonly AnyChamber[],
  all: readonly AnyChamber[],
  settings: BuildSettings,
): Pick<CanopyDrawing, 'chambers' | 'boxes' | 'wallMm' | 'ceilMm' | 'floorMm'> {
  const panelsOf = (chamber: AnyChamber): RoomPanels => {
    const { id, name, input } = chamber;
    return {
      id,
      name,
      tRoom: input.room.tRoom,
      heated: isBaseHeated(chamber, settings),
      floorMm: panelMm(input, 'floor'),
      ceilMm: panelMm(input, 'ceiling'),
      wallMm: thickestWallMm(input),
      inL: input.room.length,
      inW: input.room.width,
    };
  };
  const rooms = under.map(panelsOf);
  const thickest = (key: 'wallMm' | 'ceilMm' | 'floorMm') => Math.max(...rooms.map((room) => room[key]));
  return {
    wallMm: thickest('wallMm'),
    ceilMm: thickest('ceilMm'),
    floorMm: thickest('floorMm'),
    chambers: rooms,
    boxes: boxesIn(under, all).map(panelsOf),
  };
}
