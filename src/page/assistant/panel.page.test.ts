// A project filled in with the assistant, in the built page and before a stand-in for the model service.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type StandIn, startStandIn } from '../../../tools/testing/aiStandIn.ts';
import { freePort } from '../../../tools/testing/freePort.ts';
import { openNewProject, openProgram, type PageProgram } from '../../../tools/testing/pageTest.ts';
import { KEY } from '../../../tools/testing/testAssistant.ts';
import { configOf } from '../../assistant/config.ts';
import { type AssistantServer, startAssistantServer } from '../../assistant/server.ts';

let program: PageProgram;
let page: Page;
let ai: StandIn;
let service: AssistantServer;
/**
 * Kept as a function because the third test closes the service and has to bring it back on the
 * same port.
 */
let startService: () => Promise<AssistantServer>;

beforeAll(async () => {
  ai = await startStandIn();
  // The port is fixed before the program opens, since the page is told of it first and the service
  // listens on it later.
  const port = await freePort();
  program = await openProgram({}, port);
  page = program.page;
  // These variables must be set before startService() runs, as configOf() is called inside it, at
  // each start.
  Object.assign(process.env, {
    NIVALO_WEB_PORTS: new URL(program.origin).port,
    NIVALO_AI_BASE_URL: ai.origin,
    NIVALO_TBAL_DIR: program.projects,
    HOME: program.projects,
  });
  startService = () => startAssistantServer({ ...configOf(), port });
  service = await startService();
  await page.evaluate(() => localStorage.setItem('nivalo-calc:ai-source', 'OWN')); // counts as none
  // Modules such as mcpSwitch.ts read browser storage while they load, so a value written from
  // outside calls for a reload.
  await page.reload();
  await openNewProject(page);
});
afterAll(async () => {
  // If beforeAll failed halfway, some of these are still undefined; the optional calls let the
  // others close.
  await program?.close();
  await service?.close();
  await ai?.close();
});

const button = (name: string) => page.getByRole('button', { name, exact: true });
const panel = () => page.getByLabel('ИИ-помощник');
const box = () => page.getByLabel('Вопрос помощнику');
const length = () => page.getByLabel('Длина (стены Б, Г), м').inputValue();
/** Messages of the last question; the look at the key is none. */
const messages = () => ai.requests.findLast(({ path }) => path === '/v1/messages')!.body.messages;
const edit = (value: number) => ({
  name: 'edit_project',
  input: { edits: [{ field: 'room.length', value }] },
});

/**
 * The box can be locked for a while, so this waits until it takes text. fill() replaces whatever a
 * former question left there.
 */
async function ask(question: string) {
  await expect.poll(() => box().isEditable()).toBe(true);
  await box().fill(question);
  await page.keyboard.press('Enter');
}

/** Hands files to an element of the page, as a drop or from the clipboard. */
async function give(
  event: 'drop' | 'paste',
  files: { name: string; type: string; text: string }[],
  text = '',
) {
  // A DataTransfer cannot be passed from the test process into the page, so it is built there and
  // handed on as a handle.
  const data = await page.evaluateHandle(
    ({ files, text }) => {
      const transfer = new DataTransfer();
      for (const file of files) transfer.items.add(new File([file.text], file.name, { type: file.type }));
      if (text) transfer.setData('text/plain', text);
      return transfer;
    },
    { files, text },
  );
  await box().evaluate(
    (target, { event, data }) => {
      // Bubbling lets handlers on the elements around the box see the event; being cancelable lets
      // them keep the browser from its own handling.
      const init = { bubbles: true, cancelable: true };
      target.dispatchEvent(
        event === 'drop'
          ? new DragEvent(event, { ...init, dataTransfer: data })
          : new ClipboardEvent(event, { ...init, clipboardData: data }),
      );
    },
    { event, data },
  );
}

