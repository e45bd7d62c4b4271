import { COOLER_BRANDS, COOLERS, capacityW } from '../../src/core/coolers/coolerCatalog.ts';
import { coolerFigures, designCoolers } from '../../src/core/coolers/design.ts';
import type { CooledRoom } from '../../src/core/coolers/designedCoolers.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const input: CooledRoom = {
    room: { length: 20, width: 12, height: 6, tRoom: -20, rhRoom: 90 },
    mode: 'storage',
  };
  const settings = { purpose: 'frozen' } as const;
  const withModel = { ...settings, catalogModel: 'SBE-66-250L' };
  const ranges = COOLER_BRANDS.map(({ name }) => COOLERS.filter((model) => model.brand === name));
  const longest = ranges.reduce((best, models) => (models.length > best.length ? models : best));
  return [
    { what: 'coolers of a room', ms: timeOf(() => designCoolers(input, { q0: 36 }, settings, 3, 18)) },
    {
      what: 'coolers of a room with a catalogue model',
      ms: timeOf(() => designCoolers(input, { q0: 36 }, withModel, 3, 18)),
    },
    {
      what: 'figures only, sixty rooms with twelve passes each',
      ms: timeOf(() => {
        for (let pass = 0; pass < 720; pass += 1) coolerFigures(input, { q0: 36 }, withModel, 3, 18);
      }),
    },
    {
      what: `capacity of all ${longest.length} models of ${longest[0]!.brand}`,
      ms: timeOf(() => longest.map((model) => capacityW(model, -12, 7.5))),
    },
  ];
}
