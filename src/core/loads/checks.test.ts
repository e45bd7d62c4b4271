import { describe, expect, it } from 'vitest';
import type {
  ChamberInput,
  Door,
  GateSeries,
  InternalLoads,
  PurposeId,
  RoofInput,
  SharedDoor,
  Surface,
  SurfaceId,
} from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { infiltration } from './airExchange.ts';
import { checkInput, checkWork } from './checks.ts';
import { forklifts, people } from './internal.ts';
import { contextOf, type LoadItem } from './items.ts';

/** The default room, 12 × 6 × 4 m, its door in the middle of wall А, which is 6 m long. */
function roomWith(change: Partial<ChamberInput>, door: Partial<Door> = {}): ChamberInput {
  const input = defaultInput();
  return { ...input, door: { ...input.door, ...door }, ...change };
}

function withSurface(id: SurfaceId, change: Partial<Surface>, input = roomWith({})): ChamberInput {
  return { ...input, surfaces: input.surfaces.map((s) => (s.id === id ? { ...s, ...change } : s)) };
}

const size = (width: number, height = 4) => ({ room: { ...defaultInput().room, width, height } });
const texts = (input: ChamberInput) => checkInput(input).map(({ text }) => text);

it('has nothing to say about the default room', () => {
  expect(checkInput(defaultInput())).toEqual([]);
});

it('names a small room that is as high as a store with racks', () => {
  expect(texts(roomWith(size(6, 6)))).toEqual([]);
  expect(texts(roomWith(size(6, 8)))).toEqual([expect.stringMatching(/^Высота 8 м при размерах 12 × 6 м\./)]);
  expect(texts(roomWith(size(9, 8)))).toEqual([]);
});

interface Work {
  purpose: PurposeId;
  internal?: Partial<InternalLoads>;
  passesPerDay?: number;
  /** Heat of all that is not work, kW. */
  rest: number;
  says?: string;
}

// At 2 °C each person gives 0.26 kW, and a door that is passed 200 times 0.69.
it.each<Work>([
  { purpose: 'chilled', internal: { forkliftKw: 2 }, rest: 3.4, says: 'погрузчики (2 кВт)' },
  { purpose: 'chilled', internal: { forkliftKw: 2 }, rest: 3.5 },
  { purpose: 'dispatch', internal: { forkliftKw: 2 }, rest: 1, says: 'погрузчики (2 кВт)' },
  { purpose: 'dispatch', internal: { forkliftKw: 2 }, rest: 1.1 },
  { purpose: 'none', internal: { forkliftKw: 2 }, rest: 1 },
  { purpose: 'chilled', internal: { people: 11 }, rest: 4.5, says: 'персонал (11 чел.)' },
  { purpose: 'chilled', internal: { people: 11 }, rest: 4.6 },
  { purpose: 'chilled', rest: 0 },
  { purpose: 'workshop', internal: { people: 16 }, rest: 0.1 },
  { purpose: 'workshop', internal: { people: 17 }, rest: 0.1, says: 'персонал (17 чел.)' },
  { purpose: 'chilled', passesPerDay: 200, rest: 1, says: 'двери' },
  { purpose: 'chilled', passesPerDay: 200, rest: 1.1 },
  { purpose: 'chilled', internal: { people: 2, forkliftKw: 2 }, rest: 3, says: 'погрузчики (2 кВт)' },
  {
    purpose: 'chilled',
    internal: { people: 6, forkliftKw: 2 },
    rest: 3,
    says: 'персонал (6 чел.), погрузчики (2 кВт)',
  },
])(
  '$purpose, $internal, $passesPerDay passes and $rest kW of other heat: "$says"',
  ({ purpose, internal, passesPerDay = 0, rest, says }) => {
    const input = defaultInput();
    input.room.tRoom = 2;
    input.equipment = { cooler: { purpose } };
    Object.assign(input.internal, internal);
    input.door.passesPerDay = passesPerDay;
    const ctx = contextOf(input);
    const walls: LoadItem = { id: 'walls', title: '', kw: rest, enabled: true, steps: [] };
    const loads = [walls, people(input, ctx), forklifts(input, ctx), infiltration(input, ctx)];
    expect(checkWork(input, loads).map(({ text }) => text)).toEqual(
      says ? [`Для такой камеры много тепла дают: ${says}. Проверьте эти данные.`] : [],
    );
  },
);

