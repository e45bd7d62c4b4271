// A frame in the room's own plan, x along its length and y along its width, and as a 3D model.
import { AXIS_LETTERS } from '../plan/building.ts';
import type { ModelBox, ModelElement, ModelPoint } from '../plan/modelElement.ts';
import { roundMm } from '../plan/rects.ts';
import type { WallId, WorkingChamber } from '../records.ts';
import { pointsOf, type RoofGeometry, roofGeom, wallPolygon } from '../room/roof.ts';
import { surfaceOf, WALL_LETTERS, WALLS, wallLen } from '../room/surfaces.ts';
import { numFixed, roundTo } from '../text/numbers.ts';
import { PEDESTAL_COVER_M } from './footings.ts';
import type { FrameDesign } from './frame.ts';
import { frameAxes } from './frameGrid.ts';
import { panelMm } from './surfacePanels.ts';

/** `s` counts across the ridge, `f` along it. */
export interface FrameGeometry {
  axis: 'x' | 'y';
  /** Extent across the ridge and along it. */
  S: number;
  F: number;
  P: (s: number, f: number) => [x: number, y: number];
  /** The walls at the ends of `s`, and the gable walls at the ends of `f`. */
  sWalls: [WallId, WallId];
  fWalls: [WallId, WallId];
  frameNames: string[];
  rowNames: string[];
  columns: ColumnSpot[];
  supports: SupportSpot[];
  /** Under the roof. */
  hAt: (s: number) => number;
  /** Thickness of a wall's panels, m. */
  t: (wall: WallId) => number;
  /** Whether it is a wall of an existing building. */
  existing: (wall: WallId) => boolean;
  /** Of the roof beyond a wall. */
  overhang: (wall: WallId) => number;
}

interface Spot {
  s: number;
  f: number;
  x: number;
  y: number;
}

export interface ColumnSpot extends Spot {
  /** Places in the lists of the design. */
  frame: number;
  row: number;
  /** Of its footing. */
  mark: 'ФК1' | 'ФК2';
}

/** A bracket on a wall of the building, and what lies on it. */
export interface SupportSpot extends Spot {
  kind: 'rafter' | 'purlin';
  wall: WallId;
}

/** The name of a lettered axis: after the last letter follow А1, Б1, … */
export function canopyAxisLetter(index: number): string {
  const round = Math.floor(index / AXIS_LETTERS.length);
  return `${AXIS_LETTERS[index % AXIS_LETTERS.length]}${round > 0 ? round : ''}`;
}

export function frameGeometry(design: FrameDesign, { input }: WorkingChamber): FrameGeometry {
  const roof = roofGeom(input.room, input.roof);
  const { axis, S, F, sWalls, fWalls, hAt } = frameAxes(roof);
  const P = (s: number, f: number): [number, number] => (axis === 'y' ? [f, s] : [s, f]);
  const spot = (s: number, f: number): Spot => {
    const [x, y] = P(s, f);
    return { s, f, x, y };
  };
  const existing = (wall: WallId) => surfaceOf(input, wall)?.noPanels === true;
  const overhang = (wall: WallId) => {
    if (existing(wall) || !input.roof) return 0;
    return roof.eaveWalls.includes(wall) ? input.roof.eaveM : input.roof.vergeM;
  };
  // A column at a wall stands inside it.
  const half = design.column.h / 2000;
  const inside = (at: number, end: number) => {
    if (isAt(at, 0)) return half;
    return isAt(at, end) ? end - half : at;
  };
  const columns: ColumnSpot[] = [];
  const supports: SupportSpot[] = [];
  for (const [frame, { at, kept, wall: gable }] of design.frames.entries()) {
    if (!kept) {
      for (const s of design.purlinAt) supports.push({ ...spot(s, at), kind: 'purlin', wall: gable! });
      continue;
    }
    for (const [row, { at: s, onWall, wall }] of design.rows.entries()) {
      if (onWall) supports.push({ ...spot(s, at), kind: 'rafter', wall: wall! });
      else columns.push({ ...spot(inside(s, S), inside(at, F)), frame, row, mark: wall ? 'ФК1' : 'ФК2' });
    }
  }
  return {
    axis,
    S,
    F,
    P,
    sWalls,
    fWalls,
    columns,
    supports,
    hAt,
    existing,
    overhang,
    frameNames: design.frames.map((_, i) => String(i + 1)),
    rowNames: design.rows.map((_, i) => canopyAxisLetter(i)),
    t: (wall) => panelMm(input, wall) / 1000,
  };
}

