import { describe, expect, it } from 'vitest';
import type { ChamberInput, Door, SharedDoor } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { coldDoors, doorExchange, infiltration, ventilation } from './airExchange.ts';
import { contextOf } from './items.ts';

const modern = contextOf({});
const tbal = contextOf({ method: 'tbal' });
const chilled = { t: 2, rh: 85 };
const door = (change: Partial<Door> = {}): Door => ({ ...defaultInput().door, ...change });

/** A room at 2 °C and 85 % with these doors, the street at 28 °C and 50 %. */
function roomWith(doors: Partial<Door>[], change: Partial<ChamberInput> = {}): ChamberInput {
  const input = defaultInput();
  const [first, ...moreDoors] = doors.map(door);
  return {
    ...input,
    room: { ...input.room, tRoom: 2, rhRoom: 85 },
    climate: { ...input.climate, rhOutside: 50 },
    ...(first ? { door: first, moreDoors } : { noDoors: true }),
    ...change,
  };
}

describe('ventilation', () => {
  it('renews the air 70/√V times a day', () => {
    const item = ventilation(roomWith([]), modern);
    expect(item.kw).toBeCloseTo(0.8303, 4);
    expect(item.steps.slice(0, 2)).toEqual([
      { label: 'Объём камеры', value: 288, unit: 'м³' },
      { label: 'Кратность', formula: '70/√V', value: 70 / Math.sqrt(288), unit: '1/сут' },
    ]);
  });

  it.each([
    {
      name: 'a given rate',
      change: { ventilation: { airChangesPerDay: 70 / Math.sqrt(288) / 2 } },
      kw: 0.4152,
    },
    { name: 'no air left', change: { inner: { volumeM3: 288, floorM2: 72 } }, kw: 0 },
    { name: 'cold air outside', change: { climate: { region: '', tOutside: 0, rhOutside: 50 } }, kw: 0 },
  ])('$name: $kw kW', ({ change, kw }) => {
    expect(ventilation(roomWith([], change), modern).kw).toBeCloseTo(kw, 4);
  });
});

describe('a door between 25 °C, 60 % and 2 °C, 85 %', () => {
  const warm = { t: 25, rh: 60 };

  it('follows the flow through an open doorway', () => {
    const flow = doorExchange(door(), warm, chilled, 'ashrae');
    expect(flow.qss).toBeCloseTo(84.377, 3);
    expect(flow.ratio).toBeCloseTo(1.0836, 4);
    expect(flow).toMatchObject({ dt: 300 / 86_400, df: 0.8, e: 0.85, leak: 0 });
    expect(flow.q).toBeCloseTo(0.035157, 6);
  });

  it.each([
    { name: 'without protection', change: { protection: 'none' }, q: 0.23438 },
    { name: 'with one of a later version', change: { protection: 'magic' as 'none' }, q: 0.23438 },
    { name: 'open half an hour besides', change: { openMinutesPerDay: 30 }, q: 0.2461 },
    { name: 'an opening', change: { kind: 'ПР' }, q: 10.12525 },
    { name: 'an opening that gets its door', change: { kind: 'ПР', byOthers: true }, q: 0.03516 },
  ] as const)('$name: $q kW', ({ change, q }) => {
    expect(doorExchange(door(change), warm, chilled, 'ashrae').q).toBeCloseTo(q, 4);
  });

  it('has the full flow up to 11 K', () => {
    const factor = (warm: number, cold: number) =>
      doorExchange(door(), { t: warm, rh: 60 }, { t: cold, rh: 85 }, 'ashrae').df;
    expect([factor(13, 2), factor(13.1, 2)]).toEqual([1.1, 0.8]);
    expect(factor(17.1, 6.1)).toBe(1.1); // computes to a hair more than 11
  });
});

it('counts no cooling on warm air that is drier than the room', () => {
  const flow = doorExchange(door({ kind: 'СВ' }), { t: 3, rh: 40 }, chilled, 'ashrae');
  expect(flow.hi).toBeLessThan(flow.hr);
  expect(flow).toMatchObject({ qss: 0, leak: 0, q: 0 });
});

