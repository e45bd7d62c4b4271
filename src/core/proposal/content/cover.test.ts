// The first page, and the rooms as the proposal lists them.
import { expect, it } from 'vitest';
import {
  PRICES,
  potatoes,
  project,
  proposalObjects,
  twoFreezers,
} from '../../../../tools/objects/proposalObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { kpModelOf } from '../../project/derived.ts';
import type { Chamber, ChamberInput, DoorKind } from '../../records.ts';
import { productLoad } from '../../room/defaultInput.ts';

const modelOf = (rooms: readonly Chamber[]) => kpModelOf(project('', rooms), PRICES);

/** Cooled stores that stand apart. */
const stores = (n: number, changes: (i: number) => Partial<ChamberInput> = () => ({})) =>
  Array.from({ length: n }, (_, i) => room(`Камера ${i + 1}`, [i * 20, 0], [6, 6, 4], changes(i)));

it('offers a single room with its goods', () => {
  const { cover } = modelOf([potatoes()]);
  expect(cover).toMatchObject({
    title: 'Холодильная камера под ключ',
    subtitle: '216 м³, режим +4 °C',
    lead: 'Краснодар. Картофель: влажность 85 %, хранение 40 т, приёмка 5 т в сутки.',
  });
  expect(cover.facts[0]).toEqual({ v: '9,4', unit: 'кВт', k: 'требуемая мощность холода' });
  expect(cover.gets.slice(0, 2)).toEqual([
    { k: 'Камера', v: '9 × 6 × 4 м', note: '216 м³, режим +4 °C и 85 % влажности' },
    { k: 'Продукт', v: 'Картофель', note: 'в камере 40 т, приёмка 5 т в сутки с +12 °C' },
  ]);
});

it('tells equal rooms once, and adds up what they need while the sum can be read', () => {
  const { cover } = modelOf(twoFreezers());
  expect(cover.subtitle).toBe('2 камеры по 360 м³, режим −18 °C');
  expect(cover.facts[0]).toMatchObject({ v: '23', k: 'холода на 2 камеры: 11,3 + 11,3' });
  expect(cover.gets[1]!.note).toBe('в каждой камере 60 т, приёмка 6 т в сутки с −15 °C');
  expect(modelOf(stores(5)).cover.facts[0]!.k).toBe('холода на 5 камер');
});

it('counts goods once that pass through one room into another', () => {
  const [store, dispatch] = stores(2, (i) => ({
    products: [productLoad('usda:potato', { mass: 20_000, storedMass: i === 0 ? 60_000 : 0 })],
    equipment: { cooler: { purpose: i === 0 ? 'chilled' : 'dispatch' } },
  }));
  expect(modelOf([store!, dispatch!]).cover.lead).toMatch(/хранение 60 т, приёмка 20 т в сутки\.$/);
  expect(modelOf([dispatch!]).cover.lead).toMatch(/приёмка 20 т в сутки\.$/);
});

it('names goods as long as there is room for them', () => {
  const names = ['Картофель', 'Морковь', 'Лук', 'Свёкла', 'Редька'];
  const products = names.map((name) => ({ ...productLoad('usda:potato', {}), name }));
  const { cover } = modelOf(stores(1, () => ({ products })));
  expect(cover.lead).toBe('Краснодар. Продукты: картофель, морковь, лук, свёкла и другие.');
  expect(cover.gets[1]).toEqual({ k: 'Продукты', v: 'Картофель, морковь, лук и другие' });
});

it.each<{ kinds: DoorKind[]; doors: string }>([
  { kinds: ['СВ'], doors: 'секционные ворота' },
  { kinds: ['СВ', 'СВ', 'СВ'], doors: 'секционные ворота (3 шт)' },
  { kinds: ['ОД', 'ОД'], doors: '2 откатные двери' },
  { kinds: ['ОД', 'ОД', 'ОД', 'ОД', 'ОД'], doors: '5 откатных дверей' },
  { kinds: ['ОД', 'РДО'], doors: '2 двери' },
  { kinds: ['ОД', 'СВ', 'РДО'], doors: 'двери и ворота (3 шт)' },
])('counts doors: $doors', ({ kinds, doors }) => {
  const { door } = room('', [0, 0], [1, 1, 1]).input;
  const rooms = stores(kinds.length, (i) => ({ door: { ...door, kind: kinds[i]! } }));
  const line = modelOf(rooms).cover.gets.find(({ k }) => k === 'Ограждения')!;
  expect(line.v).toBe(`Панели PIR 100 мм, ${doors}`);
  expect(line.note).toBe(`${kinds.length > 1 ? 'проёмы' : 'проём'} 2,0 × 2,5 м`); // nobody sells their curtains
});

