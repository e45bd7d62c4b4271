// The way of a document: found, read, sent to the model, and what it says is found again.
import { appendFileSync, mkdirSync, readFileSync, renameSync, utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type Anthropic from '@anthropic-ai/sdk';
import type { BatchCreateParams } from '@anthropic-ai/sdk/resources/messages/batches';
import { expect, vi } from 'vitest';
import { answerBatches, makeArchive } from '../../../tools/objects/madeUpArchive.ts';
import type { Block, StandIn } from '../../../tools/testing/aiStandIn.ts';
import { it as base, type TestService } from '../../../tools/testing/testAssistant.ts';
import { type Config, configOf } from '../config.ts';
import { addUsage, monthSpend } from '../usage.ts';
import { type PollResult, poll } from './answers.ts';
import { batchClient } from './batchClient.ts';
import { allTexts, pickTrial, submit } from './batches.ts';
import { type ArchiveFile, indexStats } from './database.ts';
import { readArchive } from './job.ts';
import { openPast, type PastProposals } from './past.ts';
import { searchKp } from './search.ts';

interface Archive {
  config: Config;
  past: PastProposals;
  ai: StandIn;
  /** Looks for new files and reads them. */
  update: () => ReturnType<typeof readArchive>;
  /**
   * Without `paths` it sends what `allTexts` finds at the moment of the call. Another `client`
   * takes the place of the usual one for this call alone.
   */
  send: (paths?: string[], client?: Anthropic) => ReturnType<typeof submit>;
  fetch: () => Promise<PollResult>;
  /**
   * The part must fit one file only: the query has no order, so with several hits it is open which
   * one comes.
   */
  fileOf: (part: string) => ArchiveFile;
}

const FILES = 18; // each of the nine formats twice

const it = base.extend<{ archive: Archive }>({
  // Vitest makes the service first, because the archive is laid beside its index folder. The
  // config is a copy with its own top level, so a test can set other `archiveRoots` in it.
  archive: async ({ service }: { service: TestService }, use) => {
    const root = join(service.config.indexDir, '..', 'Архив КП');
    makeArchive(root, FILES);
    const config = { ...configOf(), port: 0 };
    const past = openPast(config);
    const extraction = async () => ({ db: past.index(), config, client: (await batchClient())! });
    await use({
      config,
      past,
      ai: service.ai,
      update: () => readArchive(config, past),
      // The default is worked out at each call, so a second `send` looks at what is left after the
      // first.
      send: async (paths = allTexts(past.index()), client) =>
        submit({ ...(await extraction()), ...(client && { client }) }, paths),
      fetch: async () => poll(await extraction()),
      // `instr` takes the part letter by letter, so marks such as «№» or a dot need no escaping.
      // Without a hit the result is undefined, and the test fails at the first member it reads.
      fileOf: (part) =>
        past.index().prepare('SELECT * FROM files WHERE instr(rel, ?)').get(part) as unknown as ArchiveFile,
    });
    // Vitest comes back here from `use` when the test is over, so the index stays open for the
    // whole test.
    past.close();
  },
});

it('takes every document as far as it can go, and asks for none twice', async ({ archive }) => {
  const { update, send, fetch, past, ai, config, fileOf } = archive;
  // 14 read and 4 failed make the 18. The scans are among the 14 and are not added to them.
  expect(await update()).toEqual({
    scan: { found: FILES, changed: FILES },
    text: { ok: 14, scans: 2, errors: 4 },
  });
  expect(fileOf('Письмо №4.').text).toContain('ООО «Лёд 4», Пенза'); // not in UTF-8
  expect(fileOf('КП с паролем').error).toBe('файл защищён паролем');

  // Of the 14 that were read, 2 are skipped, which leaves 12 to send.
  expect(await send()).toEqual({ batches: ['msgbatch_1'], files: 12 });
  // The batch still runs, so `poll` counts it and leaves it open. That is why the next `fetch` can
  // take it up again.
  expect(await fetch()).toEqual({ pending: 1, saved: 0, failed: 0 });
  answerBatches(ai);
  expect(await fetch()).toEqual({ pending: 0, saved: 12, failed: 0 });
  // 12 done, 4 with an error and 2 skipped are again the 18 files.
  expect(indexStats(past.index())).toEqual({ done: 12, error: 4, skipped: 2, docs: 12, units: 12 });
  // A million tokens each, at half the price of $0.1.
  expect(monthSpend(config)).toMatchObject({ usd: expect.closeTo(0.6, 9), requests: 12 });

  expect((await update()).scan).toEqual({ found: FILES, changed: 0 });
  // All texts have moved on to `done`, so the list is empty, and an empty list makes no batch.
  expect(await send()).toEqual({ batches: [], files: 0 });
});

it('lets the assistant answer what was installed before, and for how much', async ({
  archive: { update, send, fetch, ai },
  service: { ask },
}) => {
  /** What a tool gives the model. */
  const use = async (name: string, input: object) => {
    // Two turns are laid ready: in the first the model calls the tool, in the second it ends the
    // talk with a text.
    ai.script.push({ tools: [{ name, input }] }, { text: 'Вот.' });
    await ask('Что ставили для такой камеры и по какой цене?');
    // The last request carries the tool's result back to the model as its last message, so the
    // test reads just what the model gets.
    const [result] = ai.requests.at(-1)!.body.messages.at(-1)!.content as Block[];
    return JSON.parse(result!.content as string);
  };
  // Nothing has been read yet, so the tool has to answer with an error that names the place to go
  // to, not with an empty list.
  expect(await use('search_kp', { query: 'мясо' })).toMatchObject({
    error: expect.stringContaining('«База КП»'),
  });
  await update();
  await send();
  answerBatches(ai);
  await fetch();
  const { matches } = await use('find_similar_kp', { t_room: -18, q0_kw: 9 });
  expect(matches[0]).toMatchObject({ unit: 'ККБ-4', city: 'Пенза', price: 404_000 });
  // The name of the file comes from the match itself: what one tool gives out must be good as
  // input for the other.
  const { text } = await use('open_kp_file', { file: matches[0].file });
  expect(text).toContain('Агрегат ККБ-4 Bitzer 2CES-4Y, R404A, 9,0 кВт, камера -18 °C: 404000 руб.');
});

it('keeps what it knows when the archive lies elsewhere', async ({ archive }) => {
  const { update, send, fetch, past, ai, config, fileOf } = archive;
  await update();
  await send();
  const [root] = config.archiveRoots;
  config.archiveRoots = [`${root} 2`];
  // A root that does not open must stop the update. Were it taken for an empty folder, all files
  // would count as gone.
  await expect(update()).rejects.toThrow(`папка архива не открывается: ${root} 2`);
  renameSync(root!, `${root} 2`);
  // Each path is new now, yet no file counts as changed, so nothing has to be read or paid for
  // again.
  expect((await update()).scan.changed).toBe(0);
  answerBatches(ai);
  // The batch was sent under the old paths. `takeAnswer` goes from the path in `requests` to the
  // same path in `files`, so both tables must have moved together.
  expect(await fetch()).toMatchObject({ saved: 12 });
  expect(fileOf('КП №0').path).toContain('Архив КП 2');
  expect(indexStats(past.index())).toMatchObject({ done: 12, docs: 12 });
});

it('knows the files of a renamed folder, and which of two equal copies is which', async ({ archive }) => {
  const { update, send, fetch, past, ai, config, fileOf } = archive;
  const [root] = config.archiveRoots;
  const folder = (name: string) => join(root!, '2024 ГОД', name);
  for (const name of ['Магазин', 'Склад']) {
    mkdirSync(folder(name));
    const file = join(folder(name), 'Реквизиты №2.txt');
    writeFileSync(file, 'Коммерческое предложение фирмы, которая строит склады');
    // The time is in seconds and the same for both. With equal name, size and content, only the
    // folder tells the copies apart.
    utimesSync(file, 1e9, 1e9);
  }
  await update();
  await send();
  answerBatches(ai);
  await fetch();
  const before = indexStats(past.index());
  // Each copy gets its old place as its text. After the renaming this mark shows which row went to
  // which folder.
  past.index().exec("UPDATE files SET text = rel WHERE instr(rel, 'Реквизиты')");

  renameSync(folder('Магазин'), folder('Магазин в Твери'));
  renameSync(folder('Склад'), folder('Большой склад'));
  // A whole year moves into the folder of another one, so the year of its files has to change as
  // well as their place.
  renameSync(join(root!, '2022 ГОД'), join(root!, '2023 ГОД', 'Старые'));
  expect((await update()).scan.changed).toBe(0);
  expect(indexStats(past.index())).toEqual(before);
  // The text still holds the old folder, so the row followed its own file and was not swapped with
  // that of the other copy.
  expect(fileOf('Магазин в Твери').text).toContain('Магазин');
  expect(fileOf('Большой склад').text).toContain('Склад');
  expect(fileOf('КП №0.')).toMatchObject({ year: 2023, rel: expect.stringContaining('Старые') });
  // The new folder name is found, so the search index has to be renewed on a move even though the
  // file is not read again.
  const { docs } = searchKp(past.index(), { query: 'Старые', limit: 1 }) as { docs: { file: string }[] };
  expect(docs[0]!.file).toContain('Старые');
});

it('says that its index is damaged, and goes on with it when it is whole again', async ({ archive }) => {
  const { update, past, config } = archive;
  await update();
  const file = join(config.indexDir, 'kp-index.sqlite');
  const whole = readFileSync(file);
  // The length stays the same and only the content is spoilt, so the size of the file gives no
  // hint.
  writeFileSync(file, 'x'.repeat(whole.length));
  expect(() => past.index()).toThrow(/^индекс архива повреждён/);
  writeFileSync(file, whole);
  // The same `past` is asked again without being opened anew: the failure before must not stick to
  // it.
  expect(indexStats(past.index())).toMatchObject({ text: 12 });
});

it('does not take an answer about an older version, but pays for it', async ({ archive }) => {
  const { update, send, fetch, ai, config, fileOf } = archive;
  await update();
  await send();
  // One blank more makes another version of the file while its answer is still on the way.
  appendFileSync(fileOf('Письмо №4').path, ' ');
  expect((await update()).scan.changed).toBe(1);
  answerBatches(ai);
  // The twelfth answer is neither saved nor failed: its file is no longer `queued` in this batch,
  // so `takeAnswer` gives nothing back for it.
  expect(await fetch()).toEqual({ pending: 0, saved: 11, failed: 0 });
  expect(fileOf('Письмо №4').status).toBe('text');
  // All 12 are paid for, since the cost is booked before the file is looked up.
  expect(monthSpend(config).requests).toBe(12);
});

it('sends the others when a scan is gone, and reads it when it is back', async ({ archive }) => {
  const { update, send, fileOf } = archive;
  await update();
  const { path } = fileOf('Скан КП №5');
  renameSync(path, `${path}.away`);
  // A scan is opened again when it is sent. That one fails, and the other 11 of the 12 still go.
  expect(await send()).toMatchObject({ files: 11 });
  expect(fileOf('Скан КП №5')).toMatchObject({ status: 'error', error: /^разбор: файл не открывается/ });
  renameSync(`${path}.away`, path);
  // Renaming alters neither size nor time, yet the file counts as changed, so a file that failed
  // at sending gets another reading.
  expect((await update()).scan.changed).toBe(1);
  expect(fileOf('Скан КП №5').status).toBe('text');
});

it('counts each answer once, however often the reading breaks off', async ({ archive }) => {
  const { update, send, fetch, ai, config } = archive;
  await update();
  await send();
  answerBatches(ai);
  const [batch] = ai.batches.values();
  // The stream of answers breaks after five. Each answer is saved in a transaction of its own, so
  // these five stay, and the batch stays open because `close` comes only after the last one.
  batch!.cutAfter = 5;
  await expect(fetch()).rejects.toThrow();
  // The count starts at the first answer again: five are known and passed over, two are new. So 12
  // - 7 = 5 are left for the last reading.
  batch!.cutAfter = 7;
  await expect(fetch()).rejects.toThrow();
  delete batch!.cutAfter;
  expect(await fetch()).toMatchObject({ saved: 5 });
  expect(monthSpend(config).requests).toBe(12);
});

it('says what was wrong with an answer, and sends anew what got none', async ({ archive }) => {
  const { update, send, fetch, past, ai, config, fileOf } = archive;
  await update();
  await send(['КП №0', 'КП №9', 'Письмо №4', 'Письмо №13'].map((part) => fileOf(part).path));
  answerBatches(ai);
  const [batch] = ai.batches.values();
  const [cut, failed, broken] = batch!.results as { result: { type: string; message: object } }[];
  // This answer still counts as succeeded, so it costs money although its text is cut off.
  Object.assign(cut!.result.message, { stop_reason: 'max_tokens' });
  failed!.result = { type: 'errored', message: {} };
  Object.assign(broken!.result.message, { content: [{ type: 'text', text: '{"doc_kind": "кп"}' }] });
  // The fourth answer is taken away altogether, as if the service had none for that file.
  batch!.results!.length = 3;
  expect(await fetch()).toEqual({ pending: 0, saved: 0, failed: 3 });
  // The pattern leaves out errors from the reading of files, such as a password. The order is by
  // text, with Latin letters before Cyrillic ones.
  const errors = past.index().prepare("SELECT error FROM files WHERE error LIKE 'разбор%' ORDER BY 1").all();
  expect(errors.map(({ error }) => error)).toEqual([
    'разбор: errored',
    'разбор: max_tokens',
    'разбор: ответ не по схеме: date',
  ]);
  // `close` puts a file that is still `queued` back to `text`, so the next sending takes it.
  expect(fileOf('Письмо №13').status).toBe('text');
  // Only the cut and the broken answer are paid for: `errored` brings no message with usage, and
  // the fourth never came.
  expect(monthSpend(config).requests).toBe(2);
});

it.for([
  { what: 'after', reaches: true, batches: [] },
  { what: 'before', reaches: false, batches: ['msgbatch_1'] },
])(
  'pays once when the line breaks $what the service has a batch',
  async ({ reaches, batches }, { archive }) => {
    const { update, send, fetch, past, ai } = archive;
    await update();
    const client = (await batchClient())!;
    // Taken before the spy is set, and bound, so that the mock can still reach the real call.
    const create = client.messages.batches.create.bind(client.messages.batches);
    vi.spyOn(client.messages.batches, 'create').mockImplementation((async (params: BatchCreateParams) => {
      // In the first case the service has the batch, but the sender gets an error and so does not
      // learn its id.
      if (reaches) await create(params);
      throw new Error('socket hang up');
    }) as unknown as typeof create);
    await expect(send(undefined, client)).rejects.toThrow('socket hang up');
    // No file is `queued` after the break. All 12 still wait as texts.
    expect(indexStats(past.index())).toMatchObject({ text: 12 });
    if (reaches) {
      answerBatches(ai); // it may even have ended since
    } else {
      // The service shows no batch, but one may still turn up so soon after the break, so sending
      // is refused for now.
      await expect(send()).rejects.toThrow(/^Прошлая отправка оборвалась/);
      // Setting the time back by two minutes stands for the waiting.
      past.index().exec("UPDATE batches SET created = datetime('now', '-2 minutes')");
    }
    // In the first case the lost batch is found again and nothing is left to send. In the second
    // the files go out now, and the number 1 shows that the service had no batch before.
    expect((await send()).batches).toEqual(batches);
    answerBatches(ai);
    expect([await fetch(), ai.batches.size]).toEqual([{ pending: 0, saved: 12, failed: 0 }, 1]);
  },
);

it('sends nothing twice at once, nor when the money of the month is spent', async ({
  archive: { update, send, config, past },
}) => {
  await update();
  const [trial, all] = [pickTrial(past.index(), 2), allTexts(past.index())];
  // Both start before either is awaited, and the first one holds the lock. `allSettled` is needed
  // because the other is expected to fail.
  const [first, second] = await Promise.allSettled([send(trial), send(all)]);
  expect(first).toMatchObject({ value: { files: 2 } });
  expect(second).toMatchObject({ reason: { status: 409, message: 'уже идёт обработка' } });
  // This is booked for the chat, yet it stops the archive too: both draw on the same limit of the
  // month.
  addUsage(config, config.chatModel, { input_tokens: 20_000_000, output_tokens: 0 });
  await expect(send()).rejects.toThrow(/^Достигнут месячный лимит расхода/);
});

// This test takes `base` and goes over HTTP only, so the folder is empty until it fills it itself.
base(
  'shows in the status how far the archive is, and what is missing',
  async ({ service: { origin, post } }) => {
    const status = async () => (await fetch(`${origin}/api/status`)).json();
    expect((await status()).index).toEqual({ docs: 0, units: 0 });
    makeArchive((await status()).archiveFolder, 9);
    // The first call answers 202 before the job is done, so the second one finds it running and
    // gets 409.
    const [started, again] = [await post('/api/index/update'), await post('/api/index/update')];
    expect([started.status, again.status]).toEqual([202, 409]);
    await expect
      .poll(async () => (await status()).job)
      .toMatchObject({ name: 'Чтение архива', done: 9, total: 9 });
    // Nine files are one of each format, so the numbers are half of those for 18: 6 + 2 + 1 = 9.
    expect((await status()).index).toEqual({ text: 6, error: 2, skipped: 1, docs: 0, units: 0 });
    const submit = async (body: object) => (await post('/api/index/submit', body)).json();
    expect(await submit({ mode: 'trial', n: 2 })).toEqual({ batches: ['msgbatch_1'], files: 2 });
    vi.stubEnv('ANTHROPIC_API_KEY', undefined);
    expect(await submit({ mode: 'all' })).toEqual({
      error: 'Для разбора нужен ключ Anthropic API. Введите его в «Настройки» → «Помощник ИИ».',
    });
  },
);
