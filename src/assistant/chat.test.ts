// Questions by real requests, to the vendor's service and to one of the user's own.
import { mkdirSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { beforeEach, describe, expect, vi } from 'vitest';
import { room } from '../../tools/objects/testRooms.ts';
import type { Block, Step } from '../../tools/testing/aiStandIn.ts';
import { eventsOf, it, KEY, payloadOf, textOfAnswer } from '../../tools/testing/testAssistant.ts';
import type { Body } from '../server/answer.ts';
import { openPast } from './archive/past.ts';
import { openChat } from './chat.ts';
import type { ChatEvent } from './messages.ts';
import { addUsage } from './usage.ts';

/**
 * The length of 12 is where the first edit below starts from.
 */
const project = payloadOf(room('Камера 1', [0, 0], [12, 6, 4]));
const length = (value: number) => ({
  name: 'edit_project',
  input: { edits: [{ field: 'room.length', value }] },
});
const last = (events: readonly ChatEvent[]) => events.at(-1);
/**
 * Folds runs of the same type into one, so the tests do not depend on how many pieces a text
 * arrives in: text, text, tool becomes text, tool.
 */
const kinds = (events: readonly ChatEvent[]) =>
  events.map(({ type }) => type).filter((type, i, all) => type !== all[i - 1]);

it('edits in the stream, and a second call sees what the first one did', async ({ service: { ai, ask } }) => {
  // The second step calls two tools in one answer. `get_project` stands before the edit to 15, so
  // it has to see the 14 from the step before.
  ai.script.push(
    { thinking: 'Думаю.', text: '', tools: [length(14)], usage: { output_tokens: 1000 } },
    { text: 'Ещё.', tools: [{ name: 'get_project' }, length(15)] },
    { text: 'Готово.' },
  );
  const events = await ask('длиннее', { project });
  // The first step gives no text event, although it has a thought and an empty text.
  expect(kinds(events)).toEqual(['tool', 'edit', 'text', 'tool', 'edit', 'text', 'done']);
  // The second edit starts from 14, not 12: the calls work on one project that carries the edits
  // over, although the request sent it only once.
  expect(events.flatMap((event) => (event.type === 'edit' ? event.changes : []))).toMatchObject([
    { from: '12', to: '14' },
    { from: '14', to: '15' },
  ]);
  expect(last(events)).toEqual({ type: 'done', usd: 0.02 });
  // The last message of the last request holds the results of the second step in the order of its
  // calls, so the first is that of `get_project`.
  const results = ai.requests.at(-1)!.body.messages.at(-1)!.content as Block[];
  expect(JSON.parse(results[0]!.content as string).chambers[0].length_m).toBe(14);
  // The key may travel in either of two headers, and the test accepts both.
  expect(ai.requests[0]!.headers.authorization ?? ai.requests[0]!.headers['x-api-key']).toContain(KEY);
});

it('refuses arguments that were cut short instead of running without any', async ({
  service: { ai, ask },
}) => {
  // The JSON breaks off inside a string. The model has to get an error as the result of its call,
  // after which the conversation goes on to its second step.
  ai.script.push({ tools: [{ name: 'search_kp', raw: '{"query": "мя' }] }, { text: 'Ясно.' });
  expect(last(await ask('найди'))).toMatchObject({ type: 'done' });
  const [result] = ai.requests.at(-1)!.body.messages.at(-1)!.content as Block[];
  expect(result).toMatchObject({ is_error: true, content: expect.stringContaining('INVALID_INPUT') });
});

const CUT: Step = { cutAfter: 'Нача' };
// `kept` says whether the question is still in the conversation when the next one is asked. It
// stays after broken connections, a refused key and too many requests, and it goes when the
// question itself cannot be read or its answer ended in a refusal, a cut call or endless steps.
// Three breaks end the answer and two do not, so there are three attempts in all.
it.for<{ what: string; script: Step[]; end: object; kept: boolean }>([
  {
    what: 'a connection that breaks three times',
    script: [CUT, CUT, CUT],
    end: { type: 'error', message: 'Ошибка: ответ модели оборвался. Повторите вопрос.' },
    kept: true,
  },
  { what: 'one that breaks twice', script: [CUT, CUT, { text: 'Да.' }], end: { type: 'done' }, kept: true },
  {
    what: 'an error inside the answer',
    script: [{ errorAfter: 'Нача', message: 'Overloaded' }, { text: 'Да.' }],
    end: { type: 'done' },
    kept: true,
  },
  {
    what: 'a refused key',
    script: [{ status: 401, message: 'no' }],
    end: { message: 'Ключ Anthropic API не подошёл. Проверьте его (см. инструкцию в панели).' },
    kept: true,
  },
  {
    what: 'too many questions',
    script: [{ status: 429, message: 'no' }],
    end: { message: 'Слишком много запросов к Claude, повторите через минуту.' },
    kept: true,
  },
  {
    what: 'a question that the service cannot read',
    script: [{ status: 400, message: 'Could not process image' }],
    end: { message: 'Ошибка Claude API 400: Could not process image' },
    kept: false,
  },
  {
    what: 'a refusal of the model',
    script: [{ text: 'Не ', stop: 'refusal' }],
    end: { message: 'Модель отказалась отвечать на этот запрос. Переформулируйте вопрос.' },
    kept: false,
  },
  {
    what: 'a call cut by its length',
    script: [{ tools: [{ name: 'get_project' }], stop: 'max_tokens' }],
    end: { message: 'Ответ оборвался по длине на вызове инструмента. Задайте вопрос уже.' },
    kept: false,
  },
  {
    what: 'a model that never answers',
    script: Array(16).fill({ tools: [{ name: 'get_kp' }] }),
    end: { message: 'Слишком много шагов без ответа. Уточните вопрос.' },
    kept: false,
  },
])('ends $what, and the next question goes well', async ({ script, end, kept }, { service: { ai, ask } }) => {
  ai.script.push(...script);
  expect(last(await ask('первый'))).toMatchObject(end);
  // Nothing of the script is left over, so the three cuts really were three attempts, and the
  // model that never answers was asked all 16 times.
  expect(ai.script).toEqual([]);
  ai.script.push({ text: 'Второй ответ.' });
  expect(textOfAnswer(await ask('второй'))).toBe('Второй ответ.');
  // The first message shows which case it was: a kept question still opens the conversation, a
  // dropped one leaves that place to the second. Without files the content is a plain string.
  const [first] = ai.requests.at(-1)!.body.messages;
  expect(first!.content).toBe(kept ? 'первый' : 'второй');
});

it('says that an answer was cut, and that the service is out of reach', async ({ service: { ai, ask } }) => {
  // Either way of running out of length keeps the half answer and adds a note to its text instead
  // of ending in an error.
  for (const stop of ['max_tokens', 'model_context_window_exceeded']) {
    ai.script.push({ text: 'Половина', stop });
    expect(textOfAnswer(await ask('длинно'))).toBe('Половина\n\n(Ответ оборвался по длине.)');
  }
  // The service is already running when the address changes, so it has to be read anew for each
  // question. Nothing is expected to listen on port 1, and the connection fails at once.
  vi.stubEnv('NIVALO_AI_BASE_URL', 'http://127.0.0.1:1');
  expect(await ask('ещё')).toEqual([
    { type: 'error', message: 'Нет связи с Claude API. Проверьте интернет.' },
  ]);
});

it('offers a new conversation when one has become too long, but not for the first question', async ({
  service: { ai, ask },
}) => {
  const tooLong = { status: 400, message: 'prompt is too long: 1000001 tokens > 1000000 maximum' };
  // Each failure is followed by an answer. The first question meets an empty conversation, where
  // starting a new one would not help, so the message speaks of its data. The third has the turn
  // of the second behind it, and only then is a new conversation offered.
  ai.script.push(tooLong, { text: 'Да.' }, tooLong, { text: 'Да.' });
  expect(last(await ask('первый'))).toMatchObject({
    message: expect.stringMatching(/^Вопрос вместе с данными/),
  });
  await ask('второй');
  expect(last(await ask('третий'))).toMatchObject({ message: expect.stringContaining('«Новый разговор»') });
  expect(last(await ask('четвёртый'))).toMatchObject({ type: 'done' });
});

it('asks nobody without a key or money', async ({ service: { ai, ask, config } }) => {
  mkdirSync(config.indexDir);
  writeFileSync(join(config.indexDir, 'config.json'), '{"monthlyLimitUsd": 2}');
  // Books usage without any request, enough to reach the limit of 2 dollars just written to the
  // settings.
  addUsage(config, 'claude-opus-5-5', { input_tokens: 500_000, output_tokens: 0 });
  expect(last(await ask('раз'))).toMatchObject({
    message: expect.stringMatching(/^Достигнут месячный лимит/),
  });
  // The limit is still reached at this point, yet the message is about the key, so the key is
  // checked first.
  vi.stubEnv('ANTHROPIC_API_KEY', undefined);
  expect(last(await ask('два'))).toMatchObject({ message: expect.stringMatching(/^Не найден ключ/) });
  expect(ai.requests).toEqual([]);
});

it('takes one question of a conversation at a time, until that is forgotten', async ({
  service: { ai, ask, post },
}) => {
  let answerFirst = (_: Step) => {};
  // A step given as a function can answer later. This one hands its `resolve` to `answerFirst` and
  // keeps the first question open until the test calls it.
  ai.script.push(() => new Promise((resolve) => (answerFirst = resolve as typeof answerFirst)));
  const first = ask('первый');
  // Without this wait the second question could arrive first and become the one that is being
  // answered.
  await vi.waitFor(() => expect(ai.requests).toHaveLength(1));
  // The refusal is a plain JSON answer with status 409, not an event in a stream.
  const second = await post('/api/chat', { question: 'второй' });
  expect([second.status, await second.json()]).toEqual([
    409,
    { error: 'Помощник ещё отвечает на прошлый вопрос.' },
  ]);
  // Forgetting the conversation also frees it: the third question is taken although the first is
  // still open.
  await post('/api/chat/reset');
  ai.script.push({ text: 'Новый.' });
  expect(textOfAnswer(await ask('третий'))).toBe('Новый.');
  // The late answer still reaches the one who asked, but must not slip into the new conversation.
  // The messages checked at the end hold neither the first question nor its answer.
  answerFirst({ text: 'Старый.' });
  expect(textOfAnswer(await first)).toBe('Старый.');
  ai.script.push({ text: 'Дальше.' });
  await ask('четвёртый');
  expect(ai.requests.at(-1)!.body.messages.map(({ content }) => content)).toEqual([
    'третий',
    [{ type: 'text', text: 'Новый.' }],
    'четвёртый',
  ]);
});

it('stops with the user, who can ask on at once', async ({ service: { ai, ask, post } }) => {
  // The second step never answers, so the user stops after an edit has been made and its result
  // sent back.
  ai.script.push({ text: 'Сейчас.', tools: [length(14)] }, () => new Promise(() => {}));
  const stop = new AbortController();
  const answer = await post('/api/chat', { question: 'первый', project }, {}, stop.signal);
  // The second request proves that the tool has run. An earlier stop would leave other messages in
  // the conversation.
  await vi.waitFor(() => expect(ai.requests).toHaveLength(2));
  stop.abort();
  await expect(answer.text()).rejects.toThrow();
  ai.script.push({ text: 'Да.' });
  // The service learns of the closed connection a moment later and may refuse questions until
  // then, so the question is repeated until it is taken. A refused one does not use up the
  // scripted answer.
  await vi.waitFor(async () => expect(textOfAnswer(await ask('второй'))).toBe('Да.'));
  // The two places skipped are the call of the tool and its result. The note about the stop
  // follows them, so the next question finds a complete exchange before it.
  const [first, , , stopped, second] = ai.requests.at(-1)!.body.messages;
  expect([first!.content, second!.content]).toEqual(['первый', 'второй']);
  expect(stopped!.content).toMatch(/^\(Пользователь остановил/);
});

it('sends files before the question, and refuses what it cannot read before it answers', async ({
  service: { ai, ask, post },
}) => {
  const file = (name: string, data = 'aGk=', type = '') => ({ name, type, data });
  ai.script.push({ text: 'Вижу.' });
  // Files alone are enough to ask: the empty question is replaced by a standard one, which stands
  // after the files.
  await ask('', { attachments: [file('заметка.txt')], webSearch: false });
  const [request] = ai.requests;
  expect(request!.body.messages[0]!.content).toEqual([
    {
      type: 'document',
      title: 'заметка.txt',
      source: { type: 'text', media_type: 'text/plain', data: 'hi' },
    },
    { type: 'text', text: 'Посмотри вложения и скажи, что в них важно для текущего проекта.' },
  ]);
  expect(request!.body.tools!.map(({ name }) => name)).not.toContain('web_search');
  // With neither words nor files the question is refused. Here and for the unreadable file below
  // the answer is status 400, which is possible only while no stream has begun.
  const empty = await post('/api/chat', { question: ' ' });
  expect([empty.status, await empty.json()]).toEqual([400, { error: 'пустой вопрос' }]);
  const refused = await post('/api/chat', { question: 'а', attachments: [file('план.dwg')] });
  expect(refused.status).toBe(400);
});

/**
 * An answer in the form of the chat completions API, passed on as it stands, for cases that the
 * other fields of a step do not describe.
 */
const choice = (one: object) => ({ body: { choices: [one] } });

describe("the user's own service", () => {
  const OWN_KEY = 'own-key-77';

  beforeEach<{
    service: { post: (path: string, body: object) => Promise<Response>; ai: { origin: string } };
  }>(async ({ service: { post, ai } }) => {
    // The address already has the path of the endpoint and a slash at its end. The request must
    // still go to `/v1/chat/completions`, with nothing added a second time.
    const baseUrl = `${ai.origin}/v1/chat/completions/`;
    await post('/api/own-ai', { provider: 'openai', baseUrl, model: 'local', key: OWN_KEY });
  });

  it('edits with the same tools, and gets the names of files only', async ({ service: { ai, ask } }) => {
    // `constructor` is a name that every plain object inherits. Looking a tool up without care for
    // that would find a function, while the right result is that there is no such tool.
    ai.script.push({ text: 'Сейчас.', tools: [length(14), { name: 'constructor' }] }, { text: 'Готово.' });
    const attachments = [{ name: 'план.png', type: 'image/png', data: 'aGk=' }];
    const events = await ask('длиннее', { project, attachments });
    expect(kinds(events)).toEqual(['text', 'tool', 'edit', 'tool', 'text', 'done']);
    const [first, second] = ai.requests;
    expect(first).toMatchObject({
      path: '/v1/chat/completions',
      headers: { authorization: `Bearer ${OWN_KEY}` },
      body: { model: 'local', max_tokens: 16_000, temperature: 0.3, tool_choice: 'auto' },
    });
    // The content of the picture is left out, and the model is told so in the question itself.
    expect(first!.body.messages.at(-1)!.content).toBe(
      'длиннее\n\n(Приложены файлы: план.png — с вашим ИИ вложения пока не передаются.)',
    );
    // In this protocol each result is a message of its own, so the last one belongs to the second
    // call.
    expect(second!.body.messages.at(-1)!.content).toBe('{"error":"Нет инструмента constructor"}');
  });

  it('gives the thoughts before a call back with its result, and joins an answer in parts', async ({
    service: { ai, ask },
  }) => {
    // The content comes as a list: the empty thought adds nothing, and the two texts are joined
    // without a gap.
    const content = [
      { type: 'thinking', thinking: [] },
      { type: 'text', text: 'Гото' },
      { type: 'text', text: 'во.' },
    ];
    ai.script.push(
      { thinking: 'Сначала проект.', tools: [{ id: 'c1', name: 'get_project' }] },
      choice({ finish_reason: 'stop', message: { content } }),
      { text: 'Да.' },
    );
    expect(textOfAnswer(await ask('первый', { project }))).toBe('Готово.');
    // The user's own service costs nothing by this count, so the sum is 0.
    expect(last(await ask('второй', { project }))).toEqual({ type: 'done', usd: 0 });
  });

  it.for([
    [{ status: 401, message: 'no' }, 'Ваш ИИ не принял ключ. Проверьте ключ в настройках помощника.'],
    [{ status: 404, message: 'no' }, 'У вашего ИИ нет такой модели или адреса API. Проверьте настройки.'],
    [{ cutAfter: '' }, 'Нет связи с вашим ИИ. Проверьте интернет и адрес API.'],
    [
      { status: 400, message: "This model's maximum context length is 131072 tokens." },
      'Вопрос вместе с данными проекта не помещается в окно модели. Приложите меньше файлов или выберите модель с бо́льшим окном.',
    ],
    // Failures in answers that went well.
    [
      { body: { error: { code: 402, message: 'Insufficient credits' } } },
      'Ошибка вашего ИИ: Insufficient credits',
    ],
    [
      choice({ finish_reason: 'error', error: { code: 429, message: 'Rate limited' } }),
      'Ваш ИИ ответил «слишком много запросов» или кончились деньги на счёте. Повторите позже.',
    ],
    [
      choice({ finish_reason: 'content_filter', message: { content: 'Нача' } }),
      'Ваш ИИ отказался отвечать. Переформулируйте вопрос.',
    ],
    [
      choice({ finish_reason: 'stop', message: { content: null, refusal: 'I can’t help with that.' } }),
      'Ваш ИИ отказался отвечать («I can’t help with that.»). Переформулируйте вопрос.',
    ],
    [
      choice({ finish_reason: 'stop', message: { content: '' } }),
      'Ваш ИИ прислал пустой ответ. Спросите ещё раз или выберите другую модель в «Настройки» → «Помощник ИИ».',
    ],
    [
      choice({ finish_reason: 'length', message: { content: '' } }),
      'Ваш ИИ не дошёл до ответа: не хватило длины. Начните «Новый разговор» или увеличьте окно контекста модели.',
    ],
  ] as const)('forgets a question that failed: %j', async ([step, message], { service: { ai, ask } }) => {
    // The whole list of events is compared, so a failed answer shows the error alone. The `Нача`
    // that arrived before the content filter stepped in must not appear.
    ai.script.push(step);
    expect(await ask('первый')).toEqual([{ type: 'error', message }]);
    ai.script.push({ text: 'Да.' });
    await ask('второй');
    // Only the system message and the new question are sent. Here a refused key or a lost
    // connection drops the question too, unlike with the vendor's service above.
    expect(ai.requests.at(-1)!.body.messages.map(({ role }) => role)).toEqual(['system', 'user']);
  });

  it('does not show the key that an error repeats', async ({ service: { ai, post } }) => {
    ai.script.push({ status: 500, message: `bad header: Bearer ${OWN_KEY}` });
    // Read as raw text, so the key would be found in any field of any event.
    const answer = await (await post('/api/chat', { question: 'а' })).text();
    expect(answer).toContain('Ошибка вашего ИИ: ИИ ответил 500');
    expect(answer).not.toContain(OWN_KEY);
    expect(eventsOf(answer)).toHaveLength(1);
  });

  it('lets the oldest turn go when a conversation has become long', async ({ service: { ai, ask } }) => {
    // The 6 letters of the question and the answer make up `size`. The three turns come to 220,100
    // characters, and without the oldest 120,100 remain.
    for (const size of [100_000, 60_050, 60_050]) {
      ai.script.push({ text: 'а'.repeat(size - 6) });
      await ask('вопрос');
    }
    ai.script.push({ text: 'Да.' });
    await ask('ещё');
    // The system message, two turns of a question and an answer each, and the new question: 6,
    // where keeping all three turns would give 8.
    expect(ai.requests.at(-1)!.body.messages).toHaveLength(1 + 2 * 2 + 1);
  });
});

it('forgets those silent for longest when the files of all are too much', async ({
  service: { ai, config },
}) => {
  // A chat of its own with room for only 10 characters of files over all its conversations, so
  // that small files are enough to fill it.
  const chat = openChat(config, openPast(config), 10);
  const server = createServer(async (request, answer) => chat.answer((await json(request)) as Body, answer));
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  // Three bytes become 4 characters of base64, and it is the encoded length that counts: two make
  // 8, three make 12.
  const attachments = [{ name: 'a.txt', type: '', data: btoa('abc') }];
  // When Вера comes, Борис has been silent for longest, because Анна has asked again since. He is
  // forgotten and starts anew with one question, while Вера still has her first when she asks the
  // second time.
  for (const session of ['Анна', 'Борис', 'Анна', 'Вера', 'Борис', 'Вера']) {
    const body = JSON.stringify({ session, question: 'да', attachments });
    // Reading each answer to its end before the next question keeps the order of silence certain.
    await (await fetch(address, { method: 'POST', body })).text();
  }
  // Two conversations with 4 characters each fit, a third one does not.
  const turns = ai.requests.map(({ body }) => body.messages.filter(({ role }) => role === 'user').length);
  expect(turns).toEqual([1, 1, 2, 1, 1, 2]);
  server.close();
});
