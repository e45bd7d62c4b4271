import { describe, expect, it } from 'vitest';
import type { BuildItem } from '../construction/buildItems.ts';
import type { DoorToSupply } from '../plan/doorsToSupply.ts';
import { machineRoomDetectors, type SystemCharge } from '../refrigeration/leakDetection.ts';
import type { SystemNode } from '../refrigeration/systemNodes.ts';
import { machineRoomLeakLines, type RoomCooling } from './coolingLines.ts';
import { type ChamberEstimateInput, constructionLines, estimateLines } from './estimateLines.ts';

function door(changes: Partial<DoorToSupply> = {}): DoorToSupply {
  const opening = { protection: 'none', passesPerDay: 0, secondsPerPass: 0, openMinutesPerDay: 0 } as const;
  return { ...opening, width: 1.2, height: 2.1, tDesign: -18, ...changes };
}

function room(name: string, changes: Partial<ChamberEstimateInput> = {}): ChamberEstimateInput {
  return { id: name.toLowerCase(), name, tRoom: -18, doors: [], ...changes };
}

describe('panels', () => {
  it('one line for a kind, filler and thickness', () => {
    const wall = { kind: 'Стеновая', filler: 'PIR', thicknessMm: 100, areaM2: 10.004 } as const;
    const lines = estimateLines([wall, { ...wall, kind: 'Потолочная' }, { ...wall, areaM2: 5.004 }], []);
    expect(lines.map(({ key, title, qty }) => [key, title, qty])).toEqual([
      ['panel|Стеновая|PIR|100', 'Панель стеновая PIR 100 мм', 15],
      ['panel|Потолочная|PIR|100', 'Панель потолочная PIR 100 мм', 10],
    ]);
  });
});

describe('doors', () => {
  it('equal ones are counted together and name each room once', () => {
    const rooms = [room('К1', { doors: [door(), door()] }), room('К2', { doors: [door({ tDesign: -5 })] })];
    expect(estimateLines([], rooms)).toEqual([
      {
        key: 'door|НТ|РДО|100|1.2x2.1',
        matchKey: 'door|НТ|РДО|100|1.2x2.1',
        group: 'doors',
        title:
          'Дверь холодильная РДО распашная одностворчатая, НТ низкотемпературная (с обогревом проёма), полотно 100 мм',
        // 40 W/m around the frame, 5.4 m, and at the threshold, 1.2 m.
        spec: 'проём 1,2×2,1 м; ПЭН рамы и порога 264 Вт',
        qty: 3,
        unit: 'шт',
        chamber: 'К1, К2',
        thicknessMm: 100,
        door: { kind: 'РДО', lt: true, areaM2: 2.52 },
      },
    ]);
  });

  it('a gate comes with its frame, and both count up together', () => {
    const gate = door({ kind: 'СВ', width: 3, height: 3.5, tDesign: 5 });
    const manual = { ...gate, gateManual: true, tDesign: -18 } as const;
    const lines = estimateLines([], [room('К1', { doors: [gate, gate, manual] })]);
    expect(lines.map(({ key, qty }) => [key, qty])).toEqual([
      ['gate|thermalpro|СТ|DoorHan Shaft-50|3x3.5', 2],
      ['gateframe|3x3.5', 3],
      ['gate|thermalpro|НТ|ручн|3x3.5', 1],
    ]);
    expect(lines[0]!.title).toBe(
      'Ворота секционные DoorHan ISD thermalpro, панель 80 мм, электропривод DoorHan Shaft-50',
    );
    expect(lines[0]!.spec).toBe(
      'проём 3×3,5 м; U = 0,59 Вт/(м²·К), воздухопроницаемость класс 3; привод 0,5 кВт, 230 В — питание от щита здания',
    );
    expect(lines[2]!.title).toMatch(/, с обогревом контура, ручной подъём$/);
    expect(lines[2]!.spec).toMatch(/класс 3; обогрев 520 Вт$/);
  });

  it('a gas-tight door is another position', () => {
    const [line] = estimateLines([], [room('К1', { doors: [door({ gasTight: true, tDesign: 1 })] })]);
    expect(line).toMatchObject({
      key: 'door|СТ|ОД|ГС|80|1.2x2.1',
      title: 'Дверь холодильная ОД откатная герметичная для камер РГС, СТ, полотно 80 мм',
      spec: 'проём 1,2×2,1 м; газоплотное уплотнение по контуру, прижимы',
      priceStatus: 'оценка',
    });
  });
});

