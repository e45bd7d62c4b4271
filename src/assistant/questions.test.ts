// Eleven questions of an engineer, each from his project and back to it. The stand-in makes the calls that a sensible
// model makes with the guide, the project and the tools alone: every one ends well, or in a refusal that is true.
import { join } from 'node:path';
import { expect } from 'vitest';
import { answerBatches, makeArchive } from '../../tools/objects/madeUpArchive.ts';
import { PRICES, project as projectOf } from '../../tools/objects/proposalObjects.ts';
import { named, room, surface } from '../../tools/objects/testRooms.ts';
import type { Block, ServiceRequest, Step } from '../../tools/testing/aiStandIn.ts';
import { it as base, textOfAnswer } from '../../tools/testing/testAssistant.ts';
import { estimateOf } from '../core/project/derived.ts';
import { newProject } from '../core/project/file/projectFile.ts';
import type { ProjectState } from '../core/records.ts';
import { productLoad } from '../core/room/defaultInput.ts';
import { assistantEdits } from '../page/project/assistantEdits.ts';
import { projectHistory } from '../page/project/projectHistory.ts';
import { poll } from './archive/answers.ts';
import { batchClient } from './archive/batchClient.ts';
import { allTexts, submit } from './archive/batches.ts';
import { readArchive } from './archive/job.ts';
import { openPast } from './archive/past.ts';
import { configOf } from './config.ts';
import { SYSTEM_PROMPT } from './guide.ts';

/** Gives its calls one after another, gets what each tool says, and ends with its answer. */
// biome-ignore lint/suspicious/noExplicitAny: a model reads whatever the tools give.
type Model = Generator<[tool: string, input?: object], string, any>;

/**
 * `results` is counted by calls, not by edits: with `get_project` first and `edit_project` second,
 * the answer of the edits is `results[1]`.
 */
interface Played {
  answer: string;
  /** What the tools gave, in the order of the calls. */
  // biome-ignore lint/suspicious/noExplicitAny: as the model reads it.
  results: any[];
  /** The open project behind the answer. */
  after: ProjectState;
}

const it = base.extend<{ play: (project: ProjectState, question: string, model: Model) => Promise<Played> }>({
  // Joins three sides: the service under test, a generator in the place of the model, and the
  // page's own code for the project. Edits agreed by the service are carried out on the page too,
  // so `after` is what the user would have.
  play: async ({ service: { ai, ask } }, use) => {
    await use(async (project, question, model) => {
      const history = projectHistory(project);
      // Works on the same `history` that `after` is read from at the end; with another one the
      // edits would be lost to the test.
      const edits = assistantEdits(
        { history, getStatus: () => ({ link: null, waitingFor: '', opened: 1 }) },
        { prices: () => PRICES, brand: () => ({}), ask: async () => true, say: () => {} },
      );
      const results: Played['results'] = [];
      // Called for a request of the service to the model, and answers it with the next step of the
      // generator.
      ai.otherwise = ({ messages }: ServiceRequest): Step => {
        const { content } = messages.at(-1)!;
        // A tool's result comes back as the first block of the last message. One block is enough,
        // since a step below makes a single call. The question itself carries no such result, so
        // nothing is recorded for it.
        const result = Array.isArray(content) ? (content[0] as Block).content : undefined;
        if (result !== undefined) results.push(JSON.parse(result as string));
        // The generator gets the latest result as the value of its `yield`. On the first call
        // there is none, and a generator ignores the argument of its first `next` anyway.
        const { done, value } = model.next(results.at(-1));
        // A returned string ends the turn as the answer; a yielded pair becomes a call, with an
        // empty input where the pair has just a name.
        return done ? { text: value } : { tools: [{ name: value[0], input: value[1] ?? {} }] };
      };
      // The payload is made once, before the question. Later calls of the same turn see earlier
      // edits through the service, not through the page.
      const events = await ask(question, { project: edits.assistantPayload('1') });
      // The page carries out the edits after the turn is over, and has to accept all that the
      // service let through. An edit refused by the service shows up in `results` instead.
      for (const event of events) {
        if (event.type !== 'edit') continue;
        expect(edits.applyAssistantEdits('1', event.ops).errors).toEqual([]);
      }
      // A turn that failed ends with another event, and must not pass for an answer.
      expect(events.at(-1)).toMatchObject({ type: 'done' });
      return { answer: textOfAnswer(events), results, after: history.get().present };
    });
  },
});

