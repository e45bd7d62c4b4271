import { describe, expect, it } from 'vitest';
import { SAMPLE_BUILD, sampleObject, sampleObjectRooms } from '../../../tools/objects/sampleObject.ts';
import { named, room } from '../../../tools/objects/testRooms.ts';
import { DEFAULT_BUILD } from '../construction/buildSettings.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { roomSystems } from '../placement/roomSystems.ts';
import { copyRecord } from '../plainRecords.ts';
import { syncLinks } from '../plan/links.ts';
import type {
  BuildSettings,
  Chamber,
  CoolerSettings,
  KpState,
  ProjectCost,
  WorkingChamber,
} from '../records.ts';
import { surfaceOf } from '../room/surfaces.ts';
import { DEFAULT_COST_SETTINGS } from './cost.ts';
import type { PriceBook, PriceMemory } from './priceBook.ts';
import { warehouseEstimate } from './warehouseEstimate.ts';

const BOOK: PriceBook = { suppliers: [], items: [] };
const SOURCES = { memory: {} as PriceMemory, now: new Date('2026-12-31') };

function costWith(kp: Partial<KpState>, changes: Partial<ProjectCost> = {}): ProjectCost {
  return { settings: DEFAULT_COST_SETTINGS, choices: {}, kp: kp as KpState, ...changes };
}

function estimateOf(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
  cost?: ProjectCost,
) {
  return warehouseEstimate(chambers, cost, BOOK, build, SOURCES);
}

function working(rooms: Chamber[]): readonly WorkingChamber[] {
  return workingChambers(syncLinks(rooms), undefined);
}

describe('a whole object', () => {
  const chambers = sampleObject();
  const { bom, res, remarks } = estimateOf(chambers, SAMPLE_BUILD);

  it('has a price and its reason on every line', () => {
    expect(res.missing.map(({ title }) => title)).toEqual([]);
    expect(remarks).toEqual([]);
    expect(new Set(res.lines.map(({ key }) => key)).size).toBe(res.lines.length);
    for (const { key, source, priceNote, unitCost } of res.lines) {
      expect(Number.isFinite(unitCost), key).toBe(true);
      if (source === 'archive') expect(priceNote, key).not.toMatch(/NaN|undefined|^$/);
    }
  });

  it('adds up to the net sum by groups and works', () => {
    const groups = Object.values(res.saleByGroup).reduce((sum, sale) => sum + sale, 0);
    const works = res.works.reduce((sum, { sale }) => sum + sale, 0);
    expect(groups + works).toBeCloseTo(res.saleNet, 4);
    expect(res.lines.reduce((sum, { sale }) => sum + sale, 0)).toBeCloseTo(groups, 4);
  });

  it('holds what only some rooms need', () => {
    const titles = bom.map(({ title, chamber }) => `${title} · ${chamber}`);
    const ofOthers = /^(Ворота|Рама проёма ворот|Датчик утечки хладагента в агрегатной|Оповещатель)/;
    expect(titles.filter((title) => ofOthers.test(title)).map((title) => title.split(' · ')[1])).toEqual([
      'Коридор',
      'Коридор',
      'Агрегатная',
      'Агрегатная',
    ]);
    // The corridor is not cooled, the machine room is there already.
    const cooled = bom.filter(({ key }) => key.endsWith('|11')).map(({ chamber }) => chamber);
    expect(cooled).toEqual(['Камера 1', 'Камера 2', 'Камера 3']);
    expect(bom.some(({ key }) => key === 'build|steel')).toBe(true);
    // The apple store is sealed: 30 % on its panels alone.
    expect(res.works.find(({ title }) => title.startsWith('Газоплотный'))!.note).toContain('(Камера 3)');
  });

  it('buys the condenser and the pipes of the cycle that the screens show', () => {
    const { id } = named(chambers, 'Камера 1');
    const { exact, design } = roomSystems(chambers).get(id)!;
    const condenser = bom.find(({ key }) => key === `eq|${id}|4`)!.condenser!;
    expect(condenser.qkKw).toBe(design.qk);
    // What the chosen compressor gives, with the power that the cycle needs for it.
    const capKw = design.unit.capTotalW! / 1000;
    expect(condenser.qkKw).toBeCloseTo(capKw * (1 + 1 / exact!.cycle.cop), 9);
    const route = bom.find(({ key }) => key === `eq|${id}|18`)!.spec;
    expect(route).toContain(`всасывающая ${exact!.pipes[0]!.size}`);
  });

  it('prices the tubes that it orders', () => {
    const routes = bom.filter(({ key }) => key.endsWith('|18'));
    expect(routes).toHaveLength(3);
    for (const { spec, priceNote } of routes) {
      const [, suction, liquid] = /всасывающая \S.*? \(([\d,]+)\).*жидкостная \S.*? \(([\d,]+)\)/.exec(spec)!;
      expect(priceNote).toContain(`медь ${suction} и ${liquid} мм`);
    }
  });

  it('without the construction part says what is missing under a panel roof', () => {
    const plain = estimateOf(chambers, undefined);
    expect(plain.bom.filter(({ group }) => group === 'construction')).toEqual([]);
    expect(plain.remarks).toMatchObject([
      { code: 'framesNotSold', text: expect.stringMatching(/^Камера 3 /) },
    ]);
  });
});