describe('a door in its wall', () => {
  const gate = { kind: 'СВ', width: 3, height: 3 } as const;
  const shed: RoofInput = { kind: 'shed', highM: 6, lowWall: 'wallB', eaveM: 0, vergeM: 0 };
  const cases: { name: string; input: ChamberInput; expected: string[] }[] = [
    {
      name: 'a gate without room for its guides',
      input: roomWith(size(3.2), gate),
      expected: ['Ворота: у края проёма нужно не меньше 150 мм стены под направляющие (стена А).'],
    },
    { name: 'a gate with just enough', input: roomWith(size(3.3), gate), expected: [] },
    {
      name: 'a gate wider than the wall',
      input: roomWith(size(2.9), gate),
      expected: ['Ворота шириной 3 м: не хватает места на стене А длиной 2,9 м.'],
    },
    {
      name: 'a gate outside its series',
      input: roomWith(size(7, 4.5), { ...gate, width: 6.5, height: 4 }),
      expected: ['Ворота: проём 6,5 × 4 м вне ряда DoorHan ISD thermalpro (2–6 × 2–5 м).'],
    },
    {
      name: 'a gate whose series is unknown: the automatic one counts',
      input: roomWith(size(7, 4.5), { ...gate, width: 6.5, height: 4, gateSeries: 'x' as GateSeries }),
      expected: ['Ворота: проём 6,5 × 4 м вне ряда DoorHan ISD thermalpro (2–6 × 2–5 м).'],
    },
    {
      name: 'a gate 0.3 m below the ceiling',
      input: roomWith(size(6, 4.3), { ...gate, height: 4 }),
      expected: [],
    },
    {
      name: 'a gate 0.2 m below the ceiling',
      input: roomWith(size(6, 4.2), { ...gate, height: 4 }),
      expected: [
        'Ворота: над проёмом 0,2 м, а секционным воротам нужна притолока не меньше 300 мм (низкий подъём; стандартный — 500 мм). Уменьшите высоту ворот.',
      ],
    },
    {
      name: 'a door higher than the room',
      input: roomWith({}, { height: 4.5 }),
      expected: ['Дверь выше камеры: 4,5 м при высоте 4 м.'],
    },
    {
      // The roof rises along wall А by 1 m in 3; position 0.5 stands between 2 and 4 m from wall Б.
      name: 'a door under a slope',
      input: roomWith({ roof: shed }, { height: 4.7 }),
      expected: [
        'Дверь выше камеры: 4,7 м при высоте 4,67 м у этой двери.',
        'Уклон кровли 18,4° больше 15°: на свесах нужны упоры от сползания панелей (Вельмар).',
      ],
    },
    { name: 'a door flush with the corner', input: roomWith(size(6.3), { position: 1 / 6.3 }), expected: [] },
    {
      name: 'a door a centimetre beyond it',
      input: roomWith({}, { position: 0.99 / 6 }),
      expected: ['Дверь выходит за край: стена А, проверьте положение двери.'],
    },
  ];
  it.each(cases)('$name', ({ input, expected }) => {
    expect(texts(input)).toEqual(expected);
  });

  it.each([
    { apart: 2, expected: [] },
    { apart: 1.99, expected: ['Двери 1 и 2 на стене А перекрываются — раздвиньте их.'] },
  ])('a second one $apart m away', ({ apart, expected }) => {
    const first = { ...defaultInput().door, position: 0.3 };
    const second = { ...first, position: 0.3 + apart / 6 };
    expect(texts(roomWith({ door: first, moreDoors: [second] }))).toEqual(expected);
  });
});

describe('what lies beyond a door', () => {
  it('wants a curtain to the street', () => {
    expect(texts(roomWith({}, { wall: 'wallB', protection: 'none' }))).toEqual([
      'Дверь ведёт прямо на улицу (стена Б) без завесы: рекомендуется тамбур или завеса.',
    ]);
  });

  it.each([
    { method: 'modern', tBeyond: 1.5, text: /^За дверью \(стена А\) та же температура/ },
    { method: 'modern', tBeyond: -18, text: undefined },
    { method: 'tbal', tBeyond: -18, text: /^За дверью \(стена А\) не теплее, чем в камере: в TBAL/ },
    { method: 'tbal', tBeyond: 1.6, text: undefined },
  ] as const)('at 1.5 °C by $method, $tBeyond °C beyond', ({ method, tBeyond, text }) => {
    expect(texts(roomWith({ method }, { tBeyond }))).toEqual(text ? [expect.stringMatching(text)] : []);
  });

  it('may be as warm as a room that is not cooled', () => {
    expect(texts(roomWith({ equipment: { cooler: { purpose: 'none' } } }, { tBeyond: 1.5 }))).toEqual([]);
  });

  it('is entered in one room only', () => {
    const shared: SharedDoor = {
      ...defaultInput().door,
      tBeyond: 25,
      rhBeyond: 60,
      fromId: 'c2',
      fromName: 'Коридор',
      fromIndex: 1,
    };
    expect(texts(roomWith({ sharedDoors: [shared] }))).toEqual([
      expect.stringMatching(/^Дверь и дверь 2 камеры «Коридор» — один проём в общей стене, он введён/),
    ]);
    expect(texts(roomWith({ sharedDoors: [shared], noDoors: true }))).toEqual([]);
  });

  it('is missing only in a cooled room', () => {
    expect(texts(roomWith({ noDoors: true }))).toEqual([
      expect.stringMatching(/^У камеры нет ни одной двери/),
    ]);
    expect(texts(roomWith({ noDoors: true, existingRoom: true }))).toEqual([]);
    expect(texts(roomWith({ noDoors: true, equipment: { cooler: { purpose: 'none' } } }))).toEqual([]);
  });
});