/**
 * Puts all its edits into one call. The `index` of an error is the place in this list, counted
 * from 0.
 */
const edit = (...edits: object[]): [string, object] => ['edit_project', { edits }];

/** Two freezers and a store of apples in a row; the second one is open. */
function warehouse(): ProjectState {
  // `as const` keeps "frozen" a literal type instead of any string.
  const frozen = { tRoom: -18, equipment: { cooler: { purpose: 'frozen' } } } as const;
  // Masses are in kilograms: 60 t of apples in store.
  const apples = productLoad('usda:apple', { storedMass: 60_000, mass: 6000, tIn: 12, tOut: 1 });
  // The corner comes first, then the sizes. Rooms 12 m long at x = 0, 12 and 24 share their walls,
  // and the row ends at x = 36, where a further room would go.
  const project = projectOf('Склад', [
    room('Камера 1', [0, 0], [12, 6, 4], frozen),
    room('Камера 2', [12, 0], [12, 6, 4], frozen),
    room('Камера 3', [24, 0], [12, 6, 4], { tRoom: 1, products: [apples] }),
  ]);
  // An edit without a chamber falls on the open one, and `open_chamber` names it.
  return { ...project, activeId: 'Камера 2' };
}

it('makes chamber 3 a freezer, and knows where a second door is added', async ({ play }) => {
  const { after, results } = await play(
    warehouse(),
    'Сделай камеру 3 морозильной на −18 и поставь в неё вторую дверь.',
    (function* (): Model {
      yield ['get_project'];
      // The chamber is given by its number alone. The last edit aims at a door that does not exist
      // and has to be refused without taking the first two with it.
      yield edit(
        { field: 'purpose', value: 'frozen', chamber: '3' },
        { field: 'room.tRoom', value: -18, chamber: '3' },
        { field: 'door.width', value: 1.2, chamber: '3', target: 2 },
      );
      return 'Камера 3 — морозильная. Вторую дверь добавьте на этапе «Ограждения и панели».';
    })(),
  );
  expect(named(after.chambers, 'Камера 3').input).toMatchObject({
    room: { tRoom: -18 },
    equipment: { cooler: { purpose: 'frozen' } },
  });
  expect(results[1].errors).toEqual([{ index: 2, error: expect.stringMatching(/^Нет двери №2/) }]);
  // The model can send the user to the right stage because the guide names it; this fails when the
  // guide loses that line.
  expect(SYSTEM_PROMPT).toContain('«Ограждения и панели» — новые двери');
});

it('explains the price with the sums of the proposal', async ({ play }) => {
  const project = warehouse();
  const { answer, results } = await play(
    project,
    'Почему так дорого?',
    (function* (): Model {
      const { price } = yield ['get_kp'];
      // Sorts the recorded result in place, so `results[0]` has its blocks in the new order as
      // well. The sums below do not depend on it.
      const [most] = price.blocks.sort(
        (a: { sale_rub: number }, b: { sale_rub: number }) => b.sale_rub - a.sale_rub,
      );
      // The answer does not use this result; the check of `cost` below does.
      yield ['get_project'];
      return `${most.title}: ${most.sale_rub} из ${price.total_with_vat_rub} ₽`;
    })(),
  );
  // The expected sum is calculated straight from the project with the same prices, past the tools.
  const gross = Math.round(estimateOf(project, PRICES).res.saleGross);
  expect(answer).toMatch(new RegExp(`^Панели и двери: \\d+ из ${gross} ₽$`));
  const [{ price }, { cost }] = results;
  const sum = (values: number[]) => values.reduce((a, b) => a + b, 0);
  // Rounded parts must add up to the rounded total to the rouble, or the user would find sums that
  // disagree.
  expect(sum(price.blocks.map((block: { sale_rub: number }) => block.sale_rub))).toBe(gross);
  expect(
    sum([...Object.values<number>(cost.sale_by_section_rub), ...Object.values<number>(cost.works_rub)]),
  ).toBe(gross);
});

