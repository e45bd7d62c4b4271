import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import { isCooled } from '../../room/purpose.ts';
import { newProject } from '../file/projectFile.ts';
import type { EditOp, EditState } from './editState.ts';
import { applyEdit, applyEdits } from './projectEdits.ts';
import { setRoofKind } from './surfaceSetters.ts';

/** "Камера 1", 12 × 6 × 4 m, at (0; 0). */
const first = newProject();
const add = (op: EditOp): EditOp => ({ op: 'add_room', length: 3, width: 3, ...op });
const corner = (state: EditState, name: string) => named(state.chambers, name).at;

it.each([
  { op: add({}), said: 'Камера 2: Новое помещение: — → 3 × 3 м в точке (12; 0)' },
  { op: add({ x: 9, y: 3 }), said: 'Камера 2: Новое помещение: — → 3 × 3 м в точке (9; 3)' },
  {
    op: add({ kind: 'corridor', length: 12, width: 2.5, x: 0, y: -2.5, height: 3.2, name: ' ' }),
    said: 'Коридор: Новое помещение: — → 12 × 2,5 м в точке (0; -2,5), высота 3,2 м',
  },
  {
    op: { op: 'add_chamber', wall: 'wallD' },
    said: 'Камера 2: Новая камера: — → за стеной Стена Г (длина) камеры «Камера 1» (копия её конструкции)',
  },
  { op: { op: 'rename_chamber', value: ' Сад ' }, said: 'Камера 1: Название камеры: Камера 1 → Сад' },
  { op: { op: 'rename_chamber', value: 'Камера 1' }, said: 'Камера 1: Название камеры: Камера 1 → Камера 1' },
  {
    op: { op: 'place_room', x: 1.5 },
    said: 'Камера 1: Место и размеры на плане: 12 × 6 м в точке (0; 0) → 12 × 6 м в точке (1,5; 0)',
  },
] satisfies { op: EditOp; said: string }[])('$said', ({ op, said }) => {
  const { changes } = applyEdit(first, op);
  expect(changes.map(({ chamber, field, from, to }) => `${chamber}: ${field}: ${from} → ${to}`)).toEqual([
    said,
  ]);
});

it.each([
  [
    add({ x: 10, y: 4 }),
    'Место занято помещением «Камера 1» (12 × 6 м в точке (0; 0)). Выберите другие x, y.',
  ],
  [add({ kind: 'склад' }), 'kind: chamber, existing, corridor или machine.'],
  [add({ length: 0.4 }), 'length: от 0,5 до 300 м.'],
  [{ op: 'add_room', length: 3 }, 'width: от 0,5 до 300 м.'],
  [add({ x: '5' as never }), 'x и y — числа, м.'],
  [add({ height: 0.5 }), 'Значение 0,5 вне допустимого диапазона 1…40.'],
  [{ op: 'place_room', y: Number.POSITIVE_INFINITY }, 'x и y — числа, м.'],
  [{ op: 'rename_chamber', value: '  ' }, 'Пустое название камеры.'],
  [{ op: 'remove_chamber' }, 'Последнее помещение не удаляется: измените его размеры и назначение.'],
  [{ op: 'add_chamber', wall: 'ceiling' }, 'wall: wallA, wallB, wallC или wallD.'],
] satisfies [EditOp, string][])('refuses %o', (op, reason) => {
  expect(() => applyEdit(first, op)).toThrow(new Error(reason));
});

it('knows that a low box stands inside a high room', () => {
  const { state } = applyEdits(first, [
    { field: 'room.height', value: 6 },
    add({ x: 0, y: 1, height: 3, name: 'Бокс' }),
  ]);
  expect(named(state.chambers, 'Бокс').input.inside).toMatchObject({ name: 'Камера 1' });
  expect(named(state.chambers, 'Камера 1').input.inner).toEqual({ volumeM3: 27, floorM2: 9 });
});

it('copies the construction of a machine room, not its purpose', () => {
  const { state } = applyEdits(first, [add({ kind: 'machine' }), { op: 'add_chamber', wall: 'wallC' }]);
  const machines = state.chambers.filter(({ input }) => input.machineRoom);
  expect(machines.map(({ name }) => name)).toEqual(['Агрегатная']);
  expect(named(state.chambers, 'Камера 2').input).not.toHaveProperty('existingRoom');
  expect(state.activeId).toBe(named(state.chambers, 'Камера 2').id);
});

