import { expect, it } from 'vitest';
import { PRICES, project, proposalObjects, twoFreezers } from '../../../tools/objects/proposalObjects.ts';
import { randomObject } from '../../../tools/objects/randomObjects.ts';
import { choiceBy, randomFrom } from '../../../tools/objects/randomPlans.ts';
import { equipmentKey } from '../estimate/line.ts';
import { estimateOf, kpBlocksOf, kpModelOf } from '../project/derived.ts';
import { applyEdits } from '../project/edits/projectEdits.ts';
import { newProjectCost } from '../project/file/projectFile.ts';
import type { KpState, ProjectState } from '../records.ts';
import { NODE } from '../refrigeration/nodeNumbers.ts';
import { numFixed, sumOf } from '../text/numbers.ts';
import { schemeNodes } from './content/schemeTables.ts';
import { companyKp, DEFAULT_KP, kpStages, kpWarranty, withStages } from './kpDefaults.ts';
import { kpExcluded, kpIncluded, withOwnList } from './kpLists.ts';
import type { SoldScope } from './soldScope.ts';

const COLD: SoldScope = {
  goods: ['panels', 'doors', 'units', 'coolers', 'materials'],
  cold: true,
  floors: 'none',
};
const WITH_FLOORS: SoldScope = { ...COLD, floors: 'all', construction: 'Навес и строительная часть' };
const DRY: SoldScope = { goods: ['panels', 'doors'], cold: false, floors: 'none' };

it('keeps what the engineer wrote and took out, while the other lines follow the object', () => {
  const shown = kpIncluded(DEFAULT_KP, WITH_FLOORS);
  const typed = [...shown.filter((line) => !line.startsWith('Вывод камер')), 'Обучение операторов'];
  const kp = withOwnList(DEFAULT_KP, 'included', typed, WITH_FLOORS);
  expect(kpIncluded(kp, WITH_FLOORS)).toEqual(typed);
  expect(kpIncluded(kp, COLD)).toEqual([...kpIncluded(DEFAULT_KP, COLD).slice(0, 4), 'Обучение операторов']);
  expect(kpIncluded(kp, DRY)).toEqual([...kpIncluded(DEFAULT_KP, DRY), 'Обучение операторов']);

  // Changed again for a dry store, where that line was not to be seen.
  const later = withOwnList(kp, 'included', [...kpIncluded(kp, DRY), 'Вывоз мусора'], DRY);
  expect(kpIncluded(later, WITH_FLOORS)).toEqual([...typed, 'Вывоз мусора']);
});

it('lets the engineer write whatever the program might', () => {
  const own = ['Монтаж панелей и дверей', 'Навес и строительная часть', ''];
  const kp = withOwnList(DEFAULT_KP, 'included', own, COLD);
  expect(kpIncluded(kp, COLD)).toEqual(own);
  expect(kpIncluded(kp, WITH_FLOORS)).toEqual(own);
  expect(kpIncluded(withOwnList(kp, 'included', [''], COLD), WITH_FLOORS)).toEqual(['']);
});

it.each([
  { line: 'Стеллажи, 12 шт', isForOthers: false },
  { line: 'Дренаж 14 м до колодца', isForOthers: false },
  { line: 'Обучение операторов', isForOthers: true },
  { line: 'Сервис 24 месяца', isForOthers: true },
  { line: 'Трасса до 7,5 м на камеру', isForOthers: true },
  { line: 'Трасса не более 15 м', isForOthers: true },
])('offers "$line" in other projects: $isForOthers', ({ line, isForOthers }) => {
  const kp = withOwnList(DEFAULT_KP, 'included', [...kpIncluded(DEFAULT_KP), line]);
  expect(kpIncluded(companyKp(kp)).includes(line)).toBe(isForOthers);
});

it('keeps the limits of what the price includes in other projects', () => {
  const kp = withOwnList(DEFAULT_KP, 'excluded', ['Трассы длиннее 15 м', 'Работы выше 4 м']);
  expect(kpExcluded(companyKp(kp))).toEqual(['Трассы длиннее 15 м', 'Работы выше 4 м']);
});