describe('surfaces', () => {
  const brick = [{ material: 'Кирпич', lambda: 0.79, thicknessMm: 380 }];
  const cases: { name: string; input: ChamberInput; text?: RegExp }[] = [
    { name: 'a street half a kelvin too cold', input: withSurface('wallB', { tOutside: 27.5 }) },
    {
      name: 'a street colder than that',
      input: withSurface('wallB', { tOutside: 27.4 }),
      text: /^Стена Б наружная, но за ней 27,4 °C — ниже расчётной наружной 28 °C\.$/,
    },
    {
      name: 'a neighbour as warm as the street',
      input: withSurface('wallC', { tOutside: 28 }),
      text: /^Стена В: за ней смежная камера, а температура равна наружной — проверьте\.$/,
    },
    {
      name: 'a machine room as warm as the street',
      input: withSurface('wallC', { tOutside: 28, adjacentChamberId: 'm' }),
    },
    {
      name: 'ground beside a wall',
      input: withSurface('wallD', { adjacency: 'ground' }),
      text: /^Стена Г: «грунт» допустим только для пола\.$/,
    },
    {
      name: 'a building wall of chamber panels',
      input: withSurface('wallB', { noPanels: true }),
      text: /^Стена Б — стена существующего здания, но её конструкция не задана/,
    },
    { name: 'a building wall of brick', input: withSurface('wallB', { noPanels: true, layers: brick }) },
    {
      name: 'a building wall like another wall',
      input: withSurface(
        'wallB',
        { noPanels: true, layers: brick },
        withSurface('ceiling', { layers: brick }),
      ),
      text: /^Стена Б — стена существующего здания, но её конструкция не задана/,
    },
  ];
  it.each(cases)('$name', ({ input, text }) => {
    expect(texts(input)).toEqual(text ? [expect.stringMatching(text)] : []);
  });
});

describe('a pitched roof over 6 m', () => {
  const roof = (highM: number): ChamberInput =>
    roomWith({ roof: { kind: 'shed', highM, lowWall: 'wallB', eaveM: 0, vergeM: 0 } });
  it.each([
    { highM: 3.9, text: /^Высота вверху \(3,9 м\) меньше высоты внизу \(4 м\)/ },
    { highM: 4.5, text: /^Уклон кровли 4,8° \(8,3 %\) меньше 7°: .* Поднимите верхнюю точку на 0,2 м\.$/ },
    { highM: 5, text: undefined },
    { highM: 6, text: /^Уклон кровли 18,4° больше 15°/ },
  ])('up to $highM m', ({ highM, text }) => {
    expect(texts(roof(highM))).toEqual(text ? [expect.stringMatching(text)] : []);
  });

  it('does not drain towards an existing wall', () => {
    const brick = {
      noPanels: true,
      layers: [{ material: 'Кирпич', lambda: 0.79, thicknessMm: 380 }],
    } as const;
    const existing = { ...brick, layers: [...brick.layers] };
    expect(checkInput(withSurface('wallB', existing, roof(5)))).toEqual([
      {
        area: 'room',
        text: expect.stringContaining('Скат кровли направлен на стену существующего здания (стена Б)'),
      },
      { area: 'build', text: expect.stringContaining('Пристройка к существующему зданию') },
    ]);
    expect(checkInput(withSurface('wallD', existing, roof(5)))).toHaveLength(1);
    expect(texts({ ...roof(5), existingBuilding: true })).toEqual([
      expect.stringMatching(/^Камера стоит в существующем здании, но у неё своя кровля/),
    ]);
  });

  it('is not needed inside another room', () => {
    expect(texts({ ...roof(5), inside: { id: 'r1', name: 'Склад' } })).toEqual([
      expect.stringMatching(/^Камера стоит внутри «Склад», но у неё своя кровля/),
    ]);
  });
});

// Of a floor of 200 mm of concrete, 4.69 W/(m²·K), above ground of 16 °C. A panel of 40 mm lets in 0.55 · 48 W.
it.each([
  { t: -20, id: 'floor', mm: 0, says: /^Мало утепления для -20 °C: пол\. Через 1 м² входит до 169 Вт, / },
  { t: -20, id: 'wallB', mm: 40, says: /^Мало утепления для -20 °C: стена Б\. Через 1 м² входит до 26 Вт, / },
  { t: -20, id: 'wallB', mm: 80 },
  { t: 2, id: 'floor', mm: 0, says: /^Мало утепления для 2 °C: пол\. Через 1 м² входит до 66 Вт, / },
  { t: 12, id: 'floor', mm: 0 },
  { t: 2, id: 'wallB', mm: 20 },
] satisfies { t: number; id: SurfaceId; mm: number; says?: RegExp }[])(
  'at $t °C, $mm mm of insulation: $id, $says',
  ({ t, id, mm, says }) => {
    const input = roomWith({ room: { ...defaultInput().room, tRoom: t } });
    const layers = input.surfaces.find((surface) => surface.id === id)!.layers;
    const changed = layers.with(-1, { ...layers.at(-1)!, thicknessMm: mm });
    expect(texts(withSurface(id, { layers: changed }, input))).toEqual(
      says ? [expect.stringMatching(says)] : [],
    );
  },
);