it('does not choose compressors, and says where that is done', async ({ play }) => {
  const project = warehouse();
  const { after, results } = await play(
    project,
    'Поставь винтовые компрессоры у всех.',
    (function* (): Model {
      yield edit({ field: 'equipment.compressor.type', value: 'винтовой' });
      return 'Тип компрессора выбирают на этапе «Оборудование».';
    })(),
  );
  expect(results[0]).toMatchObject({ applied: 0, note: 'Ничего не изменено.' });
  // `toBe` asks for the very same object: a refused edit must not even leave an equal copy as the
  // present state.
  expect(after).toBe(project);
  expect(SYSTEM_PROMPT).toContain('«Оборудование» — тип компрессора');
});

it('fills in a chamber from its terms of reference', async ({ play }) => {
  const { after, results } = await play(
    newProject(),
    'Заполни камеру: 12×6×4,5 м, хранение яблок 60 т, Краснодар, стены 100 мм PIR.',
    (function* (): Model {
      yield ['get_project'];
      // No edit names a chamber, for a new project has one and it is open. Units are converted by
      // the model: 60 t become 60 000 kg, while 100 mm stay as they are. Length and width go
      // through `place_room`, the height through a field.
      yield edit(
        { field: 'city', value: 'Краснодар' },
        { field: 'product', value: 'яблоки' },
        { field: 'mode', value: 'хранение' },
        { field: 'product.storedMass', value: 60_000 },
        { action: 'place_room', length: 12, width: 6 },
        { field: 'room.height', value: 4.5 },
        { field: 'surface.insulationMaterial', value: 'Сэндвич-панель PIR', target: 'walls' },
        { field: 'surface.insulationMm', value: 100, target: 'walls' },
      );
      return 'Готово.';
    })(),
  );
  // Eight edits were sent and eight count as applied, without a warning from the calculation.
  expect(results[1]).toMatchObject({ applied: 8, errors: [], warnings: [] });
  const { input } = after.chambers[0]!;
  expect(input).toMatchObject({
    room: { length: 12, width: 6, height: 4.5 },
    climate: { region: 'Краснодар' },
    products: [{ key: 'usda:apple', storedMass: 60_000 }],
  });
  // "walls" stands for several surfaces; one of them, `wallC`, is looked at here.
  expect(surface(after.chambers, 'c1', 'wallC').layers.at(-1)).toMatchObject({ thicknessMm: 100 });
});

it('shows what the load of a chamber is made of', async ({ play }) => {
  const { answer, results } = await play(
    warehouse(),
    'Почему у камеры 2 такая большая нагрузка?',
    (function* (): Model {
      // The question names the chamber, yet the name is taken from the project, in the spelling
      // that the traces use.
      const { open_chamber: chamber } = yield ['get_project'];
      const { loads } = yield ['get_load_trace', { chamber }];
      const [most] = loads.sort((a: { kw: number }, b: { kw: number }) => b.kw - a.kw);
      // The last step of the largest load, which the check below expects to be a formula with a
      // number after "=".
      return `${chamber}, ${most.title}: ${most.steps.at(-1)}`;
    })(),
  );
  expect(answer).toMatch(/^Камера 2, \S.*: \S.* = .*\d/);
  expect(results[1].loads.map(({ id }: { id: string }) => id)).toContain('infiltration');
});

it('writes the advantages and the time of delivery into the proposal', async ({ play }) => {
  const benefits = [{ title: 'Запас на жару', text: 'Мощность посчитана на летние +31 °C Краснодара.' }];
  const { after, results } = await play(
    warehouse(),
    'Продумай преимущества этого КП и впиши их. Срок поставки поставь 5–6 недель.',
    (function* (): Model {
      const { limits } = yield ['get_kp'];
      // Keeps to the limit that the tool reports. Should the text ever be too long, no edit is
      // made and the checks below fail for want of a second result.
      if (benefits[0]!.text.length > limits.pointText) return 'Слишком длинно.';
      yield edit(
        { action: 'kp', field: 'pitch.benefits', value: benefits },
        { action: 'kp', field: 'leadTime', value: '5–6 недель' },
      );
      return 'Вписал.';
    })(),
  );
  expect(results[1].errors).toEqual([]);
  // `by` was not among the edits: the editor adds it to mark whose words these are.
  expect(after.cost!.kp).toMatchObject({ pitch: { benefits, by: 'ai' }, leadTime: '5–6 недель' });
});