it('reads the lists of earlier versions', () => {
  const included = [...kpIncluded(DEFAULT_KP, WITH_FLOORS), 'Обучение операторов'];
  const excluded = [
    'Отвод конденсата до канализации',
    'Помещение «Цех Иванова»: считаем построенным',
    'Кран',
  ];
  const kp: KpState = { ...DEFAULT_KP, included, excluded };
  expect(kpIncluded(kp, COLD)).toEqual([...kpIncluded(DEFAULT_KP, COLD), 'Обучение операторов']);
  expect(kpIncluded(kp, DRY)).toEqual([...kpIncluded(DEFAULT_KP, DRY), 'Обучение операторов']);
  expect(kpExcluded(kp, COLD)).toEqual([
    'Отвод конденсата до канализации',
    'Полы камер и их утепление',
    'Кран',
  ]);
  expect(kpExcluded(kp, WITH_FLOORS)).toEqual(['Отвод конденсата до канализации', 'Кран']);
  expect(JSON.stringify(companyKp(kp))).not.toContain('Иванов');
});

it('takes a list of the assistant as written over the object that is open', () => {
  const object = proposalObjects()['сухой склад']!;
  const value = ['Раскрой панелей', 'Вывоз мусора'];
  const { state, changes } = applyEdits(object, [{ op: 'kp', field: 'included', value }]);
  expect(changes[0]!.from).toMatch(/панелей и дверей · .*строительная часть$/);
  const { scope } = kpModelOf(object, PRICES);
  expect(kpIncluded(state.kp!, scope)).toEqual(value);
});

it('has the stages of payment that the object has, with the shares of the engineer', () => {
  const stages = kpStages(DEFAULT_KP, DRY).map((stage, i) => ({ ...stage, pct: [70, 20, 10][i]! }));
  const kp = withStages(DEFAULT_KP, stages, DRY);
  const textsFor = (scope: SoldScope) => kpStages(kp, scope).map(({ pct, text }) => `${pct} ${text}`);
  expect(textsFor(DRY)).toEqual(['70 предоплата', '20 перед отгрузкой панелей', '10 после монтажа']);
  expect(textsFor(COLD)).toEqual([
    '70 предоплата',
    '20 перед отгрузкой оборудования',
    '10 после пусконаладки',
  ]);
});

/** The project without these lines in its price. */
function without(object: ProjectState, hidden: string[], kp: KpState = DEFAULT_KP): ProjectState {
  return { ...object, cost: { ...newProjectCost(), kp: { ...kp, hidden } } };
}

it('promises nothing that the customer has himself', () => {
  const freezers = project('Склад', twoFreezers());
  const { bom } = estimateOf(freezers, PRICES);
  const keysOf = (is: (group: string, node?: number) => boolean) =>
    bom.filter(({ key, group }) => is(group, equipmentKey(key)?.node)).map(({ key }) => key);
  const listsFor = (hidden: string[]) => {
    const { scope, equipment, summary } = kpModelOf(without(freezers, hidden), PRICES);
    const [supply] = kpIncluded(DEFAULT_KP, scope).filter((line) => line.startsWith('Поставка'));
    const passports = equipment.map(({ unit, cooler }) => [unit.length > 0, cooler.length > 0]);
    return { supply, removed: scope.removed, passports, coolers: summary[0]!.coolers !== '' };
  };
  expect(listsFor(keysOf((group) => group === 'panels'))).toEqual({
    supply: 'Поставка дверей и холодильного оборудования',
    removed: 'Сэндвич-панели и их монтаж',
    passports: [[true, true]],
    coolers: true,
  });
  expect(listsFor(keysOf((_, node) => node === NODE.cooler))).toEqual({
    supply: 'Поставка панелей, дверей и холодильных агрегатов',
    removed: 'Воздухоохладители',
    passports: [[true, false]],
    coolers: false,
  });
  expect(listsFor([`eq|${freezers.chambers[1]!.id}|${NODE.unit}`])).toMatchObject({
    supply: 'Поставка панелей, дверей и холодильного оборудования',
    removed: 'Компрессорно-конденсаторный агрегат (Камера 2)',
    passports: [
      [true, true],
      [false, true],
    ],
  });
});

