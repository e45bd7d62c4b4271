import { expect, it } from 'vitest';
import { room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../../construction/buildSettings.ts';
import { syncLinks } from '../../plan/links.ts';
import type { BuildSettings, ChamberInput, ProjectState } from '../../records.ts';
import { DEFAULT_DEFROST, DEFAULT_FANS } from '../../room/defaults.ts';
import { surfaceOf } from '../../room/surfaces.ts';
import { newMeta, newProjectCost } from '../file/projectFile.ts';
import { manualOverrides } from './overrides.ts';

const projectOf = (changes: Partial<ChamberInput> = {}, rest: Partial<ProjectState> = {}): ProjectState => ({
  meta: newMeta(),
  chambers: syncLinks([room('А', [0, 0], [12, 6, 4], changes)]),
  activeId: 'А',
  ...rest,
});
const keysOf = (project: ProjectState) => manualOverrides(project).map(({ key }) => key);

const everything: Partial<ChamberInput> = {
  disabled: ['walls', 'product'],
  overrides: { people: 2 },
  fans: { ...DEFAULT_FANS, manual: true },
  defrost: { ...DEFAULT_DEFROST, cyclesPerDay: 9 },
  equipment: {
    coolers: [{ wall: 'wallA', pos: 0.5 }],
    outdoorUnit: 'roof',
    condenserSpot: { x: 1, y: 2 },
    pipeAuto: false,
    pipeLength: 2.5,
    chargeKg: 1,
  },
  storage: { kind: 'pallets', massManual: true, tareManual: true },
  panelsOff: ['wallA', 'floor'],
};

it('finds what was set by hand in a room, and gives each back as one change', () => {
  const project = projectOf(everything);
  surfaceOf(project.chambers[0]!.input, 'wallB')!.manual = { adjacency: 'outdoor', tOutside: 30 };
  const found = manualOverrides(project);
  expect(found.map(({ key, screen }) => `${key} ${screen}`)).toEqual([
    'А|beyond|wallB walls',
    'А|loads product',
    'А|loadsKw product',
    'А|fans coolers',
    'А|defrost coolers',
    'А|coolersAt plan',
    'А|unitAt plan',
    'А|condAt plan',
    'А|pipe equipment',
    'А|charge equipment',
    'А|storageMass storage',
    'А|storageTare storage',
    'А|panelsOff panels',
  ]);
  expect(found.find(({ key }) => key === 'А|loads')!.text).toBe(
    'Выключено в тепловом балансе: «Через ограждения», «Термообработка продукта и тары»',
  );
  expect(found.at(-1)!.text).toBe('Убраны из раскроя и сметы: Стена А (ширина), Пол');
  expect(found.find(({ key }) => key === 'А|pipe')!.text).toMatch(
    /^Длина трассы задана вручную: 2,5 м, по плану \d+(,\d)? м$/,
  );
  for (const { key, reset } of found) {
    const left = keysOf(project).filter((other) => other !== key);
    expect(keysOf(reset(project)), key).toEqual(left);
  }
  expect(keysOf(found.reduce((state, { reset }) => reset(state), project))).toEqual([]);
  expect(keysOf(project)).toHaveLength(13);
});

it('counts nothing of the cooling in a room without cold', () => {
  const equipment = { ...everything.equipment, cooler: { purpose: 'none' } as const };
  expect(keysOf(projectOf({ ...everything, equipment }))).toEqual([
    'А|storageMass',
    'А|storageTare',
    'А|panelsOff',
  ]);
});

it.each<{ build: Partial<BuildSettings>; texts: string[] }>([
  { build: { frostMt: 0 }, texts: [] },
  { build: {}, texts: ['Сумма морозов Mt задана вручную: пусто, по городу 0'] },
  { build: { frostMt: 2.5 }, texts: ['Сумма морозов Mt задана вручную: 2,5, по городу 0'] },
  { build: { city: 'Нигде', frostMt: 5 }, texts: [] },
  {
    build: { frostMt: 0, floorRiseM: 1.2, foundationDepthM: 1.85 },
    texts: ['Пол над землёй задан вручную: 1,2 м', 'Глубина заложения задана вручную: 1,85 м'],
  },
  { build: { enabled: false, floorRiseM: 1.2 }, texts: [] },
])('finds in the construction part $build: $texts', ({ build: changes, texts }) => {
  const build = { ...DEFAULT_BUILD, enabled: true, city: 'Сочи', ...changes };
  const project = projectOf({}, { build });
  const found = manualOverrides(project);
  expect(found.map(({ text }) => text)).toEqual(texts);
  expect(keysOf(found.reduce((state, { reset }) => reset(state), project))).toEqual([]);
});

it('gives prices and hidden lines back, and nothing else of them', () => {
  const cost = newProjectCost();
  cost.choices = { a: { manualPrice: 0, supplier: 'А', sku: '1' }, b: { included: true } };
  cost.kp.hidden = ['a'];
  const project = projectOf({}, { cost });
  const [price, hidden] = manualOverrides(project);
  expect([price!.text, hidden!.text]).toEqual([
    'Цена задана вручную у 1 строк сметы',
    'Скрыто строк сметы и КП: 1',
  ]);
  expect(price!.reset(project).cost!.choices).toEqual({
    a: { supplier: 'А', sku: '1' },
    b: { included: true },
  });
  expect(hidden!.reset(project).cost!.kp.hidden).toEqual([]);
});