/** Axes, footings, columns, rafters, purlins, brackets, walls, roof and floor, in this order. */
export function frameElements(design: FrameDesign, chamber: WorkingChamber): ModelElement[] {
  const geometry = frameGeometry(design, chamber);
  const roof = roofGeom(chamber.input.room, chamber.input.roof);
  const model: Model = {
    design,
    geometry,
    roof,
    ground: design.ground.z,
    purlinM: design.purlin.h / 1000,
    panelM: design.panel.thicknessMm / 1000,
    at: (s, f, z) => [...geometry.P(s, f), z],
  };
  return [
    ...axes(model),
    ...geometry.columns.flatMap((spot) => columnElements(model, spot)),
    ...rafters(model),
    ...purlins(model),
    ...geometry.supports.map((spot) => bracket(model, spot)),
    ...WALLS.map((wall) => wallFace(model, wall)),
    ...roofFaces(model),
    floorBox(roof),
  ];
}

interface Model {
  design: FrameDesign;
  geometry: FrameGeometry;
  roof: RoofGeometry;
  /** Level of the ground. */
  ground: number;
  purlinM: number;
  /** Thickness of the roof panels. */
  panelM: number;
  at: (s: number, f: number, z: number) => ModelPoint;
}

/** How far axes reach beyond the room. */
const AXIS_END_M = 1.2;

function axes({ design, geometry, ground, at }: Model): ModelElement[] {
  const { S, F, frameNames, rowNames } = geometry;
  const axis = (name: string, a: ModelPoint, b: ModelPoint): ModelElement => ({
    kind: 'bar',
    a,
    b,
    w: 0,
    layer: 'grid',
    title: `Ось ${name}`,
    info: '',
  });
  return [
    ...design.frames.map((frame, i) =>
      axis(frameNames[i]!, at(-AXIS_END_M, frame.at, ground), at(S + AXIS_END_M, frame.at, ground)),
    ),
    ...design.rows.map((row, i) =>
      axis(rowNames[i]!, at(row.at, -AXIS_END_M, ground), at(row.at, F + AXIS_END_M, ground)),
    ),
  ];
}

function columnElements({ design, geometry, ground }: Model, spot: ColumnSpot): ModelElement[] {
  const { x, y, frame, row, mark } = spot;
  const { column, foundations } = design;
  const axis = `${geometry.frameNames[frame]}/${geometry.rowNames[row]}`;
  const elements: ModelElement[] = [];
  const footing = foundations.find((one) => one.mark === mark) ?? foundations[0];
  if (footing) {
    const { B, hPlate, bColumn, depth, concreteM3 } = footing;
    const bottom = ground - depth;
    const block = (side: number, from: number, to: number, title: string, info: string): ModelBox => ({
      kind: 'box',
      min: [x - side / 2, y - side / 2, from],
      max: [x + side / 2, y + side / 2, to],
      layer: 'foundations',
      title,
      info,
      group: `f-${axis}`,
    });
    elements.push(
      block(
        B,
        bottom,
        bottom + hPlate,
        `${mark}, ось ${axis}`,
        `подошва ${numFixed(B, 1)}×${numFixed(B, 1)}×${numFixed(hPlate)} м · бетон ${numFixed(concreteM3)} м³`,
      ),
      block(
        bColumn,
        bottom + hPlate,
        ground - PEDESTAL_COVER_M,
        `${mark}, подколонник, ось ${axis}`,
        `стакан под колонну ${column.name} на ${numFixed(column.embed)} м`,
      ),
    );
  }
  const foot = ground - PEDESTAL_COVER_M - column.embed;
  const top = design.rows[row]!.colH;
  elements.push({
    kind: 'bar',
    a: [x, y, foot],
    b: [x, y, top],
    w: column.h / 1000,
    layer: 'columns',
    title: `Колонна К1, ось ${axis}`,
    info: `${column.name} · L = ${numFixed(top - foot)} м`,
    mass: roundTo((top - foot) * column.mass, 1),
  });
  return elements;
}

/** A rafter bends over the ridge and over every row of columns. */
function rafters({ design, geometry, purlinM, at }: Model): ModelElement[] {
  const { S, hAt, frameNames } = geometry;
  const { rafter, geo, rows, frames } = design;
  const breaks = [0, ...(geo.kind === 'gable' ? [S / 2] : []), ...rows.map((row) => row.at), S];
  const places = [...new Set(breaks.map(roundMm))].sort((a, b) => a - b);
  const middle = (s: number) => hAt(s) - purlinM - rafter.depth / 2;
  return frames.flatMap((frame, i) =>
    (frame.kept ? places.slice(1) : []).map((q, k): ModelElement => {
      const p = places[k]!;
      const [a, b] = [at(p, frame.at, middle(p)), at(q, frame.at, middle(q))];
      const length = Math.hypot(q - p, middle(q) - middle(p));
      return {
        kind: 'bar',
        a,
        b,
        w: rafter.depth,
        layer: 'trusses',
        title: `Ригель рамы ${frameNames[i]}`,
        info: `${rafter.section} · L = ${numFixed(length)} м`,
        ...(rafter.kind === 'beam' && { mass: roundTo(rafter.mass / (places.length - 1), 1) }),
        group: `r-${i}`,
      };
    }),
  );
}