it('leaks through a sectional gate while it is closed', () => {
  const gate = door({ kind: 'СВ', width: 4, height: 4, passesPerDay: 0 });
  const warm = { t: 28, rh: 64 };
  const flow = doorExchange(gate, warm, chilled, 'ashrae');
  expect(flow.leakM3h).toBeCloseTo(3.738, 3);
  expect(flow.q).toBeCloseTo(0.07424, 5);
  // The series follows the colder side, where the other one leaks twice as much.
  expect(doorExchange(gate, warm, { t: 12, rh: 85 }, 'ashrae').leakM3h).toBeGreaterThan(5);
  expect(doorExchange({ ...gate, openMinutesPerDay: 1440 }, warm, chilled, 'ashrae').leak).toBe(0);
});

describe('the doors of a room', () => {
  const toCorridor = { tBeyond: 25, rhBeyond: 60 };
  const toFreezer = { wall: 'wallC', tBeyond: -18, rhBeyond: 90 } as const;

  it('open during the shift, and openings always', () => {
    const one = infiltration(roomWith([toCorridor]), modern);
    expect(one.title).toBe('Инфильтрация через дверь');
    expect(one.steps[0]!.label).toBe('Площадь проёма');
    expect(one.kw).toBeCloseTo(0.035157, 6);
    expect(one.peakKw).toBeCloseTo(2 * one.kw, 9);
    const opening = infiltration(roomWith([{ ...toCorridor, kind: 'ПР' }]), modern);
    expect(opening.peakKw).toBe(opening.kw);
  });

  it('are counted by the colder side of each', () => {
    const input = roomWith([toCorridor, toFreezer]);
    const inflow = infiltration(input, modern);
    expect(inflow.title).toBe('Инфильтрация через дверь');
    expect(inflow.steps[0]!.label).toBe('Дверь 1: Площадь проёма');
    expect(inflow.notes).toEqual([]);
    const outflow = coldDoors(input, modern)!;
    expect(outflow).toMatchObject({ title: 'Дверь в более холодную камеру', peakKw: 0, credit: true });
    expect(outflow.steps[0]!.label).toBe('Дверь 2: Площадь проёма');
    expect(outflow.steps.at(-1)!.value).toBe(outflow.kw);

    const byTable = infiltration(input, tbal);
    expect(byTable.kw).toBeGreaterThan(0);
    expect(byTable.notes).toEqual([
      'Дверь 2: за дверью не теплее, чем в камере — TBAL приток холодного воздуха не учитывает, принят ноль.',
    ]);
    expect(coldDoors(input, tbal)).toBeUndefined();
  });

  it('are summed when there are several', () => {
    const { title, steps, kw } = infiltration(
      roomWith([toCorridor, { ...toCorridor, position: 0.1 }]),
      modern,
    );
    expect(title).toBe('Инфильтрация через двери (2)');
    expect(kw).toBeCloseTo(2 * 0.035157, 6);
    expect(steps.at(-1)).toEqual({
      label: 'Qинф, все двери',
      formula: 'Σ по дверям',
      value: kw,
      unit: 'кВт',
    });
  });

  it('belong to both rooms, and the price to one', () => {
    const shared: SharedDoor = {
      ...door({ wall: 'wallC' }),
      tBeyond: 12,
      rhBeyond: 70,
      fromId: 'c2',
      fromName: 'Цех',
      fromIndex: 0,
    };
    const item = infiltration(roomWith([], { sharedDoors: [shared] }), modern);
    expect(item.steps[0]!.label).toBe('Дверь 1 камеры «Цех»: Площадь проёма');
    expect(item.notes).toEqual([
      'Дверь 1 камеры «Цех»: проём в общей стене, дверь введена в камере «Цех» — в смете она одна, а теплообмен считают обе камеры.',
    ]);
    const equal = infiltration(roomWith([], { sharedDoors: [{ ...shared, tBeyond: 2 }] }), modern);
    expect(equal).toMatchObject({ kw: 0, steps: [] });
    expect(equal.notes![0]).toMatch(/температура та же, воздухообмен тепла не несёт\.$/);
  });
});