describe('the refrigeration of a room', () => {
  const node = (n: number, title: string, changes: Partial<SystemNode> = {}): SystemNode => ({
    n,
    title,
    qty: 1,
    spec: `к ${n}`,
    ...changes,
  });
  const cooling: RoomCooling = {
    nodes: [
      node(1, 'Компрессоры', { qty: 2, unitTitle: 'Агрегат на 2 компрессорах' }),
      node(4, 'Конденсатор'),
      node(5, 'Ресивер'),
      node(11, 'Воздухоохладитель', { qty: 3 }),
      node(18, 'Трубопроводы'),
      node(22, 'Датчик', { leak: { gas: 'hfc' } }),
    ],
    pipeLength: 12,
    pipeTotalM: 42,
    pipeBranchM: 30,
    refrigerant: { id: 'R507A', kg: 18.3, byPassport: false },
    cables: [
      { mark: 'ВВГнг(А)-LS', cores: 4, mm2: 2.5, m: 10 },
      { mark: 'ВВГнг(А)-LS', cores: 4, mm2: 2.5, m: 14.6 },
      { mark: 'КВВГнг(А)-LS', cores: 4, mm2: 0.75, m: 8 },
      { mark: 'КВВГнг(А)-LS', cores: 7, mm2: 1, m: 0 },
    ],
    lightingW: 100,
  };
  const linesOf = (changes: Partial<RoomCooling>) =>
    estimateLines([], [room('К1', { cooling: { ...cooling, ...changes } })]);

  it('is bought as one unit with what belongs in it, and the rest apart', () => {
    const lines = linesOf({});
    expect(lines.map(({ key, matchKey, title, qty, unit }) => [key, matchKey, title, qty, unit])).toEqual([
      [
        'eq|к1|1',
        'eq|Компрессоры|к 1',
        'Агрегат на 2 компрессорах (компрессоры, конденсатор, ресивер, автоматика защиты)',
        1,
        'шт',
      ],
      ['eq|к1|4', 'eq|Конденсатор|к 4', 'Конденсатор', 1, 'шт'],
      ['eq|к1|5', 'eq|Ресивер', 'Ресивер', 1, 'шт'],
      ['eq|к1|11', 'eq|Воздухоохладитель|к 11', 'Воздухоохладитель', 3, 'шт'],
      ['eq|к1|18', 'eq|Трубопроводы', 'Трасса: медь, изоляция, крепёж', 42, 'м трассы'],
      ['eq|к1|22', 'eq|Датчик', 'Датчик', 1, 'шт'],
      ['eq|к1|27', 'eq|Хладагент R507A', 'Хладагент R507A', 19, 'кг'],
      [
        'eq|к1|28',
        'eq|Кабели щита|ВВГнг(А)-LS 4×2,5 — 25 м, КВВГнг(А)-LS 4×0,75 — 8 м',
        'Кабели щита: силовые и контрольные',
        33,
        'м',
      ],
      ['eq|к1|29', 'eq|Светильник камеры|СТ', 'Светильники камеры', 3, 'шт'],
    ]);
    expect(lines.filter(({ inUnit }) => inUnit).map(({ key }) => key)).toEqual(['eq|к1|4', 'eq|к1|5']);
    expect(lines[4]!.route).toEqual({ branchM: 30, coolers: 3 });
    expect(lines[5]!.defaultCost).toBeGreaterThan(0);
    expect(lines[6]!.spec).toBe('заправка системы 18,3 кг — оценка: трасса, ВО, конденсатор, ресивер');
  });

  it('a remote condenser stands outside the unit and has its own line', () => {
    const nodes = cooling.nodes.map((one) => (one.n === 4 ? { ...one, remoteLineM: 9 } : one));
    const lines = linesOf({ nodes });
    expect(lines[0]!.title).toMatch(/ресивер, автоматика защиты; конденсатор выносной\)$/);
    expect(lines[1]).not.toHaveProperty('inUnit');
    expect(lines.filter(({ remoteCondenser }) => remoteCondenser)).toHaveLength(2);
    expect(lines.find(({ key }) => key === 'eq|к1|25')).toMatchObject({ qty: 9, unit: 'м трассы' });
  });

  it('without charge, cables and light there are no materials but the route', () => {
    const refrigerant = { id: 'R290', kg: 0, byPassport: false } as const;
    const lines = linesOf({ refrigerant, cables: [], lightingW: 0 });
    expect(lines.filter(({ group }) => group === 'materials').map(({ key }) => key)).toEqual(['eq|к1|18']);
  });
});