const row = (): EditState => ({
  ...first,
  chambers: syncLinks([
    room('А', [0, 0], [10, 6, 4]),
    { ...room('Б', [0, 0], [5, 6, 4]), place: { to: 'А', wall: 'wallC', offset: 0 } },
  ]),
  activeId: 'А',
});

it('lets the room behind a wall follow a new size, and not a move', () => {
  expect(corner(applyEdit(row(), { op: 'place_room', length: 8 }).state, 'Б')).toEqual({ x: 8, y: 0 });
  expect(corner(applyEdit(row(), { op: 'place_room', x: -2 }).state, 'Б')).toEqual({ x: 10, y: 0 });
});

it.each([
  [{ op: 'place_room', length: 12 }, 'Место занято помещением «Б» (5 × 6 м в точке (10; 0)).'],
  [{ op: 'rename_chamber', value: 'б' }, 'Камера «б» уже есть.'],
  [{ op: 'add_chamber', wall: 'wallC' }, 'За стеной Стена В (ширина) камеры «А» уже есть камера.'],
] satisfies [EditOp, string][])('refuses %o beside a neighbour', (op, reason) => {
  expect(() => applyEdit(row(), op)).toThrow(new Error(reason));
});

it('opens another room when the open one is removed', () => {
  const { state, changes } = applyEdit(row(), { op: 'remove_chamber', chamber: 'А' });
  expect([state.activeId, corner(state, 'Б')]).toEqual(['Б', { x: 10, y: 0 }]);
  expect(changes).toEqual([
    { chamber: 'А', field: 'Помещение', from: '10 × 6 м в точке (0; 0)', to: 'удалено' },
  ]);
});

it('gives a room the id of an earlier run, but never that of another room', () => {
  const { op, state } = applyEdit(first, add({ id: 'r1' }));
  expect([op.id, state.activeId]).toEqual(['r1', 'r1']);
  const again = applyEdit(state, add({ id: 'r1' }));
  expect(again.op.id).not.toBe('r1');
  expect(new Set(again.state.chambers.map(({ id }) => id)).size).toBe(3);
});

it('adds rooms as the plan does: without cold to a dry store, under the roof of an old hall, low in a workshop', () => {
  const gabled = room('Камера 1', [0, 0], [12, 6, 4], { tRoom: 18 });
  setRoofKind(gabled.input, 'gable');
  const added = (changes: Partial<EditState>, op: EditOp) => {
    const { state } = applyEdit({ ...first, chambers: syncLinks([gabled]), ...changes }, op);
    const { name, input } = named(state.chambers, state.activeId);
    return { name, isCooled: isCooled(input), roof: input.roof?.kind, height: input.room.height };
  };
  const dry = { meta: { ...first.meta, objectType: 'dry' as const } };
  const site = { kind: 'reconstruction', building: DEFAULT_SITE_BUILDING } as const;
  const plain = { name: 'Помещение', isCooled: false, roof: 'gable', height: 4 };
  const cold = { name: 'Камера 2', isCooled: true, roof: undefined };
  expect(added(dry, add({}))).toEqual(plain);
  expect(added(dry, { op: 'add_chamber', wall: 'wallD' })).toEqual(plain);
  expect(added({ site }, add({}))).toEqual({ ...cold, height: 4 });
  expect(added({}, add({ x: 1, y: 1 }))).toEqual({ ...cold, height: 3 });
});

it('moves a workshop with its office, and does not shrink it past the office', () => {
  const { state } = applyEdits(first, [add({ x: 8, y: 1, name: 'Офис' })]);
  const moved = applyEdit(state, { op: 'place_room', chamber: 'Камера 1', x: 5 }).state;
  expect([corner(moved, 'Офис'), moved.activeId]).toEqual([{ x: 13, y: 1 }, state.activeId]);
  expect(() => applyEdit(state, { op: 'place_room', chamber: 'Камера 1', length: 10 })).toThrow(
    'Внутри «Камера 1» стоит «Офис» — сначала передвиньте или уменьшите его.',
  );
});
