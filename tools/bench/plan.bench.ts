// What the plan costs after every edit, and a placement on every move of the pointer.
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { absoluteRects } from '../../src/core/plan/places.ts';
import { placeNewRoom } from '../../src/core/plan/roomLayout.ts';
import { applySite } from '../../src/core/plan/site.ts';
import { partitionsOf, wallOwnership } from '../../src/core/plan/wallOwnership.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

/**
 * The rows of one size share one linked list. Wall ownership is timed for the whole list: with 60
 * rooms its figure stands for 60 calls.
 */
export function rows(): BenchRow[] {
  // Used for the existing building; what is not set here comes from the defaults.
  const building = { ...DEFAULT_SITE_BUILDING, length: 60, width: 80 };
  const perSize = SAMPLE_SIZES.flatMap((size): BenchRow[] => {
    const rooms = syncLinks(sampleRooms(size));
    const name = `${size} ${size === 1 ? 'room' : 'rooms'}`;
    return [
      { what: `${name}: syncLinks`, ms: timeOf(() => syncLinks(rooms)) },
      { what: `${name}: applySite, new building`, ms: timeOf(() => applySite(rooms, { kind: 'new' })) },
      {
        what: `${name}: applySite, existing building`,
        ms: timeOf(() => applySite(rooms, { kind: 'reconstruction', building })),
      },
      { what: `${name}: partitionsOf`, ms: timeOf(() => partitionsOf([...rooms])) },
      {
        what: `${name}: wallOwnership of each`,
        ms: timeOf(() => rooms.map(({ id }) => wallOwnership(rooms, id))),
      },
    ];
  });
  // An array, because the timed functions read it again and again, while an iterator would be
  // empty after one pass. It is made beforehand, so the figures cover the placing alone.
  const rects = [...absoluteRects(syncLinks(sampleRooms(60))).values()];
  // The two placements differ in size as well as in place, 30 by 12 against 12 by 6, so their
  // times do not compare the spots alone.
  return [
    ...perSize,
    {
      what: 'placeNewRoom on free ground among 60',
      ms: timeOf(() => placeNewRoom({ x: 50, y: 30 }, 30, 12, rects)),
    },
    {
      what: 'placeNewRoom in a room among 60',
      ms: timeOf(() => placeNewRoom({ x: 20, y: 30 }, 12, 6, rects)),
    },
  ];
}
