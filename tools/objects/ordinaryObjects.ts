// Ordinary warehouses by the number: rooms in one row or in two, with or without a corridor, as most customers ask for
// them. A seed always gives the same one.
import type { BuildSettings, Chamber, WallId } from '../../src/core/records.ts';
import { surfaceOf, WALLS } from '../../src/core/room/surfaces.ts';
import { roundTo, sumOf } from '../../src/core/text/numbers.ts';
import { choiceBy, type Random, randomFrom } from './randomPlans.ts';
import { room, thickWalled } from './testRooms.ts';

/**
 * Holds the parts of an object, not a finished project; `build` names only the settings that were
 * drawn.
 */
export interface OrdinaryObject {
  rooms: Chamber[];
  city: string;
  build: Partial<BuildSettings>;
}

/**
 * A city listed twice is drawn twice as often.
 */
const CITY_NAMES = ['Краснодар', 'Краснодар', 'Пенза', 'Москва', 'Новосибирск', 'Астрахань', 'Якутск'];
const NAMES = [
  'Морозильная камера хранения рыбы',
  'Камера предварительного охлаждения ягоды',
  'Помещение фасовки',
  'Экспедиция готовой продукции',
  'Склад овощей № 2',
  'Охлаждаемый тамбур',
];

/**
 * All choices come from one sequence of random numbers, so a draw added, removed or moved changes
 * what the existing seeds give.
 */
export function ordinaryObject(seed: number): OrdinaryObject {
  const random = randomFrom(seed + 1);
  const oneOf = choiceBy(random);
  // Two objects in three get a corridor; a width of 0 means none.
  const corridorM = random(3) > 0 ? oneOf([3, 3, 4, 5, 6]) : 0;
  const low = rowOf(random);
  const rows = [{ ...low, y: 0, doors: 'wallD' as WallId }];
  if (random(2)) {
    const high = random(2) ? low : rowOf(random);
    // The second row starts behind the first and the corridor: depth 9 and corridor 3 put it at y
    // = 12. Its doors are on wallB only when there is a corridor.
    rows.push({ ...high, y: low.depth + corridorM, doors: corridorM > 0 ? 'wallB' : 'wallD' });
  }
  // Draws a list, from which each room then draws its height: [6] makes all equal, [4, 5] lets
  // neighbours differ.
  const heights = oneOf([[3.5], [4], [6], [6], [8], [4, 5], [6, 7.5]]);
  const hasNames = random(3) === 0;
  const rooms = rows.flatMap(({ lengths, depth, y, doors }) =>
    lengths.map((length, i) => {
      // Rooms touch, each starting where those before it end: lengths 6, 9, 9 give x = 0, 6, 15.
      const x = sumOf(lengths.slice(0, i));
      const tRoom = oneOf([-25, -18, -18, 0, 2, 2, 4, 12]);
      const chamber = room('', [x, y], [length, depth, oneOf(heights)], { tRoom });
      chamber.input.door = { ...chamber.input.door, wall: doors };
      return tRoom < 0 ? thickWalled(chamber, oneOf([120, 150])) : chamber;
    }),
  );
  // Numbers run on through both rows. The corridor joins only afterwards, so it keeps the id and
  // name that `room` was given or gave it.
  rooms.forEach((chamber, i) => {
    chamber.id = `r${i + 1}`;
    chamber.name = hasNames && random(2) ? oneOf(NAMES) : `Камера ${i + 1}`;
  });
  if (corridorM > 0) {
    // As long as the longer row, so that it passes every room.
    const length = Math.max(...rows.map(({ lengths }) => sumOf(lengths)));
    const corridor = room('Коридор', [0, low.depth], [length, corridorM, oneOf(heights)], { tRoom: 8 });
    rooms.push(corridor);
  }
  const city = oneOf(CITY_NAMES);
  // The name in `colRoom` must equal the corridor's own. A condition that fails spreads `false`,
  // which adds no key.
  return {
    rooms,
    city,
    build: {
      ...(corridorM > 0 && random(2) && { colRoom: 'Коридор' }),
      ...(random(4) === 0 && { roof: 'shed' as const }),
      ...(random(4) === 0 && { ceiling: 'contour' as const }),
    },
  };
}

/** A building with a roof and a frame of its own, in one of three cases against an old wall. */
export function framedObject(seed: number): OrdinaryObject {
  const random = randomFrom(seed + 1);
  const oneOf = choiceBy(random);
  const [length, width] = [3 * (2 + random(12)), 3 * (2 + random(10))];
  const height = oneOf([3, 3.5, 4, 5, 6, 8]);
  const [kind, lowWall] = [oneOf(['gable', 'shed'] as const), oneOf(WALLS)];
  // The roof slopes along the length when its low wall is A or C, else along the width.
  const across = lowWall === 'wallA' || lowWall === 'wallC' ? length : width;
  // A gable climbs over half the span only. With 12 m across, slope 0.1 and height 4 it rises 0.6
  // to 4.6 m; a shed would reach 5.2 m.
  const rise = (kind === 'gable' ? across / 2 : across) * oneOf([0.1, 0.15, 0.2]);
  const highM = roundTo(height + rise, 0.1);
  const chamber = room(oneOf(['Камера 1', ...NAMES]), [0, 0], [length, width, height], {
    tRoom: oneOf([-18, 2, 12]),
    roof: { kind, highM, lowWall, eaveM: 0.25, vergeM: 0.1 },
  });
  if (random(3) === 0) surfaceOf(chamber.input, oneOf(WALLS))!.noPanels = true;
  return {
    rooms: [chamber],
    city: oneOf(CITY_NAMES),
    build: random(4) === 0 ? { maxSpanM: 12 } : {},
  };
}

/** Rooms side by side, most often alike. */
function rowOf(random: Random): { lengths: number[]; depth: number } {
  // Multiples of 3 m, from 6 to 18. Rooms that are not alike may lose one metre of that.
  const size = () => 3 * (2 + random(5));
  const alike = size();
  const isAlike = random(3) > 0;
  const lengths = Array.from({ length: 1 + random(6) }, () => (isAlike ? alike : size() - random(2)));
  return { lengths, depth: size() };
}