it('names all that is sold, and first what takes up most of it', () => {
  const dry = { equipment: { cooler: { purpose: 'none' } } } as const;
  const cooled = [...stores(2)];
  const store = room('Склад', [0, 20], [30, 21, 6], dry);
  const small = room('Тамбур', [0, 20], [3, 3, 3], dry);
  const heads = [
    [cooled[0]!, store],
    [...cooled, store],
    [cooled[0]!, small],
    [...cooled, small],
  ].map((rooms) => {
    const { title, subtitle } = modelOf(rooms).cover;
    return `${title}: ${subtitle.replace(/\s/g, ' ')}`;
  });
  expect(heads).toEqual([
    'Склад с холодильной камерой под ключ: Камера 144 м³, режим +2 °C; 1 помещение без холода, 3 780 м³',
    'Склад с холодильными камерами под ключ: 2 камеры по 144 м³, режим +2 °C; 1 помещение без холода, 3 780 м³',
    'Холодильная камера под ключ: Камера 144 м³, режим +2 °C; 1 помещение без холода, 27 м³',
    'Холодильный склад под ключ: 2 камеры по 144 м³, режим +2 °C; 1 помещение без холода, 27 м³',
  ]);
});

it('offers rooms without cold by their size', () => {
  const dry = { equipment: { cooler: { purpose: 'none' } } } as const;
  const { cover } = modelOf(stores(1, () => dry));
  expect(cover).toMatchObject({
    title: 'Помещения из сэндвич-панелей под ключ',
    subtitle: '1 помещение, 144 м³',
    lead: '',
  });
  expect(cover.facts.map(({ unit }) => unit)).toEqual(['м²']);
  expect(cover.gets[0]).toEqual({ k: 'Помещение', v: '6 × 6 × 4 м', note: '144 м³' });
  expect(modelOf(stores(1, () => ({ existingRoom: true }))).cover).toMatchObject({ subtitle: '', gets: [] });
});

it('lists the rooms with their use, and says where they stand', () => {
  const { object, storage } = kpModelOf(proposalObjects()['старое здание']!, PRICES);
  expect(object.facts).toEqual([
    { k: 'Город', v: 'Краснодар' },
    { k: 'Наружный воздух', v: '+31 °C, 45 %, расчётные по СП 131.13330, обеспеченность 0,98' },
    {
      k: 'Размещение',
      v: 'Камера 1: в существующем здании; Склад овощей: пристройка из сэндвич-панелей к существующему зданию',
    },
  ]);
  expect(object.rows).toMatchObject([
    { purpose: 'хранение охлаждённого', dims: '9 × 6 × 4', area: 54, vol: 216, t: '+3', rh: '85' },
    { purpose: 'овощи и фрукты', dims: '9 × 12 × 4…5,5', area: 108, vol: 513, t: '+2', rh: '85' },
  ]);
  expect(object).toMatchObject({ area: 162, vol: 729 });
  expect(storage.map(({ label, count }) => [label, count])).toEqual([
    ['Камера 1', 1],
    ['Склад овощей', 1],
  ]);
});

it('says how goods stand in equal rooms, and what all of them hold', () => {
  const rowsOf = (kind: 'shelves' | 'bulk', n: number) => {
    const { storage } = modelOf(stores(n, () => ({ storage: { kind } })));
    expect(storage).toHaveLength(1);
    return Object.fromEntries(storage[0]!.rows.map(({ k, v }) => [k, v]));
  };
  expect(rowsOf('shelves', 1)).toMatchObject({ 'Способ хранения': 'Полочные стеллажи' });
  expect(rowsOf('shelves', 1).Проходы).not.toContain('погрузчик');
  const bulk = rowsOf('bulk', 2);
  expect(bulk).toMatchObject({ 'Высота насыпи': '2,5 м', Проходы: /^без проходов/ });
  const tonnes = (text: string | undefined) => Number(text!.replace(',', '.').replace(' т', ''));
  expect(tonnes(bulk['Вместимость 2 камер'])).toBeCloseTo(2 * tonnes(bulk['Вместимость одной камеры']), 0);
});

it.each([
  // Two rows of racks with an aisle of 3 m between them, in the middle of the room.
  { size: [12, 9, 6], gaps: 'от стен 650–1 800 мм' },
  { size: [12, 6, 6], gaps: 'от стен 300–650 мм' },
  // At the door runs a cross aisle, which is no distance from the wall.
  { size: [24, 18, 6], gaps: 'от стен 650–800 мм' },
] as const)('tells how far racks stand from the walls of $size m', ({ size, gaps }) => {
  const { storage } = modelOf([room('Камера 1', [0, 0], [...size], { storage: { kind: 'racks' } })]);
  const { v } = storage[0]!.rows.find(({ k }) => k === 'Отступы')!;
  expect(v.replaceAll(/\s/g, ' ')).toContain(gaps);
});

it('counts the floor and the air of a room inside another one once', () => {
  const rooms = [room('Склад', [0, 0], [12, 10, 5]), room('Бокс', [1, 1], [5, 4, 3])];
  expect(modelOf(rooms).object).toMatchObject({ area: 120, vol: 600, rows: [{ area: 100 }, { area: 20 }] });
});
