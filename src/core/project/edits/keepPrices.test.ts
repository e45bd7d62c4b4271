import { expect, it } from 'vitest';
import { randomObject } from '../../../../tools/objects/randomObjects.ts';
import { randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import type { PriceItem, PriceMemory } from '../../estimate/priceBook.ts';
import type { Prices } from '../../estimate/warehouseEstimate.ts';
import { syncLinks } from '../../plan/links.ts';
import type { ProjectState } from '../../records.ts';
import { estimateOf } from '../derived.ts';
import { newProject, newProjectCost, parseProject, toProjectFile } from '../file/projectFile.ts';
import { EMPTY_FORM, projectFromWizard } from '../newProjectForm.ts';
import { choosePrice, editCost, typePrice } from './costEdits.ts';
import { keepNotedPrices, keepPrices, keepReasons } from './keepPrices.ts';

const item = (sku: string, price: number): PriceItem => ({
  supplier: 'А',
  sku,
  name: sku,
  unit: 'шт',
  price,
  currency: 'RUB',
});
const book = { suppliers: [], items: [item('1', 1000), item('2', 70_000), item('3', 500_000)] };
const now = new Date('2026-12-31');
const priced = (project: ProjectState, memory: PriceMemory = {}) =>
  estimateOf(project, { book, memory, now });
const totalOf = (project: ProjectState, memory?: PriceMemory) => priced(project, memory).res.saleGross;
const storedAndOpened = (project: ProjectState) => parseProject(JSON.stringify(toProjectFile(project)));

it('keeps the total of a project whatever is chosen or typed in others', () => {
  const random = randomFrom(38);
  const any = <T>(...values: T[]): T => values[random(values.length)]!;
  const projects = [1, 2, 3, 4, 5].map(randomObject);
  const positions = projects.flatMap((project) => priced(project).bom);
  let memory: PriceMemory = {};
  const prices = (): Prices => ({ book, memory, now });
  const kept = projects.map((project) => {
    for (const { matchKey } of positions) {
      if (any(true, false, false))
        memory = { ...memory, [matchKey]: { supplier: 'А', sku: any('1', '2', 'нет') } };
    }
    return storedAndOpened(keepPrices(project, prices()));
  });
  const totals = kept.map((project) => totalOf(project, memory));
  expect(new Set(totals).size).toBe(projects.length);
  for (let step = 0; step < 60; step++) {
    const i = any(...projects.keys());
    const line = any(...priced(kept[i]!, memory).bom);
    const article = any({ supplier: 'А', sku: '3' }, { included: true }, {}, undefined);
    kept[i] = any(true, false) ? typePrice(kept[i]!, line, 5000) : choosePrice(kept[i]!, line, article);
    memory = { ...memory, [line.matchKey]: article ?? {} };
    totals[i] = totalOf(kept[i]!, memory);
    expect(kept.map((project) => totalOf(project, memory))).toEqual(totals);
  }
});

const FILTER = 'eq|Фильтр-осушитель';
const priceOfFilter = (project: ProjectState, memory: PriceMemory) =>
  priced(project, memory).res.lines.find(({ matchKey }) => matchKey === FILTER)!.unitCost;

it('asks the memory of the firm for positions that are new', () => {
  const memory = { [FILTER]: { supplier: 'А', sku: '1' } };
  const project = keepPrices(newProject(), { book, memory: {}, now });
  const { [FILTER]: _, ...others } = project.cost!.remembered!;
  const before = { ...project, cost: { ...project.cost!, remembered: others } };
  expect(priceOfFilter(project, memory)).not.toBe(1000);
  expect(priceOfFilter(before, memory)).toBe(1000);
  // A project of before is priced with the memory of today, once.
  expect(priceOfFilter(newProject(), memory)).toBe(1000);
  expect(priceOfFilter(keepPrices(newProject(), { book, memory, now }), {})).toBe(1000);
});

it('gives a new project the article that the firm chose last, an older one what held before', () => {
  const memory = { [FILTER]: { supplier: 'А', sku: '3', before: { supplier: 'А', sku: '2' } } };
  const made = projectFromWizard({ ...EMPTY_FORM, name: 'Юг', city: 'Краснодар' }, newProjectCost());
  expect(priceOfFilter(made, memory)).toBe(500_000);
  expect(priceOfFilter(newProject(), memory)).toBe(70_000);
});

it('finds the former price again after another size was tried', () => {
  const resized = (project: ProjectState, length: number): ProjectState => ({
    ...project,
    chambers: project.chambers.map((room) => ({
      ...room,
      input: { ...room.input, room: { ...room.input.room, length } },
    })),
  });
  const small = keepPrices(newProject(), { book, memory: {}, now });
  const { matchKey } = priced(small).bom.find(({ title }) => title === 'Воздухоохладитель')!;
  const memory = { [matchKey]: { supplier: 'А', sku: '3' } };
  const { length } = small.chambers[0]!.input.room;
  const large = keepPrices(resized(small, 2 * length), { book, memory, now });
  expect(large.cost!.remembered![matchKey]).toEqual({});
  expect(totalOf(resized(large, length), memory)).toBe(totalOf(small));
});

it('takes a filter over for its own size only, but for every room of the project where it was chosen', () => {
  const small = newProject();
  const line = priced(small).bom.find(({ matchKey }) => matchKey === FILTER)!;
  const chosen = { supplier: 'А', sku: '1' };
  expect(line.size).toMatch(/^жидкостный, под .* кВт$/);
  expect(priceOfFilter(small, { [FILTER]: { ...chosen, size: line.size! } })).toBe(1000);
  const memory = { [FILTER]: { ...chosen, size: 'жидкостный, под R507A и 100,6 кВт' } };
  expect(priceOfFilter(small, memory)).not.toBe(1000);
  expect(priced(small, memory).otherSizes).toEqual({ [line.key]: memory[FILTER] });
  expect(priceOfFilter(choosePrice(small, { ...line, key: 'eq|c9|7' }, chosen), memory)).toBe(1000);
});

it('takes an article for pipes over where the same tubes are laid', () => {
  const project = newProject();
  const { key, matchKey, size = '' } = priced(project).bom.find(({ tubes }) => tubes)!;
  expect(size).toMatch(/^трубы .* и .*$/);
  const pricedFor = (known: string) =>
    priced(project, { [matchKey]: { supplier: 'А', sku: '1', size: known } }).res.lines.find(
      (line) => line.key === key,
    )!.source;
  expect([pricedFor(size), pricedFor('трубы 2 1/8″ (53,98) и 3/4″ (19,05)')]).toEqual(['price', 'archive']);
});

it('takes an article for pipes over in the rooms of its project with the same tubes', () => {
  const sizes = [3, 3, 20].map((length, i) => room(`${i}`, [20 * i, 0], [length, 3, 3]));
  const saved = (one: ProjectState) => storedAndOpened(keepPrices(one, { book, memory: {}, now }));
  const project = saved({ ...newProject(), chambers: syncLinks(sizes) });
  const pipes = priced(project).bom.filter(({ tubes }) => tubes);
  const skus = (one: ProjectState) =>
    pipes.map(({ key }) => priced(one).res.lines.find((line) => line.key === key)!.item?.sku);
  const thin = choosePrice(project, pipes[0]!, { supplier: 'А', sku: '1' });
  const both = saved(choosePrice(thin, pipes[2]!, { supplier: 'А', sku: '2' }));
  const less = saved(choosePrice(both, pipes[0]!, undefined));
  expect([thin, both, less].map(skus)).toEqual([
    ['1', '1', undefined],
    ['1', '1', '2'],
    [undefined, undefined, '2'],
  ]);
});

it('does not take the leak detector of one gas for another', () => {
  const rooms = (['R507A', 'R290', 'R449A'] as const).map((refrigerant, i) =>
    room(`${i}`, [9 * i, 0], [6, 6, 3], { equipment: { refrigerant, options: { leakDetector: true } } }),
  );
  const project = { ...newProject(), chambers: syncLinks(rooms) };
  const detectors = (one: ProjectState, memory?: PriceMemory) =>
    priced(one, memory).res.lines.filter(({ title }) => title.startsWith('Датчик утечки'));
  const [line] = detectors(project);
  const { matchKey, size } = line!;
  const article = { supplier: 'А', sku: '1' };
  for (const lines of [
    detectors(choosePrice(project, line!, article)),
    detectors(project, { [matchKey]: { ...article, size: size! } }),
  ]) {
    expect(lines.map(({ source }) => source)).toEqual(['price', 'archive', 'price']);
  }
});

it('prices an older file as it was when its total was noted, and in doubt with the articles of the firm', () => {
  const isKept = (sku: string, totalFrom: (plain: number, chosen: number) => number) => {
    const memory = { [FILTER]: { supplier: 'А', sku } };
    const [plain, chosen] = [totalOf(newProject()), totalOf(newProject(), memory)];
    const kept = keepNotedPrices(newProject(), { book, memory, now }, totalFrom(plain, chosen));
    return totalOf(kept, memory) === chosen;
  };
  // The article adds some per cent to the total, the dearer one a third.
  expect(isKept('2', (plain) => Math.round(plain))).toBe(false);
  expect(isKept('2', (plain) => plain * 1.004)).toBe(true);
  expect(isKept('3', (plain) => plain * 1.004)).toBe(false);
  // The calculation itself has changed since.
  expect(isKept('3', (plain) => plain * 1.006)).toBe(true);
  expect(isKept('3', (_, chosen) => chosen * 1.015)).toBe(true);
});

it('takes the prices of an older file to fit when it is opened', () => {
  const project = newProject();
  const { key } = priced(project).bom.find(({ matchKey }) => matchKey === FILTER)!;
  const old = editCost(project, (cost) => ({ ...cost, choices: { [key]: { manualPrice: 1 } } }));
  const known = keepReasons(old, { book, memory: {}, now });
  expect(known.cost!.choices[key]!.chosenFor!.title).toBe('Фильтр-осушитель');
  expect(keepReasons(known, { book, memory: {}, now })).toBe(known);
});