it.each([
  { node: NODE.oilSeparator, name: /маслоотделител/i },
  { node: NODE.accumulator, name: /отделител. жидкости/i },
  { node: NODE.condensingPressureRegulator, name: /зимний пуск|давления конденсации/i },
  { node: NODE.hotGasDefrost, name: /оттайк. горячим газом/i },
  {
    node: NODE.frequencyConverter,
    name: /частотный привод|(?<!под )частотный преобразователь|с частотным регулированием/i,
  },
  { node: NODE.controller, name: /контроллер камеры/i },
  { node: NODE.refrigerant, name: /хладагентом/i },
])('promises no part $node that was taken out of the price', ({ node, name }) => {
  const object = proposalObjects()['шоковая заморозка']!;
  const saidWith = (hidden: string[]) => {
    const sold = without(object, hidden);
    const { decisions, equipment, schemes, scope, skipped } = kpModelOf(sold, PRICES);
    const options = decisions.filter(({ id }) => id === 'options').map(({ title, why }) => [title, why]);
    const parts = schemes.map((group) => schemeNodes(group).map(({ title }) => title));
    const units = equipment.map(({ unit }) => unit);
    const price = kpBlocksOf(sold, PRICES).map(({ rows }) => rows.map(({ title, note }) => [title, note]));
    return JSON.stringify([options, parts, units, skipped, price, kpIncluded(DEFAULT_KP, scope)]);
  };
  expect(saidWith([])).toMatch(name);
  expect(saidWith([`eq|${object.chambers[0]!.id}|${node}`])).not.toMatch(name);
});

it('promises no condenser that stands apart and was taken out of the price', () => {
  const object = proposalObjects()['пять разных и агрегатная']!;
  const saidWith = (nodes: number[]) => {
    const taken = estimateOf(object, PRICES).bom.filter(({ key }) =>
      nodes.includes(equipmentKey(key)?.node ?? 0),
    );
    const sold = without(
      object,
      taken.map(({ key }) => key),
    );
    const units = kpModelOf(sold, PRICES).equipment.map(({ unit }) => unit);
    return JSON.stringify([units, kpBlocksOf(sold, PRICES)]);
  };
  expect(saidWith([])).toMatch(/конденсатор выносной/);
  expect(saidWith([NODE.condenser, NODE.condenserLine])).not.toMatch(/конденсатор выносной|теплоотвод/);
});

it('asks for no floor where its insulation alone was taken out', () => {
  const object = proposalObjects()['пять разных и агрегатная']!;
  const { key } = estimateOf(object, PRICES).bom.find(({ title }) => title === 'Утеплитель пола XPS')!;
  const { scope, needs } = kpModelOf(without(object, [key]), PRICES);
  expect(scope.removed).toBe('Утеплитель пола XPS');
  expect(needs).toEqual(kpModelOf(object, PRICES).needs);
});

it('calls a canopy by its name where the customer has the panels below it', () => {
  const object = proposalObjects()['сухой склад']!;
  const panels = estimateOf(object, PRICES).bom.filter(({ group }) => group === 'panels');
  const sold = without(
    object,
    panels.map(({ key }) => key),
  );
  expect(kpModelOf(sold, PRICES).cover.title).toBe('Навес, каркас здания и строительная часть');
});

it('counts on the first page what is sold of each part', () => {
  const freezers = project('Склад', twoFreezers());
  const coldWith = (hidden: string[]) =>
    kpModelOf(without(freezers, hidden), PRICES).cover.gets.find(({ k }) => k === 'Холод')!.note;
  const { id } = freezers.chambers[0]!;
  expect(coldWith([])).toMatch(/^агрегат и 1 воздухоохладитель,/);
  expect(coldWith([`eq|${id}|${NODE.unit}`])).toMatch(/^1 агрегат и 2 воздухоохладителя,/);
});

