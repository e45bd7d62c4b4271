// What the panels cost after every edit: cutting them for all rooms, and the purchase list.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { mergePanelSpec } from '../../src/core/construction/panels/panelSpec.ts';
import { warehousePanels } from '../../src/core/construction/panels/panels.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { applySite } from '../../src/core/plan/site.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const build = { ...DEFAULT_BUILD, enabled: true, ceiling: 'contour' } as const;
  return SAMPLE_SIZES.flatMap((size): BenchRow[] => {
    const rooms = applySite(syncLinks(sampleRooms(size)));
    const specs = warehousePanels(rooms, build).map(({ layout }) => layout.spec);
    const name = `${size} ${size === 1 ? 'room' : 'rooms'}`;
    // A new list each time: an edit is never answered from memory.
    return [
      { what: `${name}: panels`, ms: timeOf(() => warehousePanels([...rooms], undefined)) },
      { what: `${name}: panels, common ceilings`, ms: timeOf(() => warehousePanels([...rooms], build)) },
      { what: `${name}: purchase list`, ms: timeOf(() => mergePanelSpec(specs)) },
    ];
  });
}
