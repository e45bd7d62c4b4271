// Every way to fill an empty floor with bands of places and aisles between them: neither doors nor boxes count yet.
import { clamp, sumOf, TOLERANCE } from '../text/numbers.ts';
import type { Floor } from './floor.ts';
import { bandW, fit, wholeSteps } from './places.ts';
import type { ResolvedStorage } from './stackKinds.ts';
import type { StorageAisle, StorageBlock, UnitGeometry } from './storageLayout.ts';

export interface Bands {
  /** How many places deep each band is, from wall to wall; 0 where an aisle runs along the wall. */
  depths: number[];
  /** Whether a cross aisle runs past the beginning and past the end of the bands. */
  crosses: readonly [atStart: boolean, atEnd: boolean];
  /** Where the spare width goes. */
  spare: SpareWidth;
  places: number;
}

/** Shares of the spare width: before the first band, and in the aisles. The rest is behind the last band. */
type SpareWidth = readonly [before: number, inAisles: number];

const SPARE_WIDTHS: readonly SpareWidth[] = [
  [0.5, 0],
  [0, 0],
  [1, 0],
  [0, 1],
];

/** First the ways with most places; of equal ones the most even, with fewest aisles, in the middle of the floor. */
export function waysToLay(floor: Floor, settings: ResolvedStorage, place: UnitGeometry): Bands[] {
  const { aisle, wallGap } = settings;
  const isAtEnd = floor.doors[0]?.toX === -1;
  const crossings = [
    [false, false],
    [!isAtEnd, isAtEnd],
    [isAtEnd, !isAtEnd],
    [true, true],
  ] as const;
  const ways = depthsAcross(settings, place, floor.width - 2 * wallGap).flatMap((depths) =>
    crossings.flatMap((crosses) => {
      const length = floor.length - 2 * wallGap - aisle * crosses.filter(Boolean).length;
      const places = fit(length, place.pitchU, place.sizeU) * sumOf(depths);
      return SPARE_WIDTHS.map((spare) => ({ depths, crosses, spare, places }));
    }),
  );
  return ways.sort(
    (a, b) => b.places - a.places || unevenness(a) - unevenness(b) || a.depths.length - b.depths.length,
  );
}

/** Where the bands and the aisles of such a way lie, the cross aisles last. */
export function layBands(
  floor: Floor,
  { aisle, wallGap: gap }: ResolvedStorage,
  place: UnitGeometry,
  { depths, crosses: [atStart, atEnd], spare: [before, inAisles] }: Bands,
): { bands: StorageBlock[]; aisles: StorageAisle[] } {
  const [length, width] = [floor.length - 2 * gap, floor.width - 2 * gap];
  const from = gap + (atStart ? aisle : 0);
  const to = gap + length - (atEnd ? aisle : 0);
  const cols = fit(to - from, place.pitchU, place.sizeU);
  const l = bandW(cols, place.pitchU, place.sizeU);
  const x = (from + to - l) / 2;
  const widths = depths.map((rows) => bandW(rows, place.pitchV, place.sizeV));
  const spare = width - sumOf(widths) - (depths.length - 1) * aisle;
  const between = aisle + (spare * inAisles) / (depths.length - 1);
  const bands: StorageBlock[] = [];
  const aisles: StorageAisle[] = [];
  let y = gap + spare * before;
  for (const [i, rows] of depths.entries()) {
    const w = widths[i]!;
    if (rows > 0) bands.push({ x, y, l, w, cols, rows });
    y += w;
    if (i < depths.length - 1) aisles.push({ x: gap, y, l: length, w: between });
    y += between;
  }
  if (atStart) aisles.push({ x: gap, y: gap, l: aisle, w: width });
  if (atEnd) aisles.push({ x: to, y: gap, l: aisle, w: width });
  return { bands, aisles };
}

/** Deeper stacks behind one aisle nobody wants, unless the engineer says so. */
const DEEPEST = 10;

/** The depths of the bands that fit across a room of this width. */
function depthsAcross(
  { aisle, depthWall, depthInner, kind }: ResolvedStorage,
  { pitchV, sizeV }: UnitGeometry,
  width: number,
): number[][] {
  const widthOf = (rows: number) => bandW(rows, pitchV, sizeV);
  const perInner = widthOf(depthInner) + aisle;
  // Stacks at the walls share what is left over: less than one more band with its aisle would take.
  const atWall = depthWall + (kind.deepen ? wholeSteps(perInner / pitchV / 2) : 0);
  const found: number[][] = [];
  for (let inner = wholeSteps(width / perInner); inner >= 0; inner--) {
    const between = Array.from({ length: inner }, () => depthInner);
    const left = width - aisle - inner * perInner;
    // The only aisle may run nearer to one of the walls, as its doors want it.
    const deepest = kind.deepen && inner === 0 ? clamp(DEEPEST, atWall, 2 * atWall) : atWall;
    for (let less = 0; less <= deepest && widthOf(less) <= left + TOLERANCE; less++) {
      const most = Math.min(fit(left - widthOf(less), pitchV, sizeV), deepest, 2 * atWall - less);
      // With a row less, the aisle has room to lie before a door.
      for (const more of [most, most - 1]) {
        if (more >= less) found.push([less, ...between, more], [more, ...between, less]);
      }
    }
  }
  return found;
}

function unevenness({ depths }: Bands): number {
  return Math.abs(depths[0]! - depths.at(-1)!);
}