describe('the machine room', () => {
  const machineRoom = { id: 'м', name: 'Агрегатная', volumeM3: 60, floorM2: 20 };
  const charge = (
    name: string,
    refrigerant: SystemCharge['refrigerant'],
    chargeKg: number,
  ): SystemCharge => ({
    name,
    refrigerant,
    chargeKg,
    byPassport: false,
  });

  it('gets detectors for each gas and one alarm', () => {
    const check = machineRoomDetectors(machineRoom, [charge('К1', 'R507A', 60), charge('К2', 'R290', 6)]);
    const lines = machineRoomLeakLines(check);
    expect(lines.map(({ key, matchKey, chamber }) => [key, matchKey, chamber])).toEqual([
      ['eq|м|22', 'eq|Датчик утечки хладагента в агрегатной|hfc', 'Агрегатная'],
      ['eq|м|22.1', 'eq|Датчик утечки хладагента в агрегатной|propane', 'Агрегатная'],
      ['eq|м|26', 'eq|Оповещатель утечки у входа в агрегатную', 'Агрегатная'],
    ]);
    expect(lines[0]!.spec).toMatch(
      /; К1: ≈ 60 кг \(оценка\) на 60 м³ агрегатной = 1 кг\/м³ — больше практического предела R507A .* \(ГОСТ 34891\.3-2022, п\. 9\.1\)$/,
    );
  });

  it('gets nothing where no leak is dangerous', () => {
    expect(machineRoomLeakLines(machineRoomDetectors(machineRoom, [charge('К1', 'R507A', 1)]))).toEqual([]);
    expect(machineRoomLeakLines(undefined)).toEqual([]);
  });
});

describe('construction', () => {
  const item = (changes: Partial<BuildItem>): BuildItem => ({
    key: 'build|steel',
    title: 'Каркас',
    spec: '',
    qty: 4.78,
    unit: 'т',
    kind: 'supply',
    price: 'steelPerT',
    ...changes,
  });

  it('what is bought is a line, what is done a work at its final price', () => {
    const items = [
      item({}),
      item({
        key: 'build|found',
        title: 'Фундаменты',
        qty: 1234.5,
        unit: 'м³',
        kind: 'work',
        price: 'foundationPerM3',
      }),
      item({
        key: 'build|steelInst',
        title: 'Монтаж',
        spec: 'краном',
        kind: 'work',
        price: 'steelInstallPerT',
      }),
    ];
    const { lines, works } = constructionLines(items, { foundationPerM3: 100 });
    expect(lines).toHaveLength(1);
    expect(lines[0]).toMatchObject({ key: 'build|steel', matchKey: 'build|steel', defaultCost: 170_000 });
    expect(lines[0]).not.toHaveProperty('priceStatus');
    expect(works.map(({ cost, sale, note }) => [cost, sale, note.replace(/\s/g, ' ')])).toEqual([
      [123_450, 123_450, '1 234,5 м³ × 100 ₽'],
      [191_200, 191_200, '4,78 т × 40 000 ₽; краном'],
    ]);
  });
});
