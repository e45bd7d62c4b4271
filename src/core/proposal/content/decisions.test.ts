// How the proposal explains coolers, condensing units and options.
import { expect, it } from 'vitest';
import {
  PRICES,
  potatoes,
  project,
  proposalObjects,
  twoFreezers,
} from '../../../../tools/objects/proposalObjects.ts';
import { kpModelOf } from '../../project/derived.ts';
import type { EquipmentInput } from '../../records.ts';
import type { DecisionId } from './groups.ts';
import { motorVersionNote } from './unitNotes.ts';

/** The store of potatoes with other equipment, at another temperature. */
function modelWith(equipment: EquipmentInput = {}, tRoom = 4) {
  const store = potatoes();
  store.input.room.tRoom = tRoom;
  store.input.equipment = { ...store.input.equipment, ...equipment };
  return kpModelOf(project('', [store]), PRICES);
}

function card(id: DecisionId, equipment?: EquipmentInput, tRoom?: number) {
  return modelWith(equipment, tRoom).decisions.find((decision) => decision.id === id);
}

it('never boasts of a compressor that is too weak', () => {
  const { why, alt, brief } = card('compressor', { compressor: { brand: 'Bitzer', model: '2KES-05Y' } })!;
  expect(why).toContain('В этом режиме компрессор даёт 2,8 кВт, это на 71 % меньше нужного.');
  expect(alt).toBe('Нужное даёт 2DES: 10,6 кВт.');
  expect(brief).toBeUndefined();
});

it('counts the sizes of several compressors together', () => {
  const compressor = { brand: 'Bitzer', model: '2GES-2Y', count: 2 }; // of 5,6 kW, 9,6 are needed
  const { val, alt, brief } = card('compressor', { compressor })!;
  expect(val).toBe('2 × Bitzer 2GES-2Y, 0 °C / +43 °C');
  expect(alt).toMatch(/^Типоразмер 2 × 2HES-1Y даёт 9,5 кВт: меньше нужного\. Следующий /);
  expect(brief).toMatchObject({
    title: 'Компрессоры Bitzer 2GES-2Y: запас 15 %',
    alt: expect.stringMatching(/ 2 × \S+: 1\d,\d кВт, запас вырос бы до \d\d %\.$/),
  });
});

it.each([
  { what: 'the right motor', name: 'RSH4EC-6.2MP', t0: -5, why: /^Исполнение MP/, alt: /4 л\.с\. вместо 6/ },
  { what: 'the wrong motor', name: 'RSH4EC-6.2MP', t0: -30, why: undefined, alt: undefined },
  { what: 'a model of no catalogue', name: 'нет', t0: -5, why: undefined, alt: undefined },
])('explains $what', ({ name, t0, why, alt }) => {
  const note = motorVersionNote('RDL', name, t0);
  for (const [text, expected] of [
    [note.why, why],
    [note.alt, alt],
  ] as const) {
    if (expected) expect(text).toMatch(expected);
    else expect(text).toBeUndefined();
  }
});

it('holds the coolers against what catalogues rate them at', () => {
  const { val, alt, brief } = card('coolers')!;
  expect(val).toBe('1 × 9,4 кВт');
  // Rated at 8 K, here there are 4.
  expect(alt).toContain('при нашей ΔT 4 К отдал бы около 4,7 кВт');
  expect(brief?.alt).toBe(alt);
});

it.each([
  { what: 'far too small', model: 'SBE-62-140', title: /мощность в режиме камеры$/, alt: /^Нужное даёт SBE/ },
  { what: 'chosen for the regime', model: 'SBE-66-250L', title: /а не по номиналу$/, alt: /нужных|нужного/ },
])('explains a cooler $what', ({ model, title, alt }) => {
  const found = card('coolers', { cooler: { purpose: 'produce', catalogModel: model } })!;
  expect(found.title).toMatch(title);
  expect(found.alt).toMatch(alt);
});

it.each([
  { dtEvap: 5, rhRoom: 93, praised: true },
  { dtEvap: 8, rhRoom: 93, praised: false }, // the rule allows 5 K
  { dtEvap: 5, rhRoom: 60, praised: false }, // nobody needs so little
])('praises a difference of $dtEvap K at $rhRoom %: $praised', ({ dtEvap, rhRoom, praised }) => {
  const store = potatoes();
  Object.assign(store.input.room, { tRoom: 10, rhRoom });
  store.input.equipment = { ...store.input.equipment, dtEvap };
  const { decisions } = kpModelOf(project('', [store]), PRICES);
  expect(decisions.find(({ id }) => id === 'dt')!.brief !== undefined).toBe(praised);
});

