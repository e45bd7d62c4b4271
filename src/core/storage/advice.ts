// What would make goods fit into a room, or more of them.
import { type Remark, remark } from '../remark.ts';
import { num, roundTo, TOLERANCE } from '../text/numbers.ts';
import { type Axis, type Floor, resized } from './floor.ts';
import { chooseRows } from './floorPlan.ts';
import { bandW, wholeSteps } from './places.ts';
import { placesOf, type Rows } from './rows.ts';
import { isDense, type ResolvedStorage } from './stackKinds.ts';

/** Narrowest aisle that is proposed, m. */
const LEAST_AISLE_M = 0.9;

/** A hint where one more band of racks would fit between narrower aisles. */
export function narrowerAisle({ floor, place, depths }: Rows, settings: ResolvedStorage): Remark[] {
  const { aisle, wallGap, depthWall, depthInner, kind } = settings;
  if (isDense(settings) || kind.deepen) return [];
  const widthOf = (rows: number) => bandW(rows, place.pitchV, place.sizeV);
  const aisles = depths.length;
  const forGoods = 2 * widthOf(depthWall) + (aisles - 1) * widthOf(depthInner);
  const narrower = (floor.width - 2 * wallGap - forGoods) / aisles;
  if (narrower < LEAST_AISLE_M - TOLERANCE || narrower >= aisle - TOLERANCE) return [];
  const metres = num(wholeSteps(narrower * 10) / 10, 1);
  const text = `при проходе ${metres} м войдёт ещё один ряд мест в глубину ${depthInner}`;
  return [remark('narrowerAisle', text, 'info')];
}

/** For a room that holds no place: the aisle with which it does, and the side that has least to grow. */
export function whatWouldFit(floor: Floor, settings: ResolvedStorage, along?: Axis): Remark {
  const fits = (change: Partial<Pick<Floor, 'length' | 'width'>>, aisle = settings.aisle) => {
    const { length, width } = { ...floor, ...change };
    return placesOf(chooseRows(resized(floor, length, width), { ...settings, aisle }, along)) > 0;
  };
  const aisle = isDense(settings) ? undefined : nearest(settings.aisle, LEAST_AISLE_M, (m) => fits({}, m));
  const [side] = (['length', 'width'] as const)
    .flatMap((key) => {
      const now = floor[key];
      const metres = nearest(now, roundTo(now + MOST_GROWTH_M, 0.1), (m) => fits({ [key]: m }));
      return metres === undefined ? [] : [{ key, metres, more: metres - now }];
    })
    .sort((a, b) => a.more - b.more);
  const ways = [
    ...(aisle === undefined ? [] : [`проход не шире ${num(aisle, 1)} м`]),
    ...(side ? [`камеру ${side.key === 'length' ? 'длиной' : 'шириной'} от ${num(side.metres, 1)} м`] : []),
  ];
  const advice = ways.length > 0 ? `сделайте ${ways.join(' или ')}` : 'увеличьте камеру';
  return remark('noPlace', `не входит ни одного места: ${advice}`);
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
