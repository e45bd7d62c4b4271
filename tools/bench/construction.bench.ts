// What the construction part costs after every edit: canopy or frames with their cost lines, alone and together with
// the panels.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { constructionItems } from '../../src/core/construction/construction.ts';
import { warehousePanels } from '../../src/core/construction/panels/panels.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { applySite } from '../../src/core/plan/site.ts';
import type { Chamber } from '../../src/core/records.ts';
import { defaultRoof } from '../../src/core/room/roof.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const build = { ...DEFAULT_BUILD, enabled: true, ceiling: 'contour' } as const;
  const underRoofs = ({ input, ...chamber }: Chamber): Chamber => ({
    ...chamber,
    input: { ...input, roof: defaultRoof(input.room, 'gable') },
  });
  return SAMPLE_SIZES.flatMap((size): BenchRow[] => {
    const name = `${size} ${size === 1 ? 'room' : 'rooms'}`;
    const open = applySite(syncLinks(sampleRooms(size)));
    const roofed = applySite(syncLinks(sampleRooms(size).map(underRoofs)));
    // New lists and rooms each time: an edit is never answered from memory.
    const edited = (rooms: typeof open) => rooms.map((room) => ({ ...room }));
    return [
      { what: `${name}: cost lines of the canopy`, ms: timeOf(() => constructionItems(edited(open), build)) },
      { what: `${name}: cost lines of frames`, ms: timeOf(() => constructionItems(edited(roofed), build)) },
      {
        what: `${name}: canopy and panels together`,
        ms: timeOf(() => {
          const rooms = edited(open);
          return [warehousePanels(rooms, build), constructionItems(rooms, build)];
        }),
      },
    ];
  });
}