it.each<{ tRoom: number; cooler: NonNullable<EquipmentInput['cooler']>; val: string; alt: RegExp }>([
  {
    tRoom: 4,
    cooler: { purpose: 'produce' },
    val: 'воздухом камеры 4 × 30 мин',
    alt: /^С ТЭНами прибавилось/,
  },
  { tRoom: -18, cooler: { purpose: 'frozen' }, val: 'ТЭНы 4 × 25 мин', alt: /^Шаг меньше 7 мм/ },
  { tRoom: -30, cooler: { purpose: 'blastFreeze' }, val: 'горячим газом 4 × 12 мин', alt: /^С ТЭНами \(/ },
  {
    tRoom: -18,
    cooler: { purpose: 'frozen', defrost: 'water' },
    val: 'водяная (оросительная)',
    alt: /была бы оттайка: электрическая \(ТЭНы\)\.$/,
  },
])('explains the defrost at $tRoom °C: $val', ({ tRoom, cooler, val, alt }) => {
  const found = card('defrost', { cooler }, tRoom)!;
  expect(found.val.startsWith(`${val}, шаг ламелей`)).toBe(true);
  expect(found.alt).toMatch(alt);
});

it('does not say that a warm room cannot thaw the fins where its purpose asks for heaters', () => {
  const { why } = card('defrost', { cooler: { purpose: 'blastChill' } }, 2)!;
  expect(why).toMatch(/^По назначению помещения «шоковое охлаждение» иней на ламелях снимают ТЭНы\./);
});

it('compares the place of one unit only where another wall would be worse', () => {
  expect(card('units')).toBeUndefined(); // coolers and unit could as well stand at the opposite wall
  const coolers = [{ wall: 'wallB', pos: 0.5 } as const];
  const { val, alt } = card('units', { coolers })!;
  // 1 m outside, 0,5 m inside, 4 m up and 1 m over the room
  expect(val).toBe('трасса 6,5 м');
  expect(alt).toMatch(/^У другой наружной стены трасса была бы 1\d(,\d)? м/);
});

it('gives no room the cooler of a more loaded one', () => {
  const rooms = twoFreezers();
  rooms[1]!.input.safetyFactor = 1.3;
  const { decisions } = kpModelOf(project('', rooms), PRICES);
  expect(decisions.find(({ id }) => id === 'coolers')!.val).toMatch(/^до \d × \d+,\d кВт$/);
});

it('tells what a common site for all units would cost', () => {
  const { decisions } = kpModelOf(project('', twoFreezers()), PRICES);
  const { title, alt } = decisions.find(({ id }) => id === 'units')!;
  expect(title).toBe('Отдельный агрегат на каждую камеру, у её наружной стены');
  // 13 m to 30,5 m along the rooms, 0,3 m across, 6 m up
  expect(alt).toBe(
    'Общая площадка для всех агрегатов даже в лучшем месте удлиняет трассу одной камеры из двух до 23,8 м вместо 7,5 м. Это больше меди, хладагента и потерь давления.',
  );
});

it('counts no frequency converter that the compressor does not allow', () => {
  const compressor = { brand: 'Danfoss', model: 'MTZ100' };
  const { decisions, skipped } = modelWith({ compressor, options: { inverter: true, eev: true } });
  const options = decisions.find(({ id }) => id === 'options')!;
  expect(options.title).toBe('Электронный ТРВ и зимний пуск');
  expect(options.why).toMatch(/^Электронный ТРВ включён инженером/);
  const titles = skipped.flatMap(({ rows }) => rows.map(({ title }) => title));
  expect(titles).toContain('Плавное регулирование производительности');
  expect(titles).not.toContain('Электронный ТРВ');
});

it('has in its title the options that it explains, and names the others after them', () => {
  const { decisions } = kpModelOf(project('', twoFreezers()), PRICES);
  const { title, why } = decisions.find(({ id }) => id === 'options')!;
  expect(title).toBe('Электронный ТРВ, зимний пуск и маслоотделитель');
  expect(why).toMatch(
    / от 7 кВт постоянных теплопритоков до 8 кВт в смену,.* Также в составе: отделитель жидкости\. Числа: на каждую камеру\.$/,
  );
});

it('says who left out an option that the rules ask for', () => {
  const { decisions, skipped } = modelWith({ options: { lowAmbient: false, heatRecovery: true } });
  expect(decisions.find(({ id }) => id === 'options')).toMatchObject({
    title: 'Рекуперация тепла',
    val: 'включена в состав',
  });
  const winter = skipped[0]!.rows.find(({ title }) => title === 'Зимний пуск')!;
  expect(winter.here).toBe('регулятор давления конденсации не включён; исключён инженером');
});

it('explains the leak detector of the machine room, and what stands outside', () => {
  const { decisions } = kpModelOf(proposalObjects()['пять разных и агрегатная']!, PRICES);
  const options = decisions.filter(({ id }) => id === 'options');
  expect(options.at(-1)).toMatchObject({
    title: 'Датчик утечки в агрегатной',
    val: '1 шт. под R507A, включён в состав',
  });
  expect(options[0]!.why).toContain('Конденсатор стоит на улице');
});
