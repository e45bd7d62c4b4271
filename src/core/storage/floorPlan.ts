// Where goods stand on the floor of a room: bands of places with aisles between them.
import type { ChamberInput, RoomInput } from '../records.ts';
import { num, roundTo, sumOf, TOLERANCE } from '../text/numbers.ts';
import { type Bands, bandsAcross, fit, geometry, isDense, LEAST_AISLE_M } from './bands.ts';
import { type Axis, type Doorway, type Floor, floorAlong } from './floor.ts';
import { freeColumns } from './freePlaces.ts';
import { heapsAround } from './heapsAround.ts';
import { faultsOf } from './reach.ts';
import { DOOR_SIDE, fuller, layRows, mirrored, NEAR, opensInto, placesOf, type Rows } from './rows.ts';
import { rowsAround } from './rowsAround.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageBlock, UnitGeometry } from './storageLayout.ts';

/**
 * How goods stand in the room. Where only one band of the usual depth has a place, shallower ones on both sides of the
 * aisle may hold three times as much.
 */
export function chooseRows(input: ChamberInput, settings: ResolvedStorage, along?: Axis): Rows {
  const usual = usualRows(input, settings, along);
  if (isDense(settings) || !settings.kind.deepen || hasGoodsOnBothSides(usual)) return usual;
  const shallower = usualRows(input, { ...settings, depthWall: 1 }, along);
  return faultsOf(shallower, settings).length > 0 ? usual : fuller(usual, shallower);
}

/** Doors and boxes cut a band into pieces: their number says nothing. */
function hasGoodsOnBothSides({ blocks, aisles }: Rows): boolean {
  return aisles.some((aisle) => blocks.some(({ y }) => y < aisle.y) && blocks.some(({ y }) => y > aisle.y));
}

/**
 * The rows towards the first door, unless the other direction holds half as much again; without aisles the fullest
 * ones.
 */
function usualRows(input: ChamberInput, settings: ResolvedStorage, along?: Axis): Rows {
  const place = geometry(settings);
  const rowsAlong = (axis: Axis, unit = place, mostBands = Infinity) =>
    fullestAlong(floorAlong(input, axis), settings, unit, mostBands);
  if (along) return rowsAlong(along);
  const dense = isDense(settings);
  const [door] = floorAlong(input, 'x').doors;
  if (door && !dense) {
    const towards = door.toX === 0 ? 'y' : 'x';
    const direct = rowsAlong(towards);
    // From a door in a side wall nothing leads past the second band to a further aisle.
    const across = rowsAlong(towards === 'x' ? 'y' : 'x', place, 2);
    return placesOf(across) > 1.5 * placesOf(direct) ? across : direct;
  }
  const ways = [rowsAlong('x'), rowsAlong('y')];
  if (dense && settings.kind.id !== 'hanging') {
    const turned = { sizeU: place.sizeV, sizeV: place.sizeU, pitchU: place.pitchV, pitchV: place.pitchU };
    ways.push(rowsAlong('x', turned), rowsAlong('y', turned));
  }
  return ways.reduce(fuller);
}

/**
 * The bands that hold most in this direction. Around boxes and between several doors the rows keep every way free; a
 * lone door takes only the places right at its wall, and no more bands are laid than asked for.
 */
function fullestAlong(floor: Floor, settings: ResolvedStorage, place: UnitGeometry, mostBands: number): Rows {
  const isBoxed = floor.boxes.length > 0;
  if (isBoxed && isDense(settings)) return heapsAround(floor, settings, place);
  if (isBoxed || (floor.doors.length > 1 && !isDense(settings))) return rowsAround(floor, settings, place);
  const cols = fit(floor.length - 2 * settings.wallGap, place.pitchU, place.sizeU);
  const [first, ...others] = bandsAcross(settings, place, floor.width - 2 * settings.wallGap).filter(
    ({ depths }) => depths.length <= mostBands,
  );
  let best = rowsAtDoor(floor, settings, place, first!);
  for (const bands of others) {
    // Most of them could not hold more even without a door.
    if (cols * sumOf(bands.depths) <= placesOf(best)) continue;
    best = fuller(best, rowsAtDoor(floor, settings, place, bands));
  }
  return best;
}

function rowsAtDoor(floor: Floor, settings: ResolvedStorage, place: UnitGeometry, bands: Bands): Rows {
  const door = isDense(settings) ? undefined : floor.doors[0];
  // A cross aisle at a door in an end wall that opens into no aisle, or into one of several.
  const rowsFor = (seen: Doorway | undefined) =>
    layRows(floor, settings, place, bands, (aisles) => {
      const crosses = aisles.length > 1 || !aisles.some((one) => seen && opensInto(seen, one));
      return [crosses && seen?.toX === 1, crosses && seen?.toX === -1];
    });
  const rows = rowsFor(door);
  if (!door) return rows;
  if (bands.depths.length === 1) {
    // A single band has its aisle behind it: at a door in front, or beside its end, it changes sides.
    if (door.toX === 0) return door.toY > 0 ? mirrored(rows) : rows;
    return fuller(rows, mirrored(rowsFor({ ...door, y: floor.width - door.y })));
  }
  if (door.toX !== 0) return rows;
  const gap = settings.wallGap;
  const cut: [number, number] = [door.x - door.half - DOOR_SIDE, door.x + door.half + DOOR_SIDE];
  const blocks = rows.blocks.map((block): StorageBlock => {
    const isAtItsWall = door.toY > 0 ? block.y <= gap + NEAR : block.y + block.w >= floor.width - gap - NEAR;
    const free = isAtItsWall ? freeColumns({ ...block, cut }, { along: 'x', ...place }).length : block.cols;
    const lost = (block.cols - free) * block.rows;
    return lost > 0 ? { ...block, cut, lost } : block;
  });
  return { ...rows, blocks };
}

/** For a room that holds no place: the aisle with which it does, and the side that has least to grow. */
export function whatWouldFit(input: ChamberInput, settings: ResolvedStorage): string {
  const { room, storage } = input;
  const fits = (change: Partial<RoomInput>, aisle = settings.aisle) => {
    const changed = { ...input, room: { ...room, ...change } };
    return placesOf(chooseRows(changed, { ...settings, aisle }, storage!.along)) > 0;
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
