/*
 * Drives the assistant's tools through `runTool` and checks what the model gets back, what goes
 * out as edit events and what becomes of the project. A context holds the project in memory, and
 * `edit_project` changes it there, so a later call with the same context sees the outcome of the
 * earlier ones. The tests therefore build a fresh context wherever they need an untouched project.
 * Besides single edits they cover how names find rooms within a list, when a price stops counting,
 * and how bad input is refused.
 */
import { expect, it } from 'vitest';
import { choiceBy, randomFrom } from '../../tools/objects/randomPlans.ts';
import { room } from '../../tools/objects/testRooms.ts';
import { payloadOf } from '../../tools/testing/testAssistant.ts';
import { openPast } from './archive/past.ts';
import { configOf } from './config.ts';
import type { EditEvent } from './messages.ts';
import type { ToolContext } from './toolSpec.ts';
import { runTool } from './tools.ts';

/** Never asked. */
const past = openPast(configOf());

/**
 * The returned `events` is the same array that `onEdit` pushes into, so a test can read it after
 * the call to see what was sent out.
 */
function contextOf(...rooms: Parameters<typeof payloadOf>): ToolContext & { events: EditEvent[] } {
  const events: EditEvent[] = [];
  return { project: payloadOf(...rooms), past, events, onEdit: (event) => events.push(event) };
}
const alone = () => contextOf({ ...room('c1', [0, 0], [12, 6, 4]), name: 'Камера 1' });
/**
 * Gives back the parsed content alone. A test that needs `isError` has to call `runTool` itself.
 */
const edit = (context: ToolContext, ...edits: object[]) =>
  JSON.parse(runTool('edit_project', { edits }, context).content);

it('makes what it can of a list, and every edit names its room', () => {
  const context = alone();
  // Four of the seven go through: the room at x = 12, its temperature, the lead time and the new
  // name. The new room takes x from 12 to 18, so the one asked for at x = 14 runs into it.
  const { applied, errors, q0_kw } = edit(
    context,
    { field: 'room.length' },
    { action: 'add_room', kind: 'chamber', x: 12, y: 0, length: 6, width: 6 },
    { action: 'add_room', kind: 'chamber', x: 14, y: 0, length: 6, width: 6 },
    { action: 'add_room', kind: 'corridor', width: 2 },
    { field: 'room.tRoom', value: -18, chamber: 'камера 2' },
    { action: 'kp', field: 'leadTime', value: '5–6 недель' },
    { action: 'rename_chamber', chamber: '2', value: 'Мясо' },
  );
  expect(applied).toBe(4);
  // `index` is the place in the list as sent, but the errors are not sorted by it: edits that lack
  // arguments (0 and 3) come before the one whose place turned out to be taken (2).
  expect(errors).toEqual([
    { index: 0, error: 'set: нужны field и value.' },
    { index: 3, error: 'add_room: нужны length и width, м.' },
    { index: 2, error: expect.stringMatching(/^Место занято помещением «Камера 2»/) },
  ]);
  // The later edits named the new room "камера 2" and "2", yet their ops carry the id it got from
  // `add_room`, which still holds after the renaming.
  const [{ ops }] = context.events as [EditEvent];
  const { id } = ops[0]!;
  expect(id).toBeTruthy();
  expect(ops.map(({ op, chamber }) => [op, chamber])).toEqual([
    ['add_room', undefined],
    ['set', id],
    ['kp', undefined],
    ['rename_chamber', id],
  ]);
  // The added room had no load before, hence null, and it is listed under the name it has after
  // the whole list.
  expect(q0_kw).toEqual([
    { chamber: 'Камера 1', before: expect.any(Number), after: expect.any(Number) },
    { chamber: 'Мясо', before: null, after: expect.any(Number) },
  ]);
  expect(context.project).toMatchObject({ cost: null, cost_note: expect.stringContaining('Стоимость') });
});

