// Where goods stand on the floor of a room: bands of places with aisles between them.
//
// The plan lies in the room's own frame, the origin at the corner of walls A and B. Rows run along u, which
// is x or y, and stand side by side along v.
import type { ChamberInput, RoomInput } from '../records.ts';
import { doorAlong } from '../room/doorSides.ts';
import { doorsOf } from '../room/doorTypes.ts';
import { isAlongX } from '../room/surfaces.ts';
import { num, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { freeColumns } from './freePlaces.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

type Axis = 'x' | 'y';

export interface FloorPlan {
  along: Axis;
  geometry: UnitGeometry;
  blocks: StorageBlock[];
  aisles: StorageAisle[];
  floorPlaces: number;
  notes: string[];
}

/**
 * The plan with its rows towards the door, unless the other direction holds half as much again; without aisles the
 * fullest plan.
 */
export function choosePlan(input: ChamberInput, settings: ResolvedStorage, along?: Axis): FloorPlan {
  const place = geometry(settings);
  const planAlong = (axis: Axis, unit = place, mostBands = Infinity) =>
    fullestAlong(input, settings, axis, unit, mostBands);
  if (along) return planAlong(along);
  const dense = isDense(settings);
  const door = doorOf(input);
  if (door && !dense) {
    const towards = isAlongX(door.wall) ? 'y' : 'x';
    const direct = planAlong(towards);
    // From a door in a side wall nothing leads past the second band to a further aisle.
    const across = planAlong(towards === 'x' ? 'y' : 'x', place, 2);
    return across.floorPlaces > 1.5 * direct.floorPlaces ? across : direct;
  }
  const plans = [planAlong('x'), planAlong('y')];
  if (dense && settings.kind.id !== 'hanging') {
    const turned = { sizeU: place.sizeV, sizeV: place.sizeU, pitchU: place.pitchV, pitchV: place.pitchU };
    plans.push(planAlong('x', turned), planAlong('y', turned));
  }
  return fullest(plans);
}

/** The bands that hold most with their rows in this direction, no more of them than asked for. */
function fullestAlong(
  input: ChamberInput,
  settings: ResolvedStorage,
  along: Axis,
  place: UnitGeometry,
  mostBands: number,
): FloorPlan {
  const { length, width } = input.room;
  const [uLen, vLen] = along === 'x' ? [length, width] : [width, length];
  const cols = fit(uLen - 2 * settings.wallGap, place.pitchU, place.sizeU);
  const [first, ...others] = bandsAcross(settings, place, vLen - 2 * settings.wallGap).filter(
    ({ depths }) => depths.length <= mostBands,
  );
  let best = planFloor(input, settings, along, place, first!);
  for (const bands of others) {
    // Most of them could not hold more even without a door.
    if (cols * sumOf(bands.depths) <= best.floorPlaces) continue;
    best = fullest([best, planFloor(input, settings, along, place, bands)]);
  }
  return best;
}

/** The plan that holds most; of equal ones the first. */
function fullest(plans: readonly FloorPlan[]): FloorPlan {
  return plans.reduce((best, plan) => (plan.floorPlaces > best.floorPlaces ? plan : best));
}

/** The first own door: its wall, its middle from the wall's end nearer the origin, half its width. */
function doorOf(input: ChamberInput) {
  const door = doorsOf(input)[0];
  if (!door) return undefined;
  return { wall: door.wall ?? 'wallA', at: doorAlong(input, door), half: door.width / 2 };
}

/** A piece of floor along the rows and across them. */
interface Stretch {
  u: number;
  v: number;
  du: number;
  dv: number;
}

function planFloor(
  input: ChamberInput,
  settings: ResolvedStorage,
  along: Axis,
  place: UnitGeometry,
  { depths, notes }: Bands,
): FloorPlan {
  const { length, width } = input.room;
  const [uLen, vLen] = along === 'x' ? [length, width] : [width, length];
  const { aisle, wallGap: gap } = settings;
  const rowLen = Math.max(0, uLen - 2 * gap);
  const depth = Math.max(0, vLen - 2 * gap);
  const dense = isDense(settings);
  const onFloor = ({ u, v, du, dv }: Stretch): StorageAisle =>
    along === 'x' ? { x: u, y: v, l: du, w: dv } : { x: v, y: u, l: dv, w: du };

  // Across the rows: the bands and the aisles behind them, in the middle between the walls.
  const widths = depths.map((rows) => bandW(rows, place.pitchV, place.sizeV));
  const aisleCount = dense ? 0 : depths.length === 1 ? 1 : Math.max(0, depths.length - 1);
  const used = sumOf(widths) + aisleCount * aisle;
  const aisles: Stretch[] = [];
  const starts: number[] = [];
  let v = gap + Math.max(0, (depth - used) / 2);
  for (const w of widths) {
    starts.push(v);
    v += w;
    if (aisles.length === aisleCount) continue;
    aisles.push({ u: gap, v, du: rowLen, dv: aisle });
    v += aisle;
  }

  // Along the rows: a cross aisle at a door in an end wall that opens into no aisle, or into one of several.
  const door = dense ? undefined : doorOf(input);
  const atEnd = door !== undefined && isAlongX(door.wall) !== (along === 'x');
  const atOrigin = door?.wall === 'wallA' || door?.wall === 'wallB';
  let [from, to] = [gap, uLen - gap];
  if (door && atEnd && (aisles.length > 1 || !aisles.some((one) => opensInto(door, one)))) {
    const cross = Math.min(aisle, rowLen);
    aisles.push({ u: atOrigin ? gap : gap + rowLen - cross, v: gap, du: cross, dv: depth });
    if (atOrigin) from += aisle;
    else to -= aisle;
  }
  const cols = fit(to - from, place.pitchU, place.sizeU);
  const run = bandW(cols, place.pitchU, place.sizeU);
  const start = from + Math.max(0, (to - from - run) / 2);

  const blocks = (cols > 0 ? depths : []).map((rows, i): StorageBlock => {
    const band = { u: start, v: starts[i]!, du: run, dv: widths[i]! };
    const block = { ...onFloor(band), cols, rows };
    if (!door || atEnd) return block;
    const atItsWall = atOrigin ? band.v <= gap + NEAR : band.v + band.dv >= vLen - gap - NEAR;
    const cut: [number, number] = [door.at - door.half - DOOR_SIDE, door.at + door.half + DOOR_SIDE];
    const free = atItsWall ? freeColumns({ ...block, cut }, { along, ...place }).length : cols;
    const lost = (cols - free) * rows;
    return lost > 0 ? { ...block, cut, lost } : block;
  });
  const floorPlaces = blocks.reduce((sum, block) => sum + block.cols * block.rows - (block.lost ?? 0), 0);
  return { along, geometry: place, blocks, aisles: aisles.map(onFloor), floorPlaces, notes };
}

/** A band or a door this close to a line lies on it, m. */
const NEAR = 0.05;
/** Width kept free on both sides of a door, m. */
const DOOR_SIDE = 0.3;

function opensInto(door: { at: number; half: number }, aisle: Stretch): boolean {
  return door.at - door.half >= aisle.v - NEAR && door.at + door.half <= aisle.v + aisle.dv + NEAR;
}

/** The bands across the room, by how many places deep they are. */
interface Bands {
  depths: number[];
  notes: string[];
}

/**
 * The ways to fill the depth of the room: with the most aisles first, and of each number the deepest bands. Shallower
 * ones may hold more, where a deep one would stand before a door or push the aisle away from it.
 */
function bandsAcross(settings: ResolvedStorage, { pitchV, sizeV }: UnitGeometry, depth: number): Bands[] {
  const { aisle, depthWall, depthInner, kind } = settings;
  const widthOf = (rows: number) => bandW(rows, pitchV, sizeV);
  if (isDense(settings)) {
    const rows = fit(depth, pitchV, sizeV);
    return [{ depths: rows > 0 ? [rows] : [], notes: [] }];
  }
  const spareWith = (inner: number) =>
    depth - 2 * widthOf(depthWall) - inner * widthOf(depthInner) - (inner + 1) * aisle;
  const perBand = widthOf(depthInner) + aisle;
  const found: Bands[] = [];
  for (let inner = Math.max(0, floorOf(depth / Math.max(0.1, perBand))); inner >= 0; inner--) {
    const spare = spareWith(inner);
    if (spare < -TOLERANCE) continue;
    const depths = [depthWall, ...Array.from({ length: inner }, () => depthInner), depthWall];
    if (!kind.deepen) {
      found.push({ depths, notes: narrowerAisle(settings, inner, depth, widthOf) });
      continue;
    }
    // In turn at the first and at the last wall, but not so deep that another band would have its aisle there.
    const ways = [{ depths, notes: [] }];
    let rows = floorOf(Math.min(spare, perBand) / pitchV);
    for (let i = 0; rows > 0; rows--, i = depths.length - 1 - i) {
      const deeper = ways[0]!.depths.with(i, ways[0]!.depths[i]! + 1);
      if (inner > 0 && deeper[i]! > Math.max(depthWall, depthInner)) break;
      ways.unshift({ depths: deeper, notes: [] });
    }
    found.push(...ways);
  }
  // One band beside its aisle.
  const deepest = Math.min(kind.deepen ? 2 * depthWall - 1 : depthWall, fit(depth - aisle, pitchV, sizeV));
  for (let rows = deepest; rows > 0; rows--) found.push({ depths: [rows], notes: [] });
  return found.length > 0 ? found : [{ depths: [], notes: [] }];
}

/** A hint where narrower aisles would make place for one more band. */
function narrowerAisle(
  { aisle, depthWall, depthInner }: ResolvedStorage,
  inner: number,
  depth: number,
  widthOf: (rows: number) => number,
): string[] {
  const narrower = (depth - 2 * widthOf(depthWall) - (inner + 1) * widthOf(depthInner)) / (inner + 2);
  if (narrower < LEAST_AISLE_M - TOLERANCE || narrower >= aisle - TOLERANCE) return [];
  const width = num(floorOf(narrower * 10) / 10, 1);
  return [`при проходе ${width} м войдёт ещё один ряд мест в глубину ${depthInner}`];
}

/** Narrowest aisle that is proposed, m. */
const LEAST_AISLE_M = 0.9;

/** For a room that holds no place: the aisle with which it does, and the side that has least to grow. */
export function whatWouldFit(input: ChamberInput, settings: ResolvedStorage): string {
  const { room, storage } = input;
  const fits = (change: Partial<RoomInput>, aisle = settings.aisle) => {
    const changed = { ...input, room: { ...room, ...change } };
    return choosePlan(changed, { ...settings, aisle }, storage!.along).floorPlaces > 0;
  };
  const aisle = isDense(settings) ? undefined : nearest(settings.aisle, LEAST_AISLE_M, (m) => fits({}, m));
  const [side] = (['length', 'width'] as const)
    .flatMap((key) => {
      const now = room[key];
      const metres = nearest(now, roundTo(now + MOST_GROWTH_M, 0.1), (m) => fits({ [key]: m }));
      return metres === undefined ? [] : [{ key, metres, more: metres - now }];
    })
    .sort((a, b) => a.more - b.more);
  const ways = [
    ...(aisle === undefined ? [] : [`проход не шире ${num(aisle, 1)} м`]),
    ...(side ? [`камеру ${side.key === 'length' ? 'длиной' : 'шириной'} от ${num(side.metres, 1)} м`] : []),
  ];
  return `не входит ни одного места: ${ways.length > 0 ? `сделайте ${ways.join(' или ')}` : 'увеличьте камеру'}`;
}

const MOST_GROWTH_M = 15;

/** The first tenth of a metre on the way from a size that does not fit to one that does; nothing when neither does. */
function nearest(from: number, to: number, fits: (metres: number) => boolean): number | undefined {
  if (!fits(to)) return undefined;
  let [bad, good] = [from, to];
  while (Math.abs(good - bad) > 0.1 + TOLERANCE) {
    const middle = roundTo((bad + good) / 2, 0.1);
    if (fits(middle)) good = middle;
    else bad = middle;
  }
  return good;
}

/** Size and pitch of the places in a row that runs along u. */
function geometry(settings: ResolvedStorage): UnitGeometry {
  const { a, b, gap } = settings;
  switch (settings.kind.id) {
    case 'driveIn': {
      // Pallets follow each other into a channel, which is wider than they are by the room for the rails.
      const channel = b + 0.25;
      return { sizeU: channel, sizeV: a, pitchU: channel, pitchV: a + gap };
    }
    case 'hanging':
      return { sizeU: a, sizeV: 0.5, pitchU: a, pitchV: b };
    default:
      return { sizeU: a, sizeV: b, pitchU: a + gap, pitchV: b + gap };
  }
}

/** Places of a size that fit into a span. */
function fit(span: number, pitch: number, size: number): number {
  return span < size - TOLERANCE ? 0 : Math.max(0, floorOf((span - size) / pitch) + 1);
}

/** Metres that n places take. */
function bandW(n: number, pitch: number, size: number): number {
  return n > 0 ? (n - 1) * pitch + size : 0;
}

/** The value as a whole number of steps; what fits exactly must not be lost. */
export function floorOf(value: number): number {
  return Math.floor(value + TOLERANCE);
}

export function isDense(settings: ResolvedStorage): boolean {
  return settings.aisle <= 0;
}
