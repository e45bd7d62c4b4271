// Equipment on the plan and the balance with its own coolers: worked out anew on every edit.
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { planWarehouse } from '../../src/core/placement/units.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import type { Chamber, Site } from '../../src/core/records.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

/**
 * The rows of a size start from one linked list. Those that go through afterEdit change the first
 * room before each reading; the opened project is a copy of everything.
 */
export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size) => {
    const rooms = syncLinks(sampleRooms(size));
    return [
      { what: `rooms: ${size}, equipment on the plan`, ms: afterEdit(rooms, 'height', planWarehouse) },
      { what: '  working list of an opened project', ms: timeOf(() => open(structuredClone(rooms))) },
      {
        what: '  links and working list after one changed temperature',
        ms: afterEdit(rooms, 'tRoom', linked()),
      },
      { what: '  the same in an old building', ms: afterEdit(rooms, 'tRoom', linked(OLD_BUILDING)) },
    ];
  });
}

const OLD_BUILDING: Site = {
  kind: 'reconstruction',
  building: { ...DEFAULT_SITE_BUILDING, length: 180, width: 80 },
};

/**
 * The clone is made inside the timed call, so its cost is part of the figure. Its objects are new,
 * and a result kept by object identity cannot serve them.
 */
function open(rooms: Chamber[]) {
  return workingChambers(rooms, undefined);
}

/**
 * Fixes the site and returns the reader that afterEdit calls, so the links are made anew after the
 * edit as well.
 */
function linked(site?: Site) {
  return (rooms: Chamber[]) => workingChambers(syncLinks(rooms), site);
}

/** A plan that still holds is given again: only a room of another size gets a new one. */
function afterEdit(rooms: Chamber[], field: 'tRoom' | 'height', read: (rooms: Chamber[]) => unknown): number {
  let edits = 0;
  return timeOf(() => {
    // The list must hold at least one room. The others are handed on as the same objects.
    const [first, ...others] = rooms as [Chamber, ...Chamber[]];
    const { room } = first.input;
    // The value is new at each call: the first adds 0.00001 and the thousandth 0.01, counted from
    // the original room and not from the last edit.
    const edited = { ...room, [field]: room[field] + ++edits / 1e5 };
    return read([{ ...first, input: { ...first.input, room: edited } }, ...others]);
  });
}