it('tells of a success only where there is one, and what it has brought about', () => {
  const context = alone();
  const key = 'eq|Камера 1|1';
  context.project!.kp = { lines: [{ key, title: 'Агрегат' }] };
  const line = (field: string, value: string) => ({ action: 'kp', field, value });
  const refused = edit(context, line('line.hide', 'Монтаж панелей и дверей'));
  expect(refused).toMatchObject({ applied: 0, warnings: [], note: 'Ничего не изменено.' });
  expect(refused.errors[0].error).toMatch(
    /^Нет строки состава с ключом «Монтаж.*Строки: eq\|Камера 1\|1 \(Агрегат\)\.$/,
  );
  // The same line is accepted by its key, where the title-like text above was refused with a list
  // of the keys that exist.
  expect(edit(context, line('line.hide', key), line('line.show', key)).applied).toBe(2);

  edit(context, { action: 'add_room', name: 'Новая', length: 3, width: 3 });
  // At (1, 1) the 3 × 3 m room stands inside the 12 × 6 m one, which brings the warning about its
  // height.
  const { warnings } = edit(context, { action: 'place_room', chamber: 'Новая', x: 1, y: 1 });
  const lower = expect.objectContaining({ code: 'roomNotLower', where: 'Новая · Планировка' });
  expect(warnings).toContainEqual(lower);
  // Neither room has moved, but the warning is not repeated, because this edit did not cause it.
  expect(edit(context, { field: 'room.tRoom', value: 3 }).warnings).not.toContainEqual(lower);
});

// The number is matched with the name, not the position: with "Цех" first, "Камера 2" is third in
// the list. "3" finds nothing although there are three rooms, so two changes remain, in the order
// of the edits.
it('takes "2" for chamber 2, wherever it stands in the list', () => {
  const office = { ...room('c0', [12, 0], [6, 6, 4], { existingRoom: true }), name: 'Цех' };
  const chambers = [1, 2].map((n) => ({ ...room(`c${n}`, [0, 6 * n], [6, 6, 4]), name: `Камера ${n}` }));
  const context = contextOf(office, ...chambers);
  const { changes } = edit(
    context,
    ...['2', '1', '3'].map((chamber) => ({ field: 'room.tRoom', value: 7, chamber })),
  );
  expect(changes.map(({ chamber }: { chamber: string }) => chamber)).toEqual(['Камера 2', 'Камера 1']);
  expect(JSON.parse(runTool('get_project', {}, context).content).open_chamber).toBe('Цех');

  // "Склад 20" comes first and contains a 2, but the whole number has to match.
  const named = ['Склад 20', 'Камера 2'].map((name, i) => ({ ...room(name, [0, 6 * i], [6, 6, 4]), name }));
  const trace = JSON.parse(runTool('get_load_trace', { chamber: '2' }, contextOf(...named)).content);
  expect(trace.chamber).toBe('Камера 2');
});

/**
 * Ids follow the position (c1, c2, …), and the rooms lie 6 m apart along y, so they touch without
 * overlapping.
 */
const rooms = (...names: string[]) =>
  names.map((name, i) => ({ ...room(`c${i + 1}`, [0, 6 * i], [6, 6, 4]), name }));