it('says whose equipment it tells of where the customer has that of another room', () => {
  const freezers = project('Склад', twoFreezers());
  const { bom } = estimateOf(freezers, PRICES);
  const linesOf = (of: string) => bom.filter(({ key }) => key.startsWith(of)).map(({ key }) => key);
  const some = kpModelOf(without(freezers, linesOf(`eq|${freezers.chambers[0]!.id}|`)), PRICES);
  const told = some.decisions.filter(({ id }) => id === 'coolers' || id === 'compressor');
  expect(told.map(({ scope }) => scope)).toEqual(['Камера 2', 'Камера 2']);
  expect(some.checks.ok[0]).toMatch(/^Камера 2: /);
  // The first page sells the cold of that one room, and its control panel is the only one.
  expect(some.cover.title).toBe('Холодильный склад');
  expect(some.cover.facts[0]!.v).toBe(numFixed(some.cold[1]!.r.q0, 0));
  expect([some.elec, some.schemes].map((groups) => groups.map(({ label }) => label))).toEqual([
    ['Камера 2'],
    ['Камера 2'],
  ]);
  expect(some.scope.removed).toBe('Холодоснабжение (камера 1)');
  expect(some.needs.slice(0, 2)).toMatchObject([
    { text: expect.stringMatching(/^Компрессор около .* К щиту управления/) },
    { title: 'Электропитание (камера 1)', text: 'Обогрев дверных проёмов 0,36 кВт.' },
  ]);
  // Without any refrigeration the first page names no capacity, and nothing is offered for it.
  const { cover, onRequest, elec, needs } = kpModelOf(without(freezers, linesOf('eq|')), PRICES);
  expect(cover.title).toBe('Холодильный склад');
  expect(cover.facts.map(({ unit }) => unit)).toEqual(['м²']);
  expect(cover.gets.map(({ k }) => k)).not.toContain('Холод');
  expect([onRequest, elec]).toEqual([[], []]);
  expect(needs[0]).toEqual({ title: 'Электропитание', text: 'Обогрев дверных проёмов 0,72 кВт.' });
});

it.each([
  { goods: ['panels', 'doors'], before: 'панелей', warranty: 'панели, двери и монтажные работы' },
  { goods: ['doors'], before: 'дверей', warranty: 'двери и монтажные работы' },
  { goods: [], before: 'материалов', warranty: 'монтажные работы' },
] as const)('guarantees $warranty of a dry store that buys $goods', ({ goods, before, warranty }) => {
  const scope: SoldScope = { ...DRY, goods };
  expect(kpWarranty(DEFAULT_KP, scope)).toBe(`24 месяца на ${warranty}`);
  expect(kpStages(DEFAULT_KP, scope)[1]!.text).toBe(`перед отгрузкой ${before}`);
});

it('counts all rooms where some have units of the customer', () => {
  const [first, second] = twoFreezers();
  const third = { ...second!, id: 'third', name: 'Камера 3', x: 60 };
  const freezers = project('Склад', [first!, second!, third]);
  const { decisions, cover } = kpModelOf(without(freezers, [`eq|third|${NODE.unit}`]), PRICES);
  expect(decisions.find(({ id }) => id === 'units')!.why).toContain('не затрагивает остальные камеры');
  expect(cover.gets.find(({ k }) => k === 'Холод')!.note).toMatch(/^2 агрегата и /);
});

const OBJECTS = Number(process.env.OBJECTS ?? 60);

