import { expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { planWarehouse } from '../../placement/units.ts';
import type { ElementRef } from '../../plan/elementRef.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber, ChamberInput, ProjectState } from '../../records.ts';
import { isCooled } from '../../room/purpose.ts';
import { newMeta } from '../file/projectFile.ts';
import { applyDelete, deleteInfo, restoreSurface } from './deletes.ts';

const projectOf = (...rooms: Chamber[]): ProjectState => ({
  meta: newMeta(),
  chambers: syncLinks(rooms),
  activeId: rooms[0]!.id,
});
const alone = (changes: Partial<ChamberInput> = {}) => projectOf(room('А', [0, 0], [12, 6, 4], changes));
const pair = (changes: Partial<ChamberInput> = {}) =>
  projectOf(room('А', [0, 0], [12, 6, 4], changes), room('Б', [12, 0], [6, 6, 4]));
const delete_ = (project: ProjectState, ref: ElementRef) => {
  const result = applyDelete(project, ref);
  if ('error' in result) throw new Error(result.error);
  return result;
};
const coolersIn = ({ chambers, site }: ProjectState) =>
  planWarehouse(workingChambers(chambers, site)).plans.find(({ chamberId }) => chamberId === 'А')?.coolers ??
  [];

const PITCHED = { kind: 'shed', highM: 6, lowWall: 'wallA', eaveM: 0.25, vergeM: 0.1 } as const;

it.each<{ project: ProjectState; ref: ElementRef; label: string; note?: string; blocked?: string }>([
  {
    project: alone(),
    ref: { kind: 'chamber', id: 'А' },
    label: 'Удалить «А»',
    blocked: 'Это единственное помещение проекта.',
  },
  { project: pair(), ref: { kind: 'chamber', id: 'В' }, label: 'Удалить', blocked: 'Элемент уже удалён.' },
  {
    project: alone(),
    ref: { kind: 'door', id: 'А', i: 0 },
    label: 'Удалить дверь Д1 · А',
    note: 'последняя: своих дверей у помещения не останется; вернуть — «+ Добавить дверь» или Ctrl+Z',
  },
  {
    project: alone(),
    ref: { kind: 'door', id: 'А', i: 1 },
    label: 'Удалить дверь',
    blocked: 'Двери уже нет.',
  },
  {
    project: alone({ equipment: { cooler: { purpose: 'none' } } }),
    ref: { kind: 'unit', id: 'А' },
    label: 'Удалить агрегат',
    blocked: 'В камере нет холода.',
  },
  {
    project: alone({ roof: PITCHED }),
    ref: { kind: 'surface', id: 'А', s: 'ceiling' },
    label: 'Убрать кровлю · А из раскроя и сметы',
    note: 'в тепловом балансе остаётся; вернуть — на экране «Панели» или Ctrl+Z',
  },
  {
    project: alone({ panelsOff: ['wallA'] }),
    ref: { kind: 'surface', id: 'А', s: 'wallA' },
    label: 'Убрать стену А · А из раскроя и сметы',
    blocked: 'Уже убрано — вернуть на экране «Панели».',
  },
  {
    project: alone(),
    ref: { kind: 'surface', id: 'А', s: 'floor' },
    label: 'Убрать пол · А из раскроя и сметы',
    blocked: 'Пол не из панелей.',
  },
  {
    project: pair(),
    ref: { kind: 'surface', id: 'Б', s: 'wallA' }, // the first room of the list builds the common wall
    label: 'Убрать стену А · Б из раскроя и сметы',
    blocked: 'Панели этой стены ставит «А» — уберите стену там.',
  },
  {
    project: alone(),
    ref: { kind: 'line', key: 'panel|acc', title: 'Доборные элементы' },
    label: 'Удалить строку',
    blocked: 'Доборные элементы считаются процентом от панелей — задайте 0 % в «Наценки и работы».',
  },
  {
    project: alone(),
    ref: { kind: 'line', key: 'eq|1', title: 'щ'.repeat(49) },
    label: `Удалить «${'щ'.repeat(46)}…» из сметы и КП`,
    note: 'вернуть — в списке «Убраны» или Ctrl+Z',
  },
])('says before a delete: $label', ({ project, ref, label, note, blocked }) => {
  expect(deleteInfo(project, ref)).toEqual({ label, ...(note && { note }), ...(blocked && { blocked }) });
  if (blocked) expect(applyDelete(project, ref)).toEqual({ error: blocked });
});

it('deletes a room, and takes the first one in hand when it was the active one', () => {
  const project = pair();
  const { state, note } = delete_(project, { kind: 'chamber', id: 'А' });
  expect([state.chambers.map(({ id }) => id), state.activeId, note]).toEqual([['Б'], 'Б', 'Удалено «А».']);
  expect(delete_(project, { kind: 'chamber', id: 'Б' }).state.activeId).toBe('А');
  expect(project.chambers).toHaveLength(2);
});

it('takes coolers away one by one while the unit stays where it is, and the cold with the last one', () => {
  const coolers = [0.2, 0.5, 0.8].map((pos) => ({ wall: 'wallB' as const, pos }));
  const project = alone({ equipment: { coolers } });
  const third: ElementRef = { kind: 'cooler', id: 'А', i: 2 };
  expect(deleteInfo(project, third)).toEqual({ label: 'Удалить ВО3 · А', note: 'останется ВО: 2' });
  const { state, note } = delete_(project, third);
  expect(note).toBe('Удалён ВО3 в «А», осталось 2.');
  const { equipment } = state.chambers[0]!.input;
  expect(equipment).toMatchObject({ coolers: coolers.slice(0, 2), evaporators: 2 });
  const unitOf = ({ chambers, site }: ProjectState) =>
    planWarehouse(workingChambers(chambers, site)).plans[0]!.outdoor;
  expect(unitOf(state)).toMatchObject({ x: unitOf(project).x, y: unitOf(project).y });
  expect(applyDelete(state, third)).toEqual({ error: 'Элемент уже удалён.' }); // from the menu of before

  const one = delete_(state, { kind: 'cooler', id: 'А', i: 0 }).state;
  expect(coolersIn(one)).toHaveLength(1);
  const last = delete_(one, { kind: 'cooler', id: 'А', i: 0 });
  expect(last.note).toBe('«А» — без холода: последний ВО, агрегат и трасса удалены.');
  expect(isCooled(last.state.chambers[0]!.input)).toBe(false);
  expect(last.state.chambers[0]!.input.equipment).not.toHaveProperty('coolers');
});

it('takes surfaces and estimate lines out, each once, and puts a surface back', () => {
  const wall: ElementRef = { kind: 'surface', id: 'А', s: 'wallC' };
  const { state, note } = delete_(alone(), wall);
  expect([named(state.chambers, 'А').input.panelsOff, note]).toEqual([
    ['wallC'],
    '«А»: стена В убрана из раскроя, сметы и КП.',
  ]);
  expect(restoreSurface(state, 'А', 'wallC').chambers[0]!.input).not.toHaveProperty('panelsOff');
  const line: ElementRef = { kind: 'line', key: 'eq|1', title: 'Щит' };
  const hidden = delete_(delete_(alone(), line).state, line).state;
  expect(hidden.cost!.kp.hidden).toEqual(['eq|1']);
});
