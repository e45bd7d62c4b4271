// Equipment on the plan and the balance with its own coolers: worked out anew on every edit.
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { planWarehouse } from '../../src/core/placement/units.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import type { Chamber, Site } from '../../src/core/records.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size) => {
    const rooms = syncLinks(sampleRooms(size));
    return [
      { what: `rooms: ${size}, equipment on the plan`, ms: timeOf(() => planWarehouse([...rooms])) },
      { what: '  working list of an opened project', ms: timeOf(() => open(structuredClone(rooms))) },
      { what: '  links and working list after one changed temperature', ms: afterEdit(rooms) },
      { what: '  the same in an old building', ms: afterEdit(rooms, OLD_BUILDING) },
    ];
  });
}

const OLD_BUILDING: Site = {
  kind: 'reconstruction',
  building: { ...DEFAULT_SITE_BUILDING, length: 180, width: 80 },
};

function open(rooms: Chamber[]) {
  return workingChambers(rooms, undefined);
}

function afterEdit(rooms: Chamber[], site?: Site): number {
  let edits = 0;
  return timeOf(() => {
    const [first, ...others] = rooms as [Chamber, ...Chamber[]];
    const { room } = first.input;
    const tRoom = room.tRoom + ++edits / 1e5;
    const warmer = { ...first, input: { ...first.input, room: { ...room, tRoom } } };
    return workingChambers(syncLinks([warmer, ...others]), site);
  });
}
