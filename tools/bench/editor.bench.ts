// What the editor computes between a keystroke and the new totals, badges and checks; the rest is drawing.
import { syncLinks } from '../../src/core/plan/links.ts';
import { collectChecks, countChecks } from '../../src/core/project/checks/checks.ts';
import { estimateOf, loadsOf } from '../../src/core/project/derived.ts';
import { editChamberInput } from '../../src/core/project/edits/editInputs.ts';
import { manualOverrides } from '../../src/core/project/edits/overrides.ts';
import { newProject } from '../../src/core/project/file/projectFile.ts';
import { STAGES } from '../../src/core/project/workspace.ts';
import { pricesOfToday } from '../../src/page/company/prices.ts';
import { projectHistory } from '../../src/page/project/projectHistory.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  const prices = pricesOfToday();
  return SAMPLE_SIZES.flatMap((size) => {
    const chambers = syncLinks(sampleRooms(size));
    const history = projectHistory({ ...newProject(), chambers, activeId: chambers[0]!.id });
    const show = () => {
      const { present } = history.get();
      const checks = collectChecks(present, estimateOf(present, prices).res.missing.length);
      const badges = STAGES.map(({ id }) => countChecks(checks, { stage: id }));
      return [loadsOf(present).totalQ0, badges, manualOverrides(present)];
    };
    let typed = 0;
    const type = () => {
      const tRoom = 2 + (++typed % 997) / 1000; // always a new value
      history.set((project) => editChamberInput(project, 'c1', ({ room }) => Object.assign(room, { tRoom })));
      return show();
    };
    const ids = chambers.map(({ id }) => id);
    let chosen = 0;
    const choose = () => {
      const activeId = ids[++chosen % ids.length]!;
      history.set((project) => ({ ...project, activeId }));
      return show();
    };
    return [
      { what: `rooms: ${size}, a typed temperature`, ms: timeOf(type) },
      { what: '  another room chosen', ms: timeOf(choose) },
    ];
  });
}