// Removing rooms renumbers those that are left: c4, read as "Камера 4", ends up as "Камера 2". The
// third edit still means the removed c2, so it must fail rather than cool c4 by mistake.
it('means by a name the room that had it when the project was read', () => {
  const three = () => contextOf(...rooms('Камера 1', 'Камера 2', 'Камера 3', 'Камера 4'));
  const removed = three();
  const answer = edit(
    removed,
    { action: 'remove_chamber', chamber: 'Камера 2' },
    { action: 'remove_chamber', chamber: '3' },
    { field: 'room.tRoom', value: -22, chamber: 'Камера 2' },
  );
  expect(removed.project!.raw.chambers.map(({ id }) => id)).toEqual(['c1', 'c4']);
  // Taken from a fresh context, since the project in `removed` has already changed. It is the load
  // of c4 before the edits.
  const { q0_kw: last } = three().project!.chambers[3]!;
  expect(answer).toMatchObject({
    changes: [{ chamber: 'Камера 2' }, { chamber: 'Камера 3' }],
    renamed: { 'Камера 4': 'Камера 2' },
    q0_kw: [{}, { chamber: 'Камера 2', before: last }],
    errors: [
      {
        index: 2,
        error: 'Помещение «Камера 2» удалено этими же правками. Помещения теперь: Камера 1, Камера 2.',
      },
    ],
  });

  // What the edits themselves have named goes by that name.
  const context = contextOf(...rooms('Склад', 'Камера 2'));
  // The new room gets the name "Камера 3" without being given one, and the last edit can use it at
  // once. No edit touches the middle room, so it keeps its 2 °C.
  const { errors } = edit(
    context,
    { action: 'rename_chamber', chamber: 'Склад', value: 'Мясо' },
    { field: 'room.tRoom', value: 1, chamber: 'мясо' },
    { action: 'add_room', kind: 'chamber', length: 6, width: 6 },
    { field: 'room.tRoom', value: 3, chamber: 'Камера 3' },
  );
  expect(errors).toEqual([]);
  expect(context.project!.raw.chambers.map(({ input }) => input.room.tRoom)).toEqual([1, 2, 3]);
});

// Edits of rooms named as they were first read do in one call what they do one by one, with rooms named by their ids.
it.each([1, 2, 3, 4, 5, 6])('makes a list of edits as it would make each alone: seed %i', (seed) => {
  // Seeded, so a failing case can be run again with the same lists.
  const random = randomFrom(seed);
  const pick = choiceBy(random);
  for (let n = 0; n < 10; n++) {
    const read = rooms(...['Камера 1', 'Мясо', 'Камера 3', 'Камера 4', 'Камера 5']);
    const edits = Array.from({ length: 5 }, () => {
      const { id, name } = pick(read);
      const about = pick([
        { action: 'remove_chamber' },
        { action: 'rename_chamber', value: `Склад ${random(100)}` },
        { field: 'room.tRoom', value: random(10) },
        { field: 'room.height', value: 3 + random(5) },
      ]);
      // Both forms share one `about`, so they differ only in how they name the room. The same room
      // may be picked again after its removal; both ways must then leave the project alike.
      return [
        { ...about, chamber: name },
        { ...about, chamber: id },
      ] as const;
    });
    const atOnce = contextOf(...read);
    edit(atOnce, ...edits.map(([byName]) => byName));
    // Here each call reads the project anew, and names may have shifted by then. Ids do not, which
    // makes this the reference for the single call.
    const oneByOne = contextOf(...read);
    for (const [, byId] of edits) edit(oneByOne, byId);
    expect(atOnce.project!.raw.chambers).toEqual(oneByOne.project!.raw.chambers);
  }
});

it('shows the edited project to the tools that follow', () => {
  const context = alone();
  edit(context, { field: 'room.tRoom', value: -18 });
  const project = JSON.parse(runTool('get_project', {}, context).content);
  expect(project.chambers[0].t_room_c).toBe(-18);
  const trace = (chamber: string, load?: string) =>
    JSON.parse(runTool('get_load_trace', { chamber, load }, context).content);
  // Part of a name in lower case is enough for a room, and the load must equal the figure that
  // `get_project` gives.
  expect(trace('кам', 'walls')).toMatchObject({
    chamber: 'Камера 1',
    loads: [{ kw: project.chambers[0].loads_kw['Через ограждения'] }],
  });
  // Every plain object inherits a `constructor`, so a careless lookup by name would find something
  // here.
  expect(trace('constructor')).toEqual({
    error: 'Нет камеры «constructor». Камеры с холодом: Камера 1.',
  });
  // Unlike room names, the keys of loads are case-sensitive.
  expect(trace('Камера 1', 'Walls').error).toMatch(/^Нет статьи «Walls». Есть: walls \(Через ограждения\), /);
});

