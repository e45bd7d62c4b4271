// In which direction the goods of a room stand, and what would make any fit.
import type { ChamberInput, RoomInput } from '../records.ts';
import { num, roundTo, TOLERANCE } from '../text/numbers.ts';
import { geometry, isDense, LEAST_AISLE_M } from './bands.ts';
import { type Axis, floorAlong } from './floor.ts';
import { heapsAround } from './heapsAround.ts';
import { better, fullestRows, placesOf, type Rows, worthOf } from './rows.ts';
import type { ResolvedStorage } from './stackKinds.ts';

/** The rows towards the first door, unless the other direction holds a tenth more; without aisles the fullest ones. */
export function chooseRows(input: ChamberInput, settings: ResolvedStorage, along?: Axis): Rows {
  const place = geometry(settings);
  const dense = isDense(settings);
  const rowsAlong = (axis: Axis, unit = place) =>
    (dense ? heapsAround : fullestRows)(floorAlong(input, axis), settings, unit);
  if (along) return rowsAlong(along);
  const ways: [Rows, Rows, ...Rows[]] = [rowsAlong('x'), rowsAlong('y')];
  const [door] = ways[0].floor.doors;
  if (door && !dense) {
    const [across, towards] = door.toX === 0 ? ways : [ways[1], ways[0]];
    return worthOf(across) > 1.1 * worthOf(towards) ? across : towards;
  }
  if (dense && settings.kind.id !== 'hanging') {
    const turned = { sizeU: place.sizeV, sizeV: place.sizeU, pitchU: place.pitchV, pitchV: place.pitchU };
    ways.push(rowsAlong('x', turned), rowsAlong('y', turned));
  }
  return ways.reduce(better);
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
