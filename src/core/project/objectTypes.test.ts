import { expect, it } from 'vitest';
import { sampleRooms } from '../../../tools/objects/sampleProjects.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { syncLinks } from '../plan/links.ts';
import type { Chamber, ObjectTypeId, ProjectState, SiteKind } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import { surfaceOf } from '../room/surfaces.ts';
import { EMPTY_FORM, type NewProjectForm, projectFromWizard, validateNewProject } from './newProjectForm.ts';
import { changeObjectType, typeChangeText } from './objectTypes.ts';

const created = (answers: Partial<NewProjectForm>) =>
  projectFromWizard({ ...EMPTY_FORM, name: ' Юг ', city: 'орёл', ...answers });

it.each([
  { name: 'Юг', city: 'Орёл', errors: {} },
  { name: '  ', city: 'Орёл', errors: { name: 'Введите название проекта.' } },
  { name: ' СКЛАД ', city: 'Орёл', errors: { name: 'Проект с таким названием уже есть.' } },
  { name: 'Юг', city: 'Орёл-2', errors: { city: 'Выберите город из списка.' } },
])('checks "$name" in "$city"', ({ name, city, errors }) => {
  expect(validateNewProject({ ...EMPTY_FORM, name, city }, ['Склад '])).toEqual(errors);
});

it.each<{ type: ObjectTypeId; kind?: SiteKind; hall?: number[]; built: boolean; cold: boolean }>([
  // The one room of a new project is 12 × 6 m and stands in the corner of the plan.
  { type: 'inside', hall: [18, 12, 18, 12], built: false, cold: true },
  { type: 'outdoor', kind: 'reconstruction', built: true, cold: true },
  { type: 'warehouse', built: false, cold: true },
  { type: 'warehouse', kind: 'reconstruction', hall: [48, 24, 6, 12], built: false, cold: true },
  { type: 'dry', built: true, cold: false },
])('creates "$type" $kind', ({ type, kind = 'new', hall, built, cold }) => {
  const { meta, chambers, site, build, cost } = created({ type, kind });
  const { building } = site!;
  expect(building && [building.length, building.width, building.stepX, building.stepY]).toEqual(hall);
  expect(site!.kind).toBe(hall ? 'reconstruction' : 'new');
  expect([build!.enabled, build!.city]).toEqual([built, 'Орел']);
  expect(chambers.map(({ name, input }) => [name, isCooled(input), input.climate.region])).toEqual([
    [cold ? 'Камера 1' : 'Склад', cold, 'Орел'],
  ]);
  expect(meta).toMatchObject({ name: 'Юг', status: 'Расчёт', objectType: type });
  expect(cost!.choices).toEqual({});
  const [room] = workingChambers(chambers, site);
  const behindDoor = surfaceOf(room!.input, room!.input.door.wall ?? 'wallA')!.adjacentName;
  expect(behindDoor).toBe(hall && 'Зал здания');
});

it.each([
  { reach: 40, hall: 48 },
  { reach: 50.5, hall: 54 },
  { reach: 53, hall: 54 }, // exactly a metre to spare
  { reach: 53.2, hall: 60 },
])('puts rooms of $reach m into a hall of $hall m', ({ reach, hall }) => {
  const warehouse = created({ type: 'warehouse' });
  const [room] = warehouse.chambers as [Chamber];
  const chambers = syncLinks([{ ...room, place: { x: reach - room.input.room.length, y: 0 } }]);
  const inside = changeObjectType({ ...warehouse, chambers }, 'inside');
  expect(inside.site).toMatchObject({ kind: 'reconstruction', building: { length: hall, width: 24 } });
  const outside = changeObjectType(inside, 'outdoor');
  expect(outside.site).toEqual({ ...inside.site, kind: 'new' });
  expect(outside.build!.enabled).toBe(true);
  expect(changeObjectType(outside, 'inside').build!.enabled).toBe(false);
});

it('moves rooms into the building, not through its wall', () => {
  const warehouse = created({ type: 'warehouse' });
  const [room] = warehouse.chambers as [Chamber];
  const chambers = syncLinks([{ ...room, place: { x: -9, y: -2.5 } }]);
  const inside = changeObjectType({ ...warehouse, chambers }, 'inside');
  expect(inside.chambers[0]!.place).toMatchObject({ x: 0, y: 0 });
});

it('keeps the rooms without cold when the type changes back', () => {
  const chambers = syncLinks(sampleRooms(10));
  const warehouse: ProjectState = { ...created({}), chambers };
  const dry = changeObjectType(warehouse, 'dry');
  expect(dry.chambers.some(({ input }) => isCooled(input))).toBe(false);
  expect(dry.chambers.map(({ name }) => name)).toEqual(chambers.map(({ name }) => name));
  expect(changeObjectType(dry, 'warehouse').chambers).toBe(dry.chambers);
  expect(changeObjectType(dry, 'dry')).toBe(dry);
});

it('says what another type has changed', () => {
  const warehouse = created({ type: 'warehouse' });
  const change = (project: ProjectState, type: ObjectTypeId) => {
    const after = changeObjectType(project, type);
    return { after, text: typeChangeText(project, after) };
  };
  const dry = change(warehouse, 'dry');
  expect(dry.text).toBe(
    'Тип объекта изменён: помещения теперь без холода, строительная часть вошла в смету.',
  );
  expect(change(dry.after, 'warehouse').text).toMatch(/: помещения остались без холода \([^)]+\)\.$/);
  const inside = change(warehouse, 'inside');
  expect(inside.text).toBe('Тип объекта изменён: камеры стоят в существующем здании.');
  expect(change(inside.after, 'warehouse').text).toBeUndefined();
  expect(change(inside.after, 'outdoor').text).toBe(
    'Тип объекта изменён: строительная часть вошла в смету, камеры стоят на улице.',
  );
});