it(`sells cold to the rooms of ${OBJECTS} objects that buy it, and to no other`, () => {
  for (let seed = 1; seed <= OBJECTS; seed++) {
    const random = randomFrom(seed);
    const object = randomObject(seed);
    const { bom } = estimateOf(object, PRICES);
    // Also those of leak detectors, which the machine room has.
    const owners = [...new Set(bom.flatMap(({ key }) => equipmentKey(key)?.owner ?? []))];
    const own = owners.filter(() => random(3) === 0);
    const hidden = bom
      .filter(({ key }) => own.includes(equipmentKey(key)?.owner ?? ''))
      .map(({ key }) => key);
    const { cold, cover, elec, scope } = kpModelOf(without(object, hidden), PRICES);
    const buying = cold.filter(({ c }) => !own.includes(c.id));
    const kw = Number(cover.facts.find(({ unit }) => unit === 'кВт')?.v.replace(',', '.') ?? 0);
    const needed = sumOf(buying.map(({ r }) => r.q0));
    expect(Math.abs(kw - needed), `object ${seed}: ${kw} of ${needed} kW`).toBeLessThan(1);
    expect(
      elec.flatMap(({ rooms }) => rooms),
      `object ${seed}`,
    ).toHaveLength(buying.length);
    const isPart = buying.length > 0 && buying.length < cold.length;
    if (isPart) expect(cover.title, `object ${seed}`).not.toContain('под ключ');
    expect(/холодоснабжение/i.test(scope.removed ?? ''), `object ${seed}: ${scope.removed}`).toBe(isPart);
  }
});

/** The words by which the list promises a group of the estimate. */
const PROMISES = {
  panels: /^Поставка .*панелей/,
  doors: /^Поставка .*дверей/,
  equipment: /^Поставка .*(холодильн(ого оборуд|ых агрег|ой автом)|воздухоохл)/,
  materials: /хладагентом|материалов/,
  construction: /строительная часть|Подвеска потолков/i,
} as const;

/** Of the materials only the refrigerant is promised by its name. */
const isPromisedBy = ({ group, title }: { group: string; title: string }) =>
  group !== 'materials' || title.startsWith('Хладагент');

it(`promises what ${OBJECTS} objects sell and nothing else, also in lists from other objects`, () => {
  let kp: KpState = DEFAULT_KP;
  for (let seed = 1; seed <= OBJECTS; seed++) {
    const random = randomFrom(seed);
    const object = randomObject(seed);
    for (const room of object.chambers) room.name = `Помещение №${seed}.${room.id}`;
    const { bom } = estimateOf(object, PRICES);
    const gone = choiceBy(random)(['', 'panels', 'doors', 'equipment', 'materials']);
    const hidden = bom.filter(({ group }) => group === gone || random(12) === 0).map(({ key }) => key);
    const sold = without(object, hidden, companyKp(kp));
    const { scope } = kpModelOf(sold, PRICES);
    const { res } = estimateOf(sold, PRICES);
    const included = kpIncluded(sold.cost!.kp, scope);
    const excluded = kpExcluded(sold.cost!.kp, scope);
    for (const [group, promise] of Object.entries(PROMISES)) {
      const isSold =
        res.lines.some((line) => line.group === group && line.source !== 'included' && isPromisedBy(line)) ||
        res.works.some(({ part }) => part === group && group === 'construction');
      const isPromised = included.some((line) => promise.test(line));
      expect(isPromised, `object ${seed}, ${group}: ${included.join('; ')}`).toBe(isSold);
    }
    if (scope.removed) expect(excluded, `object ${seed}`).toContain(scope.removed);
    expect(
      excluded.some((line) => line.startsWith('Полы')),
      `object ${seed}`,
    ).toBe(scope.floors !== 'all');
    const names = [...included, ...excluded].join().matchAll(/№(\d+)\./g);
    expect([...names].filter(([, of]) => Number(of) !== seed)).toEqual([]);
    // The next object gets the lists as the engineer has changed them here.
    const changed = (lines: readonly string[]) => [
      ...lines.filter((line) => !line.startsWith('Обучение')),
      `Обучение ${seed}`,
    ];
    kp = withOwnList(sold.cost!.kp, 'included', changed(included), scope);
    kp = withOwnList(kp, 'excluded', changed(excluded), scope);
  }
});
