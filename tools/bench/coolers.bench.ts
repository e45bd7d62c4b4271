import { COOLER_BRANDS, COOLERS, capacityW } from '../../src/core/coolers/coolerCatalog.ts';
import { type CooledRoom, designCoolers } from '../../src/core/coolers/design.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const input: CooledRoom = {
    room: { length: 20, width: 12, height: 6, tRoom: -20, rhRoom: 90 },
    mode: 'storage',
  };
  const design = (catalogModel?: string) =>
    designCoolers(input, { q0: 36 }, { purpose: 'frozen', ...(catalogModel && { catalogModel }) }, 3, 18);
  const ranges = COOLER_BRANDS.map(({ name }) => COOLERS.filter((model) => model.brand === name));
  const longest = ranges.reduce((best, models) => (models.length > best.length ? models : best));
  return [
    { what: 'coolers of a room', ms: timeOf(() => design()) },
    { what: 'coolers of a room with a catalogue model', ms: timeOf(() => design('SBE-66-250L')) },
    {
      what: 'sixty rooms, twelve passes each',
      ms: timeOf(() => {
        for (let pass = 0; pass < 720; pass += 1) design('SBE-66-250L');
      }),
    },
    {
      what: `capacity of all ${longest.length} models of ${longest[0]!.brand}`,
      ms: timeOf(() => longest.map((model) => capacityW(model, -12, 7.5))),
    },
  ];
}
