/*
 * Times three things done to a whole project: reading its text, writing it and editing one field
 * by name. The text is made once beforehand, in the same way as in the saving row, so that parsing
 * is timed alone.
 */
import { syncLinks } from '../../src/core/plan/links.ts';
import { applyEdit } from '../../src/core/project/edits/projectEdits.ts';
import { newProject, parseProject, toProjectFile } from '../../src/core/project/file/projectFile.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size) => {
    const project = { ...newProject(), chambers: syncLinks(sampleRooms(size)) };
    const text = JSON.stringify(toProjectFile(project));
    let length = 10;
    const edit = () => {
      // Gives 11, 10, 11 and so on. Each edit starts from the same project, not from the last
      // result.
      length = 21 - length; // always a new value
      return applyEdit(project, { field: 'room.length', value: length });
    };
    const rooms = size === 1 ? '1 room' : `${size} rooms`;
    return [
      { what: `open a project of ${rooms}`, ms: timeOf(() => parseProject(text)) },
      { what: `its text for saving`, ms: timeOf(() => JSON.stringify(toProjectFile(project))) },
      { what: `one field edited by name`, ms: timeOf(edit) },
    ];
  });
}
