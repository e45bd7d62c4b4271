import { expect, it } from 'vitest';
import { PRICES, project, proposalObjects, twoFreezers } from '../../../tools/objects/proposalObjects.ts';
import { room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../construction/buildSettings.ts';
import { DEFAULT_PANELS } from '../construction/panels/panelCut.ts';
import { DEFAULT_SITE_BUILDING } from '../plan/building.ts';
import { collectChecks } from '../project/checks/checks.ts';
import { estimateOf, kpModelOf } from '../project/derived.ts';
import { newProjectCost } from '../project/file/projectFile.ts';
import type { ChamberInput, KpExtraLine, KpState, ProjectState } from '../records.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { productLoad } from '../room/defaultInput.ts';
import { defaultRoof } from '../room/roof.ts';
import { schemeNodes } from './content/schemeTables.ts';
import { DEFAULT_KP, kpStages, kpWarranty } from './kpDefaults.ts';
import { kpExcluded, kpIncluded } from './kpLists.ts';
import { unlessSold } from './ownLines.ts';

function listsOf(object: ProjectState, changes: Partial<KpState> = {}) {
  const { scope } = kpModelOf(object, PRICES);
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

it.each([
  { title: 'Коридор: стены и кровля', price: 900_000, isNamed: true },
  { title: 'Коридор: стены и кровля', price: 0, isNamed: false },
  { title: 'Коридор: стены и кровля', price: 900_000, option: true, isNamed: false },
  { title: 'Коридорные двери', price: 900_000, isNamed: false },
  { title: 'Отбойники, коридор', price: 90_000, isNamed: false },
])('calls no room built that the price names; "$title" for $price does: $isNamed', ({ isNamed, ...line }) => {
  const extra = [{ id: 'x1', qty: 1, unit: 'шт', ...line }];
  const cost = { ...newProjectCost(), kp: { ...DEFAULT_KP, extra } };
  const object = { ...withCorridor(5), cost };
  // The price may sell a part of it alone: the list has the room all the same.
  const { excluded } = listsOf(object);
  expect(excluded).toMatch(isNamed ? /Помещение «Коридор» и стены к нему$/ : /: считаем построенными$/);
  const remarks = collectChecks(object, 0).filter(({ code }) => code === 'roomNotSold');
  expect(remarks).toHaveLength(isNamed ? 0 : 1);
  const site = { kind: 'reconstruction', building: DEFAULT_SITE_BUILDING } as const;
  for (const one of [object, { ...object, site }]) {
    const { existing, object: facts, inputs, cuts, constructions } = kpModelOf(one, PRICES);
    expect(existing).toHaveLength(isNamed ? 0 : 1);
    const notes = cuts.map((cut) => cut.notes);
    expect(
      /существующ\S+ помещени|Существующие"/.test(JSON.stringify([facts, inputs, notes, constructions])),
    ).toBe(!isNamed);
  }
});

/** A line of the engineer's own. */
const line = (more: Partial<KpExtraLine> = {}): KpExtraLine => ({
  ...{ id: 'x1', title: 'ККБ Bitzer', qty: 2, unit: 'шт', price: 900_000 },
  ...more,
});

it('leaves it to the price what lines of the engineer’s own sell', () => {
  const object = project('Склад', twoFreezers());
  const hidden = estimateOf(object, PRICES).bom.flatMap(({ key }) =>
    key.endsWith(`|${NODE.unit}`) ? key : [],
  );
  const soldWith = (extra: KpExtraLine[]) => {
    const kp = { ...DEFAULT_KP, hidden, extra };
    const { scope, cover, needs } = kpModelOf({ ...object, cost: { ...newProjectCost(), kp } }, PRICES);
    return { excluded: kpExcluded(kp, scope), needs, title: cover.title };
  };
  const sold = soldWith([line()]);
  expect(sold).toEqual(soldWith([]));
  expect(sold.excluded.at(-1)).toBe('Холодильные агрегаты');
  expect(sold.title).not.toContain('под ключ');
  // Whoever sells the units, their ground is the customer's.
  expect(sold.excluded).toContain('Основание и площадка под агрегаты');
});

it.each([
  { extra: [line()], isSaid: true },
  { extra: [line({ title: 'Скидка', price: -9000 }), line({ title: ' ' })], isSaid: false },
  { extra: [line({ option: true })], isSaid: false },
  { isSaid: false },
])('says that own lines are included: $isSaid', ({ extra, isSaid }) => {
  expect(unlessSold({ ...DEFAULT_KP, ...(extra && { extra }) }) !== '').toBe(isSaid);
});

it('sells what comes inside a unit with it, and never without it', () => {
  const object = project('Склад', twoFreezers());
  const { bom } = estimateOf(object, PRICES);
  const soldWithout = (lines: typeof bom) => {
    const kp = { ...DEFAULT_KP, hidden: lines.map(({ key }) => key) };
    const { scope, schemes } = kpModelOf({ ...object, cost: { ...newProjectCost(), kp } }, PRICES);
    return { removed: scope.removed, parts: schemeNodes(schemes[0]!).map(({ title }) => title) };
  };
  const { parts } = soldWithout([]);
  const inside = bom.filter(({ inUnit }) => inUnit);
  expect(soldWithout(inside)).toEqual({ removed: undefined, parts });
  const units = bom.filter(({ key }) => key.endsWith(`|${NODE.unit}`));
  const names = ['Компрессор', ...inside.map(({ title }) => title)];
  expect(soldWithout(units).parts).toEqual(parts.filter((title) => !names.includes(title)));
});

it('asks for no insulated floor under floor panels', () => {
  const panels = { ...DEFAULT_PANELS, floorPanels: true };
  const [first, second] = twoFreezers();
  const withPanels = { ...second!, input: { ...second!.input, panels } };
  const { scope, needs } = kpModelOf(project('Склад', [first!, withPanels]), PRICES);
  expect(kpExcluded(DEFAULT_KP, scope)).toContain('Полы камер и их утепление, кроме напольных панелей');
  expect(needs.slice(-2).map(({ text }) => text)).toEqual([
    expect.stringMatching(/^Утеплённый, с обогревом основания \(камера 1\):/),
    expect.stringMatching(/^С обогревом основания \(камера 2\):/),
  ]);
});

it('names what rooms without cold lack beside cold ones', () => {
  const warm = room('Склад', [6, 0], [6, 6, 5], { equipment: { cooler: { purpose: 'none' } } });
  const cold = room('Камера 1', [0, 0], [6, 6, 5]);
  expect(listsOf(project('Склад', [cold, warm])).excluded).toContain('Освещение помещений без холода');
  expect(listsOf(project('Склад', [cold])).excluded).not.toContain('свещение');
});

it('sells gas-tight rooms without what keeps their atmosphere', () => {
  const store = (id: string, more: Partial<ChamberInput> = {}) =>
    project('Склад', [
      room('Камера 1', [0, 0], [6, 6, 5], { products: [productLoad(id)], ...more }),
      room('Камера 2', [20, 0], [6, 6, 5], { products: [productLoad('usda:carrot')] }),
    ]);
  expect(listsOf(store('usda:apple')).excluded).toMatch(/газовой среды/);
  expect(listsOf(store('usda:carrot')).excluded).not.toMatch(/газовой среды/);
  expect(listsOf(store('usda:apple', { existingRoom: true })).excluded).not.toMatch(/газовой среды/);
});

it('names what the object counts on and nobody sells', () => {
  const { door } = room('', [0, 0], [1, 1, 1]).input;
  const roof = { ...defaultRoof({ height: 4 }, 'gable'), lowWall: 'wallB' } as const;
  const lacks = (changes: Pick<ProjectState, 'build' | 'site'>, input: Partial<ChamberInput> = {}) => {
    const products = [productLoad('usda:carrot')];
    const chamber = room('Камера 1', [1, 1], [6, 6, 4], { products, ...input });
    const { missing, inPart } = kpModelOf(project('Склад', [chamber], changes), PRICES).scope;
    return inPart ? [...missing!, 'not "под ключ"'] : missing;
  };
  const build = { ...DEFAULT_BUILD, enabled: true };
  const site = { kind: 'reconstruction', building: DEFAULT_SITE_BUILDING } as const;
  expect(lacks({})).toEqual(['curtains', 'canopy']);
  expect(lacks({}, { roof })).toEqual(['curtains', 'frame', 'not "под ключ"']);
  expect(lacks({ build }, { roof })).toEqual(['curtains', 'design']);
  expect(lacks({ build }, { door: { ...door, protection: 'none' } })).toEqual(['design']);
  const high = { room: room('', [0, 0], [6, 6, 7]).input.room };
  expect(lacks({ build }, high)).toEqual(['curtains', 'girts', 'design']);
  expect(lacks({ site }, { storage: { kind: 'bulk' } })).toEqual(['air', 'curtains']);
  const own = { door: { ...door, kind: 'ПР', byOthers: true } } as const;
  expect(lacks({ site }, own)).toEqual(['doors', 'curtains', 'not "под ключ"']);
});