// The summary keeps the old lead, while the new text appears under `settings_now` with the basis
// of the proposal it was written for.
it('keeps the price and marks the proposal as written before, when only the proposal was edited', () => {
  const context = alone();
  context.project!.kp = { basis: 'b1', lead: 'Было' };
  edit(context, { action: 'kp', field: 'pitch.lead', value: 'Склад для мяса.' });
  expect(context.project).not.toHaveProperty('cost_note');
  expect(context.project!.kp).toMatchObject({
    lead: 'Было',
    after_edits_note: 'Сводка КП выше — до правок этого ответа; текущие настройки КП — settings_now.',
    settings_now: { pitch: { lead: 'Склад для мяса.', by: 'ai', basis: 'b1' } },
  });
});

// The first edit changes the price, through an extra of 90 000 or a longer room. The second would
// not do so by itself, and must not bring the old price back or soften the note.
it('never passes a price off as today’s that an edit of the turn has changed', () => {
  const delivery = { action: 'kp', field: 'extra', value: { title: 'Доставка', price: 90_000 } };
  for (const first of [delivery, { field: 'room.length', value: 24 }]) {
    const context = alone();
    Object.assign(context.project!, { cost: { total_with_vat_rub: 1 }, kp: { basis: 'b1' } });
    edit(context, first);
    edit(context, { action: 'kp', field: 'leadTime', value: '5 недель' });
    expect(context.project).toMatchObject({
      cost: null,
      cost_note: expect.stringMatching(/^Стоимость изменится/),
      kp: { after_edits_note: expect.stringContaining('цифры КП обновятся') },
    });
  }
});

// These break the form of the call, so nothing is applied and no event goes out. A room may be
// left out of an edit, but not given as null.
it.each([
  { edits: [], problem: /^edits: / },
  { edits: Array(61).fill({ field: 'room.length', value: 5 }), problem: /^edits: / },
  { edits: [{ field: 'room.length', value: 5, chamber: null }], problem: /^edits\.0\.chamber: / },
])('refuses a list it cannot read as a whole: $problem', ({ edits, problem }) => {
  const context = alone();
  const { content, isError } = runTool('edit_project', { edits }, context);
  expect(isError).toBe(true);
  expect(JSON.parse(content).INVALID_INPUT).toEqual([expect.stringMatching(problem)]);
  expect(context.events).toEqual([]);
});

// A null value, unlike a null room, passes the check of the form and fails as a single edit with
// its own index.
it('refuses single values that no field takes', () => {
  const { errors, applied } = edit(alone(), { field: 'room.length', value: null }, { action: 'add_chamber' });
  expect({ applied, errors }).toEqual({
    applied: 0,
    errors: [
      { index: 0, error: 'set: value — число, строка или да/нет.' },
      { index: 1, error: 'add_chamber: нужна стена wall.' },
    ],
  });
});

// `constructor` is again a name that plain objects inherit. An archive that has not been built is
// explained in the content without counting as an error.
it('tells the model of tools that are not there, arguments cut short, and a project that is missing', () => {
  const nothing: ToolContext = { project: undefined, past, onEdit: () => {} };
  expect(runTool('constructor', {}, nothing)).toEqual({
    content: 'Нет инструмента constructor',
    isError: true,
  });
  expect(runTool('search_kp', { INVALID_JSON: '{"query": "мя' }, nothing).isError).toBe(true);
  expect(edit(nothing, { field: 'room.length', value: 5 }).error).toMatch(/^Проект не передан: правки/);
  expect(runTool('get_kp_project', { project: '2025-019' }, nothing)).toMatchObject({
    content: expect.stringContaining('База архива КП не собрана: '),
    isError: false,
  });
});
