// What holds for every edit by name. More of them: EDITS=20000 vitest run src/core/project/randomEdits
import { expect, it } from 'vitest';
import { randomEdit } from '../../../../tools/objects/randomEdits.ts';
import { randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { sampleRooms } from '../../../../tools/objects/sampleProjects.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber, ProjectState } from '../../records.ts';
import { newProject, parseProject, toProjectFile } from '../file/projectFile.ts';
import type { EditState } from './editState.ts';
import { applyEdit } from './projectEdits.ts';
import { withDoorsPlaced } from './waysIn.ts';

const EDITS = Number(process.env.EDITS ?? 240);
/** After so many the next project begins. */
const RUN = 60;

const blank = newProject();
const warehouse = { ...blank, chambers: syncLinks(withCommonPanels(sampleRooms(10))) };

for (let seed = 1; seed <= EDITS / RUN; seed++) {
  it(`refuses with a sentence, and what it accepts opens again as it is: seed ${seed}`, () => {
    const random = randomFrom(seed);
    let state: EditState = seed % 2 ? blank : warehouse;
    for (let i = 0; i < RUN; i++) {
      const op = randomEdit(random, state);
      const about = `edit ${i} of seed ${seed}: ${JSON.stringify(op)}`;
      let next: EditState;
      try {
        next = withDoorsPlaced(applyEdit(state, op).state);
      } catch (error) {
        expect((error as Error).message, about).toMatch(/^[А-Яa-z].*[а-яё].*\.$/);
        expect((error as Error).constructor, about).toBe(Error); // not one of the engine
        continue;
      }
      const project = { ...blank, ...next } as ProjectState;
      const { fixes = [], ...opened } = parseProject(JSON.stringify(toProjectFile(project)));
      expect(opened.chambers, about).toEqual(next.chambers);
      expect(opened.build, about).toEqual(next.build);
      expect(
        fixes.filter((fix) => !fix.includes('стоят на плане друг на друге')),
        about,
      ).toEqual([]);
      state = next;
    }
  });
}

/** Every third room has one thickness for all its panels. */
function withCommonPanels(rooms: Chamber[]): Chamber[] {
  return rooms.map((room, i) => (i % 3 ? room : { ...room, input: { ...room.input, sameInsulation: true } }));
}
