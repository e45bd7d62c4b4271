import { expect, it } from 'vitest';
import { project, proposalObjects } from '../../../tools/objects/proposalObjects.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { workingRooms } from '../project/workingRooms.ts';
import type { ChamberInput, KpState, ProjectState } from '../records.ts';
import { productLoad } from '../room/defaultInput.ts';
import { defaultRoof } from '../room/roof.ts';
import { DEFAULT_KP, kpExcluded, kpIncluded, kpStages, kpWarranty } from './kpDefaults.ts';
import { soldScope } from './soldScope.ts';

function listsOf(object: ProjectState, changes: Partial<KpState> = {}) {
  const scope = soldScope(workingRooms(object), object.build);
  const kp = { ...DEFAULT_KP, ...changes };
  return {
    included: kpIncluded(kp, scope).join('; '),
    excluded: kpExcluded(kp, scope).join('; '),
    stages: kpStages(kp, scope).map(({ text }) => text),
    warranty: kpWarranty(kp, scope),
  };
}

it('promises no refrigeration where nothing is cooled', () => {
  const dry = proposalObjects()['сухой склад']!;
  const { included, excluded, stages, warranty } = listsOf(dry);
  expect(`${included} ${excluded} ${stages} ${warranty}`).not.toMatch(
    /холод|хладагент|агрегат|конденсат|режим|пусконалад/i,
  );
  expect(included).toMatch(/панелей и дверей.*строительная часть/);
  const own = {
    included: ['Заправка хладагентом'],
    excluded: ['Такелаж'],
    stages: [{ pct: 100, text: 'после' }],
    warranty: 'год',
  };
  expect(listsOf(dry, own)).toEqual({
    included: 'Заправка хладагентом',
    excluded: 'Такелаж',
    stages: ['после'],
    warranty: 'год',
  });
});

/** A chamber of 5 m behind a corridor. */
function withCorridor(
  height: number,
  changes?: Pick<ProjectState, 'site'>,
  chamber?: Partial<ChamberInput>,
): ProjectState {
  const rooms = [
    room('Камера 1', [1, 1], [6, 6, 5], chamber),
    room('Коридор', [1, 7], [6, 3, height], { existingRoom: true, products: [] }),
  ];
  return project('Склад', rooms, changes);
}

it('names the rooms that nobody sells, unless a building stands there', () => {
  expect(listsOf(withCorridor(5)).excluded).toMatch(
    /Помещение «Коридор» и стены к нему: считаем построенными$/,
  );
  // Above a lower room the chamber has panels of its own.
  expect(listsOf(withCorridor(3)).excluded).toMatch(/Помещение «Коридор»: считаем построенным$/);
  // So it has below a gable that rises above the corridor.
  const roof = { ...defaultRoof({ height: 5 }, 'gable'), lowWall: 'wallA' } as const;
  expect(listsOf(withCorridor(5, {}, { roof })).excluded).toMatch(
    /Помещение «Коридор»: считаем построенным$/,
  );
  const site = { kind: 'reconstruction', building: DEFAULT_SITE_BUILDING } as const;
  expect(listsOf(withCorridor(5, { site })).excluded).not.toContain('Коридор');
});

it('sells gas-tight rooms without what keeps their atmosphere', () => {
  const store = (id: string) =>
    project('Склад', [room('Камера 1', [0, 0], [6, 6, 5], { products: [productLoad(id)] })]);
  expect(listsOf(store('usda:apple')).excluded).toMatch(/газовой среды/);
  expect(listsOf(store('usda:carrot')).excluded).not.toMatch(/газовой среды/);
});