it('names what the program has no price for', () => {
  const options = { acousticHood: true, remoteMonitoring: true, heatRecovery: true };
  const rooms = working([room('Камера 1', [0, 0], [9, 6, 4], { equipment: { options } })]);
  expect(estimateOf(rooms, undefined).res.missing.map(({ title }) => title)).toEqual([
    'Модуль удалённого мониторинга',
    'Теплообменник рекуперации тепла',
    'Шумозащитный кожух агрегата',
  ]);
});

describe('what the user decides', () => {
  const chambers = sampleObject();

  it('a hidden line leaves its works too, and stays to be brought back', () => {
    const all = estimateOf(chambers, SAMPLE_BUILD);
    const panels = all.bom.filter(({ group }) => group === 'panels').map(({ key }) => key);
    const { bom, res } = estimateOf(chambers, SAMPLE_BUILD, costWith({ hidden: panels }));
    expect(bom).toBe(all.bom);
    expect(res.saleByGroup.panels).toBe(0);
    expect(res.works.map(({ title }) => title).filter((title) => title.includes('панел'))).toEqual([]);
  });

  it('a choice is remembered for the same position, the own one comes first', () => {
    const memory = { 'eq|Фильтр-осушитель': { included: true } };
    const filters = (cost?: ProjectCost) =>
      warehouseEstimate(chambers, cost, BOOK, undefined, { ...SOURCES, memory })
        .res.lines.filter(({ title }) => title === 'Фильтр-осушитель')
        .map(({ unitCost }) => unitCost);
    expect(filters()).toEqual([0, 0, 0]);
    const key = `eq|${named(chambers, 'Камера 2').id}|7`;
    expect(filters(costWith({}, { choices: { [key]: { manualPrice: 5 } } }))).toEqual([0, 5, 0]);
  });

  it('extra lines of the proposal are added with the VAT of the project', () => {
    const extra = [{ id: 'x', title: 'Стеллажи', qty: 2, unit: 'шт', price: 1000 }];
    const { res } = estimateOf(chambers, undefined, costWith({ extra }));
    const plain = estimateOf(chambers, undefined).res;
    expect(res.saleGross - plain.saleGross).toBeCloseTo(2440, 4);
  });
});