it('leads who has no AI yet from the first question to a key, and keeps the question', async () => {
  await button('Помощник').click();
  await panel().getByText('через сервер Кельвора').waitFor();
  await ask('Что с камерой?');
  await panel()
    .getByText(/На сервере фирмы ещё не настроен ИИ/)
    .first()
    .waitFor();
  // The refused question is back in the box, and is sent further down by Enter alone, without
  // being typed again.
  expect(await box().inputValue()).toBe('Что с камерой?');
  await panel().getByRole('button', { name: 'Настройки' }).click();
  await page.getByText('Свой ИИ по ключу API').click();
  await button('Работать на Claude — ввести ключ').click();
  await page.getByText('ИИ Кельвора на сервере').click(); // the key itself says what he wants
  await page.getByLabel('Ключ', { exact: true }).fill(KEY);
  await page.keyboard.press('Enter');
  await page.getByText('Ключ введён и работает.').waitFor();
  // page.content() is the page's markup as it stands, so a key written out in a text or an
  // attribute would be found here.
  expect(await page.content()).not.toContain(KEY);
  await page.keyboard.press('Escape');
  ai.script.push({ text: 'Всё хорошо.' });
  await expect.poll(() => box().isEditable()).toBe(true);
  await box().press('Enter');
  await panel().locator('article').getByText('Всё хорошо.').waitFor();
});

it('fills the project in from a dropped document, and takes one answer back', async () => {
  // dispatchEvent() gives false once a handler has called preventDefault(), so the negated result
  // is true when the page has refused the drop. The header is chosen as a place outside the panel.
  const isRefused = await page.evaluate(() => {
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File(['%PDF-1.7'], 'мимо.pdf'));
    const drop = new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer });
    return !document.querySelector('header')!.dispatchEvent(drop);
  });
  expect(isRefused).toBe(true); // or the browser would show the file in place of the project
  await give('drop', [{ name: 'ТЗ.pdf', type: 'application/pdf', text: '%PDF-1.7' }]);
  await button('Убрать ТЗ.pdf').waitFor();
  // One entry is used up by one request to the model. An answer with a tool call takes two: the
  // first question gets 14 and then "Внёс.", the second gets 15 and then "Да.".
  ai.script.push(
    { text: 'Читаю.', tools: [edit(14)] },
    { text: 'Внёс.' },
    { tools: [edit(15)] },
    { text: 'Да.' },
  );
  await ask('внеси размеры');
  await panel().getByText('Камера 1 · Длина, м: 12 → 14').waitFor();
  await panel().locator('article').getByText('Внёс.').waitFor();
  expect(await length()).toBe('14');
  // The last request so far carries the question, the model's tool call and the tool's result, so
  // the question with its document is third from the end.
  expect(messages().at(-3)!.content).toMatchObject([
    { type: 'document', title: 'ТЗ.pdf' },
    { text: 'внеси размеры' },
  ]);
  await ask('ещё метр');
  await expect.poll(length).toBe('15');
  const undo = button('Отменить эти изменения');
  // Both answers have made edits and offer their own undo. Taking back the last one leads from 15
  // to 14, not to the 12 from before the first answer.
  await expect.poll(() => undo.count()).toBe(2);
  await undo.last().click();
  await expect.poll(length).toBe('14');
  await panel().getByText('Правки отменены').waitFor();
});

it('stops an answer, and says when the service is gone; nothing typed is lost', async () => {
  // The tool call asks for a second request, whose promise never settles. The answer therefore
  // hangs after its edit is made, until it is stopped.
  ai.script.push({ text: 'Начал.', tools: [edit(16)] }, () => new Promise(() => {}));
  await ask('долго');
  await expect.poll(length).toBe('16');
  await button('Остановить').click();
  await panel().getByText('Остановлено.').waitFor();
  // A stopped answer keeps the edits it has made, and they can still be undone. The 14 comes from
  // the test before: the tests share one project and depend on their order.
  await button('Отменить эти изменения').last().click();
  await expect.poll(length).toBe('14');

  ai.script.push(() => new Promise(() => {}));
  await ask('важный вопрос');
  await button('Остановить').waitFor();
  // An empty script shows that the question has reached the model service, so the close below cuts
  // off a running answer and not a request still on its way.
  await expect.poll(() => ai.script.length).toBe(0);
  await service.close();
  await panel().getByText('⚠ Сервер помощника не отвечает. Перезапустите программу.').waitFor();
  expect(await box().inputValue()).toBe('важный вопрос');
  // Assigned to the shared variable so that afterAll closes the new service and not the one
  // already closed.
  service = await startService();
  ai.script.push({ text: 'Снова здесь.' });
  await ask('важный вопрос');
  await panel().locator('article').getByText('Снова здесь.').waitFor();
});

