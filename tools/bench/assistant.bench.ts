// A question to the assistant: the window makes the project for it, the service edits its copy.
import { openPast } from '../../src/assistant/archive/past.ts';
import { configOf } from '../../src/assistant/config.ts';
import { runTool } from '../../src/assistant/tools.ts';
import { copyRecord } from '../../src/core/plainRecords.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { newProject } from '../../src/core/project/file/projectFile.ts';
import { assistantEdits } from '../../src/page/project/assistantEdits.ts';
import { projectHistory } from '../../src/page/project/projectHistory.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

/** Past proposals, which are never asked. */
const past = openPast(configOf());

export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size) => {
    const chambers = syncLinks(sampleRooms(size));
    const prices = { book: { suppliers: [], items: [] }, memory: {}, now: new Date() };
    const payload = (rooms = chambers) => {
      const history = projectHistory({ ...newProject(), chambers: rooms, activeId: rooms[0]!.id });
      return assistantEdits(
        { history, getStatus: () => ({ link: null, waitingFor: '', opened: 0 }) },
        { prices: () => prices, brand: () => ({}), ask: async () => true, say: () => {} },
      ).assistantPayload('1');
    };
    const sent = JSON.stringify(payload());
    let tRoom = 2;
    const edit = () => {
      tRoom = tRoom > 3 ? 2 : tRoom + 0.0137;
      const edits = [{ field: 'room.tRoom', value: tRoom, chamber: '1' }];
      return runTool('edit_project', { edits }, { project: JSON.parse(sent), past, onEdit: () => {} });
    };
    return [
      { what: `${size} rooms: the project for a question`, ms: timeOf(() => payload()) },
      { what: '  from nothing', ms: timeOf(() => payload(copyRecord(chambers))) },
      { what: `  one edit_project, ${Math.round(sent.length / 1024)} KB read`, ms: timeOf(edit) },
    ];
  });
}
