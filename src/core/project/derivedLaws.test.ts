// What is remembered from one edit to the next must never be told of a project that it does not belong to.
// More of them: EDITS=2000 vitest run src/core/project/derivedLaws
import { isDeepStrictEqual } from 'node:util';
import { expect, it } from 'vitest';
import { PRICES } from '../../../tools/objects/proposalObjects.ts';
import { randomEdit } from '../../../tools/objects/randomEdits.ts';
import { randomObject } from '../../../tools/objects/randomObjects.ts';
import { randomFrom } from '../../../tools/objects/randomPlans.ts';
import { DEFAULT_COST_SETTINGS } from '../estimate/cost.ts';
import type { EstimateLine } from '../estimate/line.ts';
import { copyRecord } from '../plainRecords.ts';
import type { ProjectState } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { COUNTRIES, setRegion } from '../text/region.ts';
import { collectChecks } from './checks/checks.ts';
import * as derived from './derived.ts';
import { setBuild } from './edits/buildEdits.ts';
import { choosePrice, editCost, hideLine } from './edits/costEdits.ts';
import { setBuilding, startNewWarehouse, startReconstruction } from './edits/planEdits.ts';
import { applyEdits } from './edits/projectEdits.ts';
import { newProject } from './file/projectFile.ts';
import { workingRooms } from './workingRooms.ts';

const EDITS = Number(process.env.EDITS ?? 100);
/** After so many the next object begins. */
const RUN = 10;

type Question = (project: ProjectState) => unknown;

const ofRooms =
  (answer: (project: ProjectState, id: string) => unknown): Question =>
  (project) =>
    project.chambers.filter(({ input }) => isCooled(input)).map(({ id }) => answer(project, id));

/** Rooms and checks, and every function of `derived.ts`: a new one does not compile before it is asked here. */
const QUESTIONS: Record<keyof typeof derived | 'workingRooms' | 'collectChecks', Question> = {
  workingRooms,
  collectChecks: (project) => collectChecks(project, 0),
  activeRoom: derived.activeRoom,
  loadsOf: derived.loadsOf,
  balanceOf: ofRooms(derived.balanceOf),
  estimateOf: (project) => derived.estimateOf(project, PRICES),
  estimateTableOf: (project) => derived.estimateTableOf(project, PRICES),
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

/** What the editor changes beside the rooms. `n` is a random number below 12. */
const CHANGES: readonly ((project: ProjectState, n: number) => ProjectState)[] = [
  (project, n) => (n % 3 ? startReconstruction(project) : startNewWarehouse(project)).project,
  (project, n) => setBuilding(project, { length: 12 + 3 * n, height: 6 + n }).project,
  (project, n) => setBuild(project, { enabled: n % 4 > 0, floorRiseM: n / 10, heatBelowC: n - 10 }),
  (project, n) => setBuild(project, { ceiling: n % 2 ? 'contour' : undefined }),
  (project, n) =>
    editCost(project, (cost) => ({ ...cost, settings: { ...DEFAULT_COST_SETTINGS, vatPct: n } })),
  (project, n) => choosePrice(project, lineOf(project, n), { manualPrice: 1000 * n }),
  (project, n) => hideLine(project, lineOf(project, n).key),
  (project, n) => ({ ...project, meta: { ...project.meta, country: COUNTRIES[n]!.code } }),
];

function lineOf(project: ProjectState, n: number): EstimateLine {
  const { bom } = derived.estimateOf(project, PRICES);
  return bom[(7 * n) % bom.length] ?? ({ key: 'none', matchKey: 'none' } as EstimateLine);
}

function answersFor(project: ProjectState): Record<string, unknown> {
  setRegion(project.meta);
  return Object.fromEntries(Object.entries(QUESTIONS).map(([name, ask]) => [name, ask(project)]));
}

for (let seed = 1; seed <= EDITS / RUN; seed++) {
  it(`answers for an edited object as for one that was never seen: seed ${seed}`, () => {
    const random = randomFrom(seed);
    let project = randomObject(seed);
    for (let i = 0; i < RUN; i++) {
      const op = randomEdit(random, project);
      const change = CHANGES[random(2 * CHANGES.length)];
      const before = project;
      project = change ? change(before, random(12)) : (applyEdits(before, [op]).state as ProjectState);
      if (project === before) continue; // refused
      const known = answersFor(project);
      derived.equipmentPlan(newProject()); // what is kept of the last object of all is now another's
      const fresh = answersFor(copyRecord(project));
      if (isDeepStrictEqual(known, fresh)) continue; // much faster than to expect it
      expect(known, `edit ${i} of seed ${seed}: ${change ?? JSON.stringify(op)}`).toEqual(fresh);
    }
  });
}