it('air coolers are ordered with the fans that the model has, and a price remembered for them is still found', () => {
  const cooler: CoolerSettings = { purpose: 'produce', catalogModel: 'SBE-63-235' }; // made with AC fans only
  const rooms = working([room('Овощи', [0, 0], [12, 9, 5], { equipment: { cooler } })]);
  const orderWith = (memory: PriceMemory) =>
    warehouseEstimate(rooms, undefined, BOOK, undefined, { ...SOURCES, memory }).res.lines.find(
      ({ title }) => title === 'Воздухоохладитель',
    )!;
  const { spec } = orderWith({});
  expect(spec).toMatch(/^Sarbuz SBE-63-235 или аналог; .*; оттайка: естественная \(вентиляторами\)$/);
  const known = `eq|Воздухоохладитель|${spec}; вентиляторы EC с регулированием`;
  expect(orderWith({ [known]: { included: true } }).unitCost).toBe(0);
});

describe('a state of the project', () => {
  it('has one estimate, whatever else changes', () => {
    const chambers = sampleObject();
    const cost = costWith({ number: '1' });
    const view = estimateOf(chambers, SAMPLE_BUILD, cost);
    expect(estimateOf(chambers, SAMPLE_BUILD, { ...cost, kp: { ...cost.kp, number: '2' } })).toBe(view);
    expect(warehouseEstimate(chambers, cost, BOOK, SAMPLE_BUILD, { ...SOURCES })).toBe(view);
  });

  it('has the same estimate after others were asked for', () => {
    const colder = sampleObjectRooms();
    colder[0]!.input.room.tRoom = -25;
    const before = copyRecord(estimateOf(working(sampleObjectRooms()), undefined).res);
    expect(estimateOf(working(colder), undefined).res.saleNet).toBeGreaterThan(before.saleNet);
    expect(estimateOf(working(sampleObjectRooms()), undefined).res).toEqual(before);
  });
});

describe('ceilings', () => {
  it('wide ones in an old hall have hangers without the construction part', () => {
    const hall = working([room('Цех', [0, 0], [15, 13, 4], { existingBuilding: true })]);
    const { bom, res } = estimateOf(hall, undefined);
    expect(bom.filter(({ group }) => group === 'construction').map(({ key }) => key)).toEqual([
      'build|hallHangers',
    ]);
    expect(res.works.map(({ key }) => key)).toContain('build|hallHangersInst');
  });

  it('of a sealed room counts as built: its part of a common ceiling, as thick as that is', () => {
    const sealedDoor = { ...room('', [0, 0], [1, 1, 1]).input.door, gasTight: true };
    const sealing = (ceiling: BuildSettings['ceiling'], nextDoorMm = 100) => {
      const rooms = [
        room('К1', [0, 0], [12, 6, 4], { products: [], door: sealedDoor }),
        room('К2', [0, 6], [12, 6, 4], { products: [] }),
      ];
      surfaceOf(rooms[1]!.input, 'ceiling')!.layers.at(-1)!.thicknessMm = nextDoorMm;
      const build = { ...DEFAULT_BUILD, enabled: true, ...(ceiling && { ceiling }) };
      return estimateOf(working(rooms), build).res.works.find(({ note }) => note.includes('(К1)'))!.sale;
    };
    // With its walls and half of the one between the rooms; alone, 11 panels of 1.15 × 6.18 m. 30 % of 800 ₽/m².
    const part = 12.2 * 6.15;
    expect(sealing(undefined) - sealing('contour')).toBeCloseTo(240 * (11 * 1.15 * 6.18 - part), 6);
    expect(sealing('contour', 150) - sealing('contour')).toBeCloseTo(0.3 * (1000 - 800) * part, 6);
  });
});

it('odd settings of coolers leave the estimate standing', () => {
  const odd: CoolerSettings[] = [
    { purpose: 'shelf' as never, type: 'x' as never, defrost: 'y' as never },
    { catalogModel: 'нет такой', catalogBrand: 'нет' },
    { finMm: 0, kOverride: 0, freeShare: 0, circMin: Number.NaN },
  ];
  for (const cooler of odd) {
    const rooms = working([room('К1', [0, 0], [6, 6, 3], { equipment: { cooler, dtEvap: 0 } })]);
    const { res } = estimateOf(rooms, undefined);
    expect(res.lines.some(({ key }) => key === 'panel|Стеновая|PIR|100')).toBe(true);
  }
});
