// What is remembered from one edit to the next must never be told of a project that it does not belong to.
// More of them: EDITS=2000 vitest run src/core/project/derivedLaws
import { isDeepStrictEqual } from 'node:util';
import { expect, it } from 'vitest';
import { PRICES } from '../../../tools/objects/proposalObjects.ts';
import { randomEdit } from '../../../tools/objects/randomEdits.ts';
import { randomObject } from '../../../tools/objects/randomObjects.ts';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { copyRecord } from '../plainRecords.ts';
import type { ProjectState } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import * as derived from './derived.ts';
import { applyEdits } from './projectEdits.ts';
import { workingRooms } from './workingRooms.ts';

const EDITS = Number(process.env.EDITS ?? 200);
/** After so many the next object begins. */
const RUN = 20;

type Question = (project: ProjectState) => unknown;

const ofRooms =
  (answer: (project: ProjectState, id: string) => unknown): Question =>
  (project) =>
    project.chambers.filter(({ input }) => isCooled(input)).map(({ id }) => answer(project, id));

/** One for the rooms, and one for every function of `derived.ts`: a new one does not compile before it is asked here. */
const QUESTIONS: Record<keyof typeof derived | 'workingRooms', Question> = {
  workingRooms,
  activeRoom: derived.activeRoom,
  loadsOf: derived.loadsOf,
  balanceOf: ofRooms(derived.balanceOf),
  estimateOf: (project) => derived.estimateOf(project, PRICES),
  estimateTableOf: (project) => derived.estimateTableOf(project, PRICES),
  checksOf: (project) => derived.checksOf(project, PRICES),
  shownBuildOf: derived.shownBuildOf,
  buildDesignsOf: derived.buildDesignsOf,
  panelsOf: derived.panelsOf,
  digestOf: (project) => derived.digestOf(project, PRICES),
  equipmentPlan: derived.equipmentPlan,
  sceneOf: derived.sceneOf,
  planOfRoom: ofRooms(derived.planOfRoom),
  systemsOf: derived.systemsOf,
  systemOf: ofRooms(derived.systemOf),
  coolersOf: ofRooms(derived.coolersOf),
  kpModelOf: (project) => derived.kpModelOf(project, PRICES),
  kpBlocksOf: (project) => derived.kpBlocksOf(project, PRICES),
  kpPartsOf: (project) => derived.kpPartsOf(project, PRICES),
};

for (let seed = 1; seed <= EDITS / RUN; seed++) {
  it(`answers for an edited object as for one that was never seen: seed ${seed}`, () => {
    const random = randomFrom(seed);
    let project = randomObject(seed);
    for (let i = 0; i < RUN; i++) {
      const op = randomEdit(random, project);
      const { state, errors } = applyEdits(project, [op]);
      if (errors.length > 0) continue;
      project = { ...project, ...state } as ProjectState;
      const copy = copyRecord(project);
      for (const [name, ask] of Object.entries(QUESTIONS)) {
        const [known, fresh] = [ask(project), ask(copy)];
        if (isDeepStrictEqual(known, fresh)) continue; // much faster than to expect it
        expect(known, `${name} after edit ${i} of seed ${seed}: ${JSON.stringify(op)}`).toEqual(fresh);
      }
    }
  });
}
