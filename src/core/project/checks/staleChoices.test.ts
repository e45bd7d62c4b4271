// Choices stay when the object changes, since only people change them: what no longer fits has to be named.
import { expect, it } from 'vitest';
import { ordinaryObject } from '../../../../tools/objects/ordinaryObjects.ts';
import { proposalObjects } from '../../../../tools/objects/proposalObjects.ts';
import { choiceBy, randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { type EstimateLine, equipmentKey, equipmentLineKey, PANEL_ACCESSORIES } from '../../estimate/line.ts';
import type { Prices } from '../../estimate/warehouseEstimate.ts';
import { rankModels } from '../../placement/modelRanking.ts';
import { syncLinks } from '../../plan/links.ts';
import type { ChamberInput, EquipmentInput, ProjectState } from '../../records.ts';
import { NODE } from '../../refrigeration/nodeNumbers.ts';
import { capacityAt } from '../../refrigeration/unit/capacity.ts';
import { selectCompressors } from '../../refrigeration/unit/selection.ts';
import { isFault } from '../../remark.ts';
import { estimateOf, systemsOf } from '../derived.ts';
import { choosePrice, hideLine, typePrice } from '../edits/costEdits.ts';
import { editChamberInput } from '../edits/editInputs.ts';
import { keepPrices } from '../edits/keepPrices.ts';
import { manualOverrides } from '../edits/overrides.ts';
import { setInsulationMm } from '../edits/surfaceSetters.ts';
import { withoutRoom } from '../edits/withoutRoom.ts';
import { newProject, parseProject, toProjectFile } from '../file/projectFile.ts';
import { collectChecks } from './checks.ts';

const SUPPLIER = { name: 'А', discountPct: 0, pricesWithVat: false, loadedAt: '', items: 1 };
const ARTICLE = {
  supplier: 'А',
  sku: '1',
  name: 'Изделие',
  unit: 'шт',
  price: 1000,
  currency: 'RUB',
} as const;
const PRICES = {
  book: { suppliers: [SUPPLIER], items: [ARTICLE] },
  memory: {},
  now: new Date('2026-12-31'),
};

const projectOf = (seed: number): ProjectState => {
  const rooms = ordinaryObject(seed).rooms.map((room) => ({ ...room, name: `«${room.id}»` }));
  return { ...newProject(), chambers: syncLinks(rooms), activeId: rooms[0]!.id };
};
const linesOf = (project: ProjectState) => estimateOf(project, PRICES).bom;
/** "priceNotUsed …": what is said of chosen prices. */
const ofPrices = (project: ProjectState) =>
  estimateOf(project, PRICES)
    .stale.remarks.map(({ code, text }) => `${code} ${text}`)
    .join(' ');

/** What is chosen for a room where the program left it open. */
function chooseCompressors(project: ProjectState): ProjectState {
  return [...systemsOf(project)].reduce((next, [id, { design, equipment }]) => {
    const { t0, tk, qComp } = design;
    const { refrigerant } = equipment;
    const duty = { type: 'piston', brand: 'Bitzer', refrigerant, t0, tc: tk } as const;
    const [fit] = selectCompressors({ ...duty, qEachW: qComp * 1000 });
    if (!fit) return next;
    return editChamberInput(next, id, (input) => {
      const { brand, model, type } = fit.c;
      input.equipment = {
        ...input.equipment,
        compressor: { brand, model, type, count: 1 },
        options: { leakDetector: false },
      };
    });
  }, project);
}

const CHANGES: readonly ((input: ChamberInput) => void)[] = [
  ({ room }) => Object.assign(room, { length: 2 * room.length }),
  ({ room }) => Object.assign(room, { length: room.length / 2 }),
  ({ room }) => Object.assign(room, { tRoom: room.tRoom < 0 ? 4 : -25 }),
  (input) => Object.assign(input, { equipment: { ...input.equipment, refrigerant: 'R449A' } }),
  (input) => Object.assign(input, { equipment: { ...input.equipment, refrigerant: 'R290' } }),
  ({ door }) => Object.assign(door, { width: door.width + 0.2 }),
];

/** Whether an engineer would price the line anew. */
function isOther(then: EstimateLine, now: EstimateLine): boolean {
  const moved = (of: (line: EstimateLine) => number) => Math.abs(of(now) / of(then) - 1) > 0.1;
  const isSized = now.title === 'Воздухоохладитель' || now.title.endsWith('ТРВ');
  return (
    then.title !== now.title ||
    kindOf(then) !== kindOf(now) ||
    moved((line) => line.defaultCost ?? 0) ||
    (isSized && moved(capacityOf))
  );
}

/** For which refrigerant a part is, and whether a light fixture has to bear frost. */
function kindOf({ spec }: EstimateLine): string {
  return `${/R\d{3}[A-Z]?/.exec(spec)} ${/−40 °C/.test(spec)}`;
}

/** What each cooler or valve is for, kW. */
function capacityOf({ spec }: EstimateLine): number {
  return Number(/Q0? (?:≥ )?([\d,]+) кВт/.exec(spec)![1]!.replace(',', '.'));
}

it('fits after any change of a room, or is named by the checks', () => {
  const seen = { same: 0, other: 0, gone: 0, compressor: 0, detector: 0 };
  for (let seed = 1; seed <= 6; seed++) {
    const random = randomFrom(seed);
    const entered = chooseCompressors(projectOf(seed));
    const typed = linesOf(entered).filter(
      ({ key, inUnit }) => !inUnit && (key.startsWith('door') || random(3) === 0),
    );
    const chosen = typed.reduce(
      (project, line) =>
        random(2) ? typePrice(project, line, 500) : choosePrice(project, line, { supplier: 'А', sku: '1' }),
      entered,
    );
    expect(ofPrices(chosen), `seed ${seed}`).toBe('');
    const stored = parseProject(JSON.stringify(toProjectFile(chosen)));
    for (const [i, change] of CHANGES.entries()) {
      const rooms = random(2) ? stored.chambers : [choiceBy(random)(stored.chambers)];
      const changed = rooms.reduce((project, { id }) => editChamberInput(project, id, change), stored);
      const about = `seed ${seed}, change ${i}`;
      countPrices(typed, changed, seen, about);
      countUnits(changed, seen, about);
    }
  }
  expect(Math.min(...Object.values(seen)), JSON.stringify(seen)).toBeGreaterThan(1);
});

it.each<{ node: number; models: [EquipmentInput, EquipmentInput] }>([
  {
    node: NODE.unit,
    models: [
      { compressor: { brand: 'Bitzer', model: '4TES-9Y' } },
      { compressor: { brand: 'Dorin', model: 'H901CS' } },
    ],
  },
  {
    node: NODE.cooler,
    models: [
      { cooler: { catalogBrand: 'LU-VE', catalogModel: 'F50HC 1800-7' } },
      { cooler: { catalogBrand: 'Karyer', catalogModel: 'EA-150AE7-C03' } },
    ],
  },
])('fits the model that it was chosen for, and no other of the same size: line $node', ({ node, models }) => {
  const entered = projectOf(1);
  const { id } = entered.chambers[0]!;
  const withModel = (project: ProjectState, chosen: EquipmentInput) =>
    editChamberInput(project, id, (input) => {
      input.equipment = { ...input.equipment, ...chosen };
    });
  const [one, other] = models;
  const before = withModel(entered, one);
  const line = linesOf(before).find(({ key }) => key === equipmentLineKey(id, node))!;
  const priced = parseProject(JSON.stringify(toProjectFile(typePrice(before, line, 500_000))));
  expect(ofPrices(withModel(priced, other))).toContain('priceOfOtherPart');
  expect(ofPrices(withModel(withModel(priced, other), one))).toBe('');
  const larger = editChamberInput(priced, id, ({ room }) =>
    Object.assign(room, { length: 1.2 * room.length }),
  );
  expect(ofPrices(larger)).toBe('');
});

type Seen = Record<'same' | 'other' | 'gone' | 'compressor' | 'detector', number>;

/** `typed`: the lines that had a price of their own before the change. */
function countPrices(typed: readonly EstimateLine[], changed: ProjectState, seen: Seen, about: string): void {
  const texts = ofPrices(changed);
  const { cost: _, ...enteredAtOnce } = changed;
  const needed = new Map(linesOf(enteredAtOnce).map((line) => [line.key, line]));
  const keys = new Set(typed.map(({ key }) => key));
  const hasNewDoor = [...needed.keys()].some((key) => /^(door|gate)\|/.test(key) && !keys.has(key));
  for (const line of typed) {
    const now = needed.get(line.key);
    const name = now && `${now.title.split(' (')[0]} · ${now.chamber}`;
    const which = `${about}, ${line.key}`;
    if (!now && line.key.startsWith('door') && hasNewDoor) {
      seen.gone += 1;
      expect(texts, which).toContain('priceNotUsed');
    } else if (now && now.title === line.title && now.spec === line.spec) {
      seen.same += 1;
      expect(texts, which).not.toContain(name);
    } else if (now && line.key.startsWith('eq|') && isOther(line, now)) {
      seen.other += 1;
      expect(texts, which).toContain(name);
    }
  }
}

function countUnits(changed: ProjectState, seen: Seen, about: string): void {
  const checks = collectChecks(changed, 0);
  for (const [id, { design, equipment }] of systemsOf(changed)) {
    const said = checks
      .filter(({ chamberId }) => chamberId === id)
      .map(({ code, text }) => `${code} ${text}`)
      .join(' ');
    const { model } = design.unit;
    const given = model && capacityAt(model, design.t0, design.tk, equipment.refrigerant);
    const share = given ? given.w / 1000 / design.qComp : 0;
    if (model && (share < 0.99 || share > 2.01)) {
      seen.compressor += 1;
      expect(said, `${about}, ${id}: ${share}`).toMatch(model.brand);
    }
    if (!design.leak.required || equipment.options.leakDetector !== false) continue;
    seen.detector += 1;
    expect(said, `${about}, ${id}`).toContain('leakDetector');
  }
}

it('still fits a unit when somebody else supplies what stands beside it', () => {
  const project = proposalObjects()['пять разных и агрегатная']!;
  const equipment = linesOf(project).filter(({ key }) => equipmentKey(key));
  const isUnit = ({ key }: EstimateLine) => equipmentKey(key)!.node === NODE.unit;
  const typed = equipment.filter(isUnit).reduce((next, line) => typePrice(next, line, 500), project);
  const alone = equipment.reduce((next, line) => (isUnit(line) ? next : hideLine(next, line.key)), typed);
  const titles = equipment.map(({ title }) => title);
  const { lines } = estimateOf(alone, PRICES).res;
  expect(lines.some(({ key, title }) => equipmentKey(key) && !titles.includes(title))).toBe(true);
  expect(ofPrices(alone)).toBe('');
});

it('names air coolers that are left over from a far larger load', () => {
  let tooLarge = 0;
  for (let seed = 1; seed <= 12; seed++) {
    const project = projectOf(seed);
    for (const { input } of project.chambers) input.equipment = { cooler: { catalogBrand: 'LU-VE' } };
    for (const [id, { coolers }] of systemsOf(project)) {
      const { input } = project.chambers.find((room) => room.id === id)!;
      const [fit] = rankModels(input, coolers).groups?.fit ?? [];
      if (!fit) continue;
      const warmed = editChamberInput(project, id, (room) => {
        const cooler = { catalogBrand: fit.m.brand, catalogModel: fit.m.model };
        room.equipment = { ...room.equipment, cooler };
        room.room.tRoom = room.room.tRoom < 0 ? 8 : -20;
      });
      const after = systemsOf(warmed).get(id)!.coolers;
      const { model, qEach, remarks } = after;
      const share = model!.capW / 1000 / qEach;
      const room = warmed.chambers.find((one) => one.id === id)!;
      const hasOther = rankModels(room.input, after).groups!.fit.length > 0;
      if (share > 0.99 && (share <= 2 || !hasOther)) continue;
      if (share > 2) tooLarge += 1;
      const faults = remarks.filter(isFault).map(({ text }) => text);
      expect(faults.join(' '), `seed ${seed}, ${id}: ${share}`).toContain(fit.m.model);
    }
  }
  expect(tooLarge).toBeGreaterThan(5);
});

it('says nothing where nobody has chosen anything', () => {
  for (let seed = 101; seed <= 110; seed++) {
    const project = projectOf(seed);
    const { stale } = estimateOf(project, PRICES);
    const ofUnits = [...systemsOf(project).values()].flatMap(({ design }) => design.unit.remarks);
    expect(stale, `seed ${seed}`).toEqual({ changed: {}, gone: {}, amounts: {}, remarks: [] });
    expect(ofUnits.filter(({ code }) => code === 'unitTooLarge' || code === 'leakDetector')).toEqual([]);
    expect(manualOverrides(project, stale.gone)).toEqual([]);
  }
});

it('names what was taken out and is sold again, until somebody has seen to it', () => {
  const project = projectOf(3);
  const taken = linesOf(project).filter(({ group }) => group === 'doors' || group === 'panels');
  const without = taken.reduce((next, { key }) => hideLine(next, key), project);
  const wider = without.chambers.reduce(
    (next, { id }) =>
      editChamberInput(next, id, ({ door }) => Object.assign(door, { width: 1.3, height: 2.1 })),
    without,
  );
  expect([ofPrices(without), ofPrices(wider)]).toEqual([
    '',
    expect.stringMatching(/^replacedByOthers .*Дверь .* м\. .* Дверь .* 1,3×2,1 м\./),
  ]);
  const { gone } = estimateOf(wider, PRICES).stale;
  const list = manualOverrides(wider, gone);
  expect(list.map(({ key }) => key)).toEqual(['kp|hidden', 'cost|gone']);
  const forgotten = list[1]!.reset(wider);
  expect(ofPrices(forgotten)).toBe('');
  expect(forgotten.cost!.kp.hidden).toHaveLength(taken.length - Object.keys(gone).length);
  const again = linesOf(wider).filter(({ group }) => group === 'doors');
  expect(ofPrices(again.reduce((next, { key }) => hideLine(next, key), wider))).toBe('');
});

it('tells parts that others have replaced from those that went with their room', () => {
  let soldAgain = 0;
  for (let seed = 1; seed <= 6; seed++) {
    const project = projectOf(seed);
    const parts = linesOf(project).filter(({ group }) => group === 'doors' || group === 'panels');
    const hidden = keepPrices(
      parts.reduce((next, { key }) => hideLine(next, key), project),
      PRICES,
    );
    const typed = keepPrices(typePrice(project, parts.at(-1)!, 500), PRICES);
    for (const { id } of project.chambers.slice(1)) {
      expect(ofPrices(withoutRoom(typed, id)) + ofPrices(withoutRoom(hidden, id)), `seed ${seed}`).toBe('');
      const thicker = editChamberInput(hidden, id, (input) => {
        for (const i of input.surfaces.keys()) setInsulationMm(input, i, 200);
      });
      // What another room needs more of says nothing of what has been replaced.
      const grown = editChamberInput(keepPrices(thicker, PRICES), project.chambers[0]!.id, CHANGES[0]!);
      const texts = ofPrices(keepPrices(thicker, PRICES));
      const textsOfGrown = ofPrices(keepPrices(grown, PRICES));
      for (const { key, group, title } of estimateOf(thicker, PRICES).res.lines) {
        if (group !== 'panels' || key === PANEL_ACCESSORIES) continue;
        soldAgain += 1;
        expect(texts, `seed ${seed}, ${id}`).toContain(title);
        expect(textsOfGrown, `seed ${seed}, ${id}, grown`).toContain(title);
      }
    }
  }
  expect(soldAgain).toBeGreaterThan(20);
});

it('names one wall of a large object whose panels are the customer’s', () => {
  const project = projectOf(322);
  const panels = linesOf(project).filter(({ group }) => group === 'panels');
  const hidden = keepPrices(
    panels.reduce((next, { key }) => hideLine(next, key), project),
    PRICES,
  );
  let soldAgain = 0;
  for (const { id } of project.chambers) {
    const thicker = editChamberInput(hidden, id, (input) => setInsulationMm(input, 0, 200));
    const { res } = estimateOf(thicker, PRICES);
    const sold = res.lines.filter(({ key, group }) => group === 'panels' && key !== PANEL_ACCESSORIES);
    soldAgain += sold.length;
    for (const { title } of sold) expect(ofPrices(thicker), id).toContain(title);
  }
  expect(soldAgain).toBeGreaterThan(3);
});

it('is named by the checks once its article has left the price list', () => {
  const project = projectOf(1);
  const line = linesOf(project).find(({ inUnit }) => !inUnit)!;
  const chosen = choosePrice(project, line, { supplier: 'А', sku: '1' });
  expect(ofPrices(chosen)).toBe('');
  const renewed = {
    ...PRICES,
    book: { suppliers: [SUPPLIER], items: [{ ...ARTICLE, sku: '2', name: 'Иное' }] },
  };
  const { remarks } = estimateOf(chosen, renewed).stale;
  expect(remarks).toMatchObject([
    { code: 'articleGone', text: expect.stringContaining(`${line.title} — 1 (А)`) },
  ]);
  expect(collectChecks(chosen, 0, remarks).map(({ code }) => code)).toContain('articleGone');
});

it('is named where its article is sold by another unit, also in a project that takes it over', () => {
  const project = projectOf(1);
  const refrigerant = linesOf(project).find(({ unit }) => unit === 'кг')!;
  const article = { supplier: 'А', sku: '1' };
  const chosen = choosePrice(project, refrigerant, article);
  const soldBy = (unit: string, one: ProjectState, memory: Prices['memory'] = {}) => {
    const book = { suppliers: [SUPPLIER], items: [{ ...ARTICLE, unit }] };
    return estimateOf(one, { ...PRICES, book, memory }).stale.remarks.map(({ code }) => code);
  };
  expect(['кг', 'г', 'шт'].flatMap((unit) => soldBy(unit, chosen))).toEqual([]);
  expect(soldBy('баллон', chosen)).toEqual(['priceOfOtherUnit']);
  expect(soldBy('баллон', project, { [refrigerant.matchKey]: article })).toEqual(['priceOfOtherUnit']);
});