function purlins({ design, geometry, purlinM, at }: Model): ModelElement[] {
  const { F, hAt } = geometry;
  const { purlin, purlinAt } = design;
  return purlinAt.map((s, i): ModelElement => {
    const z = hAt(s) - purlinM / 2;
    return {
      kind: 'bar',
      a: at(s, 0, z),
      b: at(s, F, z),
      w: purlinM,
      layer: 'purlins',
      title: `Прогон ${i + 1}`,
      info: `${purlin.name} · L = ${numFixed(F)} м`,
      mass: roundTo(F * purlin.mass, 1),
    };
  });
}

/** A bracket stands out of its wall into the room. */
function bracket({ design, geometry, purlinM, at }: Model, spot: SupportSpot): ModelElement {
  const { S, F, hAt } = geometry;
  const { s, f, kind, wall } = spot;
  const out = (from: number): [number, number] => (isAt(from, 0) ? [from, from + 0.25] : [from - 0.25, from]);
  const wide = (centre: number, width: number, end: number): [number, number] => [
    Math.max(0, centre - width / 2),
    Math.min(end, centre + width / 2),
  ];
  const rafter = kind === 'rafter';
  const top = hAt(s) - purlinM - (rafter ? design.rafter.depth : 0);
  const [[s0, s1], [f0, f1]] = rafter ? [out(s), wide(f, 0.3, F)] : [wide(s, 0.2, S), out(f)];
  return {
    kind: 'box',
    min: at(s0, f0, top - (rafter ? 0.3 : 0.2)),
    max: at(s1, f1, top),
    layer: 'bracing',
    tone: 'concrete',
    title: rafter ? 'Опорный столик ОС1 под ригель' : 'Опорный столик ОС2 под прогон',
    info: `на стене здания ${WALL_LETTERS[wall]}; анкеры — по расчёту после обследования стены`,
  };
}

function wallFace({ geometry, roof, ground, panelM }: Model, wall: WallId): ModelElement {
  const letter = WALL_LETTERS[wall];
  if (!geometry.existing(wall)) {
    return {
      kind: 'face',
      pts: wallPolygon(roof, wall),
      layer: 'chambers',
      tone: 'chilled',
      title: `Стена ${letter}`,
      info: `сэндвич-панели ${numFixed(geometry.t(wall) * 1000, 0)} мм`,
    };
  }
  const pointAt = pointsOf(roof, wall);
  const corner = (along: number, z: number): ModelPoint => {
    const { x, y } = pointAt(along);
    return [x, y, z];
  };
  const [from, to] = [-1.5, wallLen(wall, { length: roof.L, width: roof.W }) + 1.5];
  const top = roof.maxH + panelM + 1.2;
  return {
    kind: 'face',
    pts: [corner(from, ground), corner(to, ground), corner(to, top), corner(from, top)],
    layer: 'chambers',
    tone: 'concrete',
    title: `Стена существующего здания ${letter}`,
    info: 'панели не ставятся; кровля примыкает без свеса',
  };
}

function roofFaces({ design, geometry, roof, panelM, at }: Model): ModelElement[] {
  const { S, F, hAt, sWalls, fWalls, t, overhang } = geometry;
  const beyond = (wall: WallId) => t(wall) + overhang(wall);
  const [s0, s1] = [-beyond(sWalls[0]), S + beyond(sWalls[1])];
  const [f0, f1] = [-beyond(fWalls[0]), F + beyond(fWalls[1])];
  const face = (title: string, a: number, b: number): ModelElement => {
    const corner = (s: number, f: number) => at(s, f, hAt(s) + panelM / roof.cos);
    return {
      kind: 'face',
      pts: [corner(a, f0), corner(b, f0), corner(b, f1), corner(a, f1)],
      layer: 'roof',
      tone: 'roof',
      title,
      info: `кровельные сэндвич-панели ${design.panel.thicknessMm} мм, уклон ${numFixed(roof.pct, 1)} % (${numFixed(roof.deg, 1)}°)`,
    };
  };
  if (roof.kind !== 'gable') return [face('Кровля', s0, s1)];
  return [face('Скат кровли 1', s0, S / 2), face('Скат кровли 2', S / 2, s1)];
}

function floorBox({ L, W }: RoofGeometry): ModelElement {
  return {
    kind: 'box',
    min: [0, 0, -0.2],
    max: [L, W, 0],
    layer: 'floor',
    tone: 'floor',
    title: 'Пол',
    info: `${numFixed(L * W, 1)} м²`,
  };
}

function isAt(at: number, place: number): boolean {
  return Math.abs(at - place) < 1e-6;
}
