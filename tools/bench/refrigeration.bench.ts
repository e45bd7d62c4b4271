/*
 * Times the design of a refrigeration system, its cycle and its control panel in Node. The rows
 * for a single system use one cold room; the two project rows go through the cooled rooms of a
 * 60-room sample. Loads are calculated once while preparing and then reused, so the figures leave
 * the heat balance out.
 */
import { calculate } from '../../src/core/loads/calculate.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import type { CompressorChoice } from '../../src/core/records.ts';
import { cachedCycle, refrigerationCycle } from '../../src/core/refrigeration/cycle.ts';
import { panelScheme, schemeInput } from '../../src/core/refrigeration/electrical/electrical.ts';
import { PropsSI } from '../../src/core/refrigeration/properties.ts';
import { designSystem, designWithCycle } from '../../src/core/refrigeration/systemDesign.ts';
import { isCooled } from '../../src/core/room/purpose.ts';
import { sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const rooms = syncLinks(sampleRooms(60))
    .filter(({ input }) => isCooled(input))
    .map(({ input }) => ({ input, load: calculate(input) }));
  // The first cooled room below -10. The sample must hold one, or taking the result apart throws.
  const { input, load } = rooms.find((room) => room.input.room.tRoom < -10)!;
  // Gives back a function and not a design, so that timeOf can call it repeatedly.
  const design = (compressor: CompressorChoice) => () =>
    designSystem(input, load, { ...input.equipment, compressor });
  const params = {
    fluid: 'R507A',
    t0: -8,
    tk: 42,
    q0Kw: 10,
    superheat: 10,
    subcool: 3,
    etaIs: 0.65,
  };
  // Every call has another outdoor temperature, so that no cycle is known.
  let tOutside = 25;
  const typed = () => {
    // Climbs from 25 by 0.00137, passes 35 after 7300 calls and then starts over. The rooms of one
    // call share the value, and their loads stay as calculated for their own climate.
    tOutside = tOutside > 35 ? 25 : tOutside + 0.00137;
    for (const room of rooms) {
      const climate = { ...room.input.climate, tOutside };
      designWithCycle({ ...room.input, climate }, room.load, room.input.equipment, PropsSI);
    }
  };
  const known = () => {
    // The same inputs at each call, so the difference from typed shows what a changed temperature
    // costs.
    for (const room of rooms) designWithCycle(room.input, room.load, room.input.equipment, PropsSI);
  };
  // The control panel needs a finished system. Its design is done here and stays out of that row's
  // time.
  const system = design({ brand: 'Bitzer', model: '6HE-28Y' })();
  return [
    { what: 'system with a chosen model', ms: timeOf(design({ brand: 'Bitzer', model: '6HE-28Y' })) },
    { what: 'system without a model', ms: timeOf(design({})) },
    { what: 'system for which no model fits', ms: timeOf(design({ type: 'hermetic' })) },
    { what: 'new cycle', ms: timeOf(() => refrigerationCycle(PropsSI, params)) },
    { what: 'known cycle', ms: timeOf(() => cachedCycle(PropsSI, params)) },
    { what: 'control panel', ms: timeOf(() => panelScheme(schemeInput(input, input.equipment, system))) },
    { what: `project of 60, ${rooms.length} of them cooled, outdoor temperature typed`, ms: timeOf(typed) },
    { what: `project of 60, ${rooms.length} of them cooled, cycles known`, ms: timeOf(known) },
  ];
}