it('changes the ceilings of all freezers, and of no other room', async ({ play }) => {
  const { after } = await play(
    warehouse(),
    'Потолки 150 мм во всех морозильных.',
    (function* (): Model {
      const { chambers } = yield ['get_project'];
      // Takes the two rooms at −18 and leaves the store of apples at +1.
      const freezers = chambers.filter(({ t_room_c: t }: { t_room_c: number }) => t <= -10);
      // One edit for a freezer, with its chamber named: without the name all of them would fall on
      // the open one.
      yield edit(
        ...freezers.map(({ name }: { name: string }) => ({
          field: 'surface.insulationMm',
          value: 150,
          target: 'ceiling',
          chamber: name,
        })),
      );
      return 'Готово.';
    })(),
  );
  const ceilings = after.chambers.map(
    ({ name }) => surface(after.chambers, name, 'ceiling').layers.at(-1)!.thicknessMm,
  );
  // The third room keeps a thickness of its own; what matters is that it did not become 150.
  expect(ceilings.map((mm) => mm === 150)).toEqual([true, true, false]);
});

it('adds the delivery to the proposal, and does not pretend to take the installation out', async ({
  play,
}) => {
  const { after, results } = await play(
    warehouse(),
    'Убери из КП монтаж, добавь доставку за 50 000 ₽ и скидку 20 000 ₽, всё без НДС.',
    (function* (): Model {
      const { price } = yield ['get_kp'];
      // Cuts a piece out of the blocks from "Монтаж" to the next colon. It is no key of a line,
      // just what a model might take for one.
      const installation = /Монтаж[^:]*/.exec(JSON.stringify(price.blocks))![0];
      // A discount is an extra line with a negative price. The first edit is to fail, the other
      // two are to go through.
      yield edit(
        { action: 'kp', field: 'line.hide', value: installation },
        { action: 'kp', field: 'extra', value: { title: 'Доставка', price: 50_000 } },
        { action: 'kp', field: 'extra', value: { title: 'Скидка', price: -20_000 } },
      );
      return 'Доставку и скидку добавил. Ставки монтажа — на этапе «Смета и КП».';
    })(),
  );
  // The stage named in the refusal comes from `unknownLine`, and tells the user where the rates of
  // installation are changed.
  expect(results[1].errors).toEqual([{ index: 0, error: expect.stringContaining('«Наценки и работы»') }]);
  expect(after.cost!.kp.extra!.map(({ title, price }) => [title, price])).toEqual([
    ['Доставка', 50_000],
    ['Скидка', -20_000],
  ]);
  // Without that refusal the made-up key would be stored as hidden, and the model would report a
  // success.
  expect(after.cost!.kp.hidden ?? []).toEqual([]);
});

it('adds a chamber for fish, by the names that the catalogue has', async ({ play }) => {
  const { after, results } = await play(
    warehouse(),
    'Нужна ещё камера под рыбу.',
    (function* (): Model {
      yield ['get_project'];
      // The room is made although its product is refused, and it is there for the next call. No
      // kind or place is given, so it goes to the right of the others.
      const { errors } = yield edit(
        { action: 'add_room', name: 'Рыба', length: 6, width: 6, height: 4 },
        { field: 'product', value: 'мороженая рыба', chamber: 'Рыба' },
      );
      // The refusal suggests names of the catalogue. The pattern wants something after "Рыба"
      // inside the quotes, so the bare name of the chamber does not match.
      const [, name] = /«(Рыба[^»]+)»/.exec(errors[0].error)!;
      yield edit({ field: 'product', value: name, chamber: 'Рыба' });
      return `Добавил камеру, продукт — «${name}»: проверьте.`;
    })(),
  );
  expect(results[2]).toMatchObject({ applied: 1, errors: [] });
  // x = 36 is the end of the row: the last room begins at 24 and is 12 long.
  expect(named(after.chambers, 'Рыба')).toMatchObject({
    at: { x: 36, y: 0 },
    input: { products: [{ name: 'Рыба жирная' }] },
  });
});