it('keeps a question that did not fit in for the new conversation', async () => {
  // The model service refuses by status 400, and the panel is expected to turn its English message
  // into a sentence of its own.
  ai.script.push({ status: 400, message: 'prompt is too long: 210000 tokens > 200000 maximum' });
  await give('drop', [{ name: 'ТЗ.txt', type: 'text/plain', text: '12 м' }]);
  await ask('Что в ТЗ?');
  await panel()
    .getByText(/^⚠ Разговор стал слишком длинным/)
    .waitFor();
  await button('Новый разговор').click();
  await button('Убрать ТЗ.txt').waitFor();
  ai.script.push({ text: 'Длина 12 м.' });
  // Nothing is typed or dropped again: both the file and the question have moved over into the new
  // conversation.
  await box().press('Enter');
  await panel().locator('article').getByText('Длина 12 м.').waitFor();
  // toMatchObject compares the lengths of arrays too, so this also proves that no message of the
  // old conversation was sent along.
  expect(messages()).toMatchObject([{ content: [{ title: 'ТЗ.txt' }, { text: 'Что в ТЗ?' }] }]);
});

it('begins anew while an answer is running, which then says no more', async () => {
  // Replaced by the promise's own resolve function when the scripted reply is asked for, which
  // lets the test answer the old question at a moment of its choosing.
  let answer = (_: { text: string }) => {};
  ai.script.push(() => new Promise((resolve) => (answer = resolve)));
  await ask('старый');
  await expect.poll(() => ai.script.length).toBe(0);
  await button('Новый разговор').click();
  await panel().getByText('Спросите, например:').waitFor();
  // Checks two things at once: HTML from the model has to appear as plain characters, while the
  // asterisks become a strong element.
  ai.script.push({ text: '<img src=x onerror="document.title=1"> **да**' });
  await ask('новый');
  // The late reply comes after the new question was sent, when it could still slip into the wrong
  // conversation.
  answer({ text: 'Поздно.' });
  await panel().locator('article strong').getByText('да').waitFor();
  expect(await panel().locator('article').textContent()).toContain(
    '<img src=x onerror="document.title=1"> да',
  );
  expect(await panel().getByText('Поздно.').count()).toBe(0);
  // One message means that the abandoned question is not part of the new conversation's history.
  expect(messages()).toHaveLength(1);
});

it('takes pasted pictures in a size that can be sent, and text from spreadsheets as text', async () => {
  // Draws a PNG of the given size inside the page and pastes it into the question field.
  const sizeOf = (width: number, height: number) =>
    page.evaluate(
      async ([w, h]) => {
        const canvas = new OffscreenCanvas(w!, h!);
        canvas.getContext('2d')!.fillRect(0, 0, 1, 1);
        const file = new File([await canvas.convertToBlob()], 'image.png', { type: 'image/png' });
        const data = new DataTransfer();
        data.items.add(file);
        const target = document.querySelector('#assistant-question')!;
        target.dispatchEvent(
          new ClipboardEvent('paste', { bubbles: true, cancelable: true, clipboardData: data }),
        );
      },
      [width, height],
    );
  await sizeOf(3000, 1000);
  // The pasted image.png is listed under a new name made of a time, and as a JPEG.
  const chip = panel().getByRole('button', { name: /^Убрать Скриншот \d\d-\d\d-\d\d\.jpg$/ });
  await chip.waitFor();
  const picture = panel().locator('form img');
  // The longer side is brought down to 2000 and the other follows in proportion: 1000 × 2000 /
  // 3000 = 666.7, rounded to 667.
  expect(
    await picture.evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight]),
  ).toEqual([2000, 667]);
  // Removed so that the count of zero at the end speaks for the next two steps alone.
  await chip.click();
  // The clipboard holds a picture and tab-separated cells together, as when cells are copied; the
  // text wins and no file is attached.
  await give('paste', [{ name: 'image.png', type: 'image/png', text: '' }], '12\t6');
  // Eleven files are one more than the limit. The whole drop is turned down, not just the eleventh
  // file.
  await give('drop', Array(11).fill({ name: 'а.txt', type: 'text/plain', text: 'а' }));
  await panel().getByText('Не больше 10 файлов за раз.').waitFor();
  expect(
    await panel()
      .getByRole('button', { name: /^Убрать/ })
      .count(),
  ).toBe(0);
});
