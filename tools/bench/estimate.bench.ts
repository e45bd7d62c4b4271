/*
 * Times the estimate for 10, 30 and 60 rooms in four situations, from a repeat with the same
 * arguments to rooms copied afresh. They differ in which rooms and which date are handed over,
 * while one memory object goes into every call, across the sizes too.
 */
import { warehouseEstimate } from '../../src/core/estimate/warehouseEstimate.ts';
import { workingChambers } from '../../src/core/placement/coolerLoads.ts';
import { copyRecord } from '../../src/core/plainRecords.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import type { Chamber } from '../../src/core/records.ts';
import { SAMPLE_BUILD } from '../objects/sampleObject.ts';
import { sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const book = { suppliers: [], items: [] };
  const memory = {};
  const today = new Date();
  return ([10, 30, 60] as const).flatMap((size) => {
    const stored = syncLinks(sampleRooms(size));
    const chambers = workingChambers(stored, undefined);
    const estimate = (rooms = chambers, now = today) =>
      warehouseEstimate(rooms, undefined, book, SAMPLE_BUILD, { memory, now });
    const lines = estimate().bom.length;
    let tRoom = 2;
    let edited = stored;
    const typed = () => {
      // From 2 the temperature climbs by 0.0137 and reaches about 3.0001 after 73 calls; the next
      // call starts again at 2.
      tRoom = tRoom > 3 ? 2 : tRoom + 0.0137;
      // The result is kept, so the next edit builds on this one. Rooms after the first go in as
      // they came out of the last call.
      edited = syncLinks(edited.map((chamber, i) => (i === 0 ? withTemperature(chamber, tRoom) : chamber)));
      return estimate(workingChambers(edited, undefined));
    };
    return [
      // Another day makes another estimate of the same designs.
      {
        what: `${size} rooms, ${lines} lines, designs ready`,
        ms: timeOf(() => estimate(chambers, new Date())),
      },
      { what: '  from nothing', ms: timeOf(() => estimate(copyRecord(chambers))) },
      { what: '  after one changed temperature, links and coolers included', ms: timeOf(typed) },
      { what: '  unchanged', ms: timeOf(() => estimate()) },
    ];
  });
}

function withTemperature(chamber: Chamber, tRoom: number): Chamber {
  const { input } = chamber;
  // Copies just the path down to tRoom; the rest is shared with the old chamber, which stays
  // unchanged.
  return { ...chamber, input: { ...input, room: { ...input.room, tRoom } } };
}