it('lays out a warehouse from nothing, without a room in the way of another', async ({ play }) => {
  const { after, results } = await play(
    newProject(),
    'Склад с нуля: морозильная 12×6, охлаждаемая 12×6, между ними коридор 3 м, Казань.',
    (function* (): Model {
      yield ['get_project'];
      // Along y the rooms follow without a gap: the freezer takes 0 to 6, the corridor 6 to 9, the
      // second chamber 9 to 15. The first is moved and not added, as a new project already has it.
      // Edits are carried out in order, so the last one can name a room added above it; the
      // corridor counts as the second room, which makes this one "Камера 3".
      yield edit(
        { field: 'city', value: 'Казань' },
        { action: 'place_room', chamber: '1', x: 0, y: 0, length: 12, width: 6 },
        { action: 'add_room', kind: 'corridor', x: 0, y: 6, length: 12, width: 3 },
        { action: 'add_room', kind: 'chamber', x: 0, y: 9, length: 12, width: 6 },
        { field: 'product', value: 'Говядина постная', chamber: '1' },
        { field: 'purpose', value: 'frozen', chamber: '1' },
        { field: 'room.tRoom', value: -18, chamber: '1' },
        { field: 'room.tRoom', value: 2, chamber: 'Камера 3' },
      );
      return 'Готово.';
    })(),
  );
  expect(results[1].errors).toEqual([]);
  // Other warnings may come up for a project so bare; those about the layout may not.
  expect(results[1].warnings.filter(({ where }: { where: string }) => where.includes('Планировка'))).toEqual(
    [],
  );
  // The corridor was given no temperature, so its number is left open.
  expect(after.chambers.map(({ name, input }) => [name, input.room.tRoom])).toEqual([
    ['Камера 1', -18],
    ['Коридор', expect.any(Number)],
    ['Камера 3', 2],
  ]);
});

it('finds what was installed in such a chamber before, and for how much', async ({
  play,
  service: { ai, config },
}) => {
  const question = 'Найди наши КП с похожими агрегатами для этой камеры. Что ставили и по какой цене?';
  // A function and not a generator at hand, because a generator runs once and the question is
  // asked twice.
  const model = function* (): Model {
    const { open_chamber, chambers } = yield ['get_project'];
    const { t_room_c, q0_kw } = chambers.find(({ name }: { name: string }) => name === open_chamber);
    const { error, matches } = yield ['find_similar_kp', { t_room: t_room_c, q0_kw }];
    // Taken on the first round, when no archive has been read: the refusal itself becomes the
    // answer and has to name the place where the archive is set up.
    if (error) return error;
    yield ['price_history', { query: matches[0].compressor }];
    const { docs } = yield ['search_kp', { query: `${matches[0].city} мясо` }];
    return `${matches[0].unit}, ${matches[0].year}: ${matches[0].price} ₽ (${docs[0].file})`;
  };
  expect((await play(warehouse(), question, model())).answer).toContain('«База КП»');

  const past = openPast(config);
  makeArchive(join(config.indexDir, '..', 'Архив КП'), 18);
  await readArchive(configOf(), past);
  const extraction = { db: past.index(), config, client: (await batchClient())! };
  await submit(extraction, allTexts(past.index()));
  answerBatches(ai);
  await poll(extraction);
  past.close();
  const { answer, results } = await play(warehouse(), question, model());
  // Unit, year and price come from `find_similar_kp`, the file in brackets from `search_kp`: both
  // ways into the archive have to work.
  expect(answer).toMatch(/^ККБ-\d+, 202\d: 4\d{5} ₽ \(202\d ГОД/);
  // Results are counted anew for the second round: 0 is the project, 1 the similar proposals, 2
  // the price history. That one finds nothing and points to the search, which the model calls
  // next.
  expect(results[2].error).toContain('search_kp');
});
