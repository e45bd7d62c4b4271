// The proposal in a real browser: written on its sheets, and as the PDF that the customer gets.
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { extractText, getDocumentProxy } from 'unpdf';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../tools/testing/lonePage.ts';

describe('on paper', () => {
  let gallery: LonePage;
  beforeAll(async () => {
    gallery = await lonePage(join(import.meta.dirname, 'gallery.html'));
    await gallery.page.addInitScript(() => {
      window.print = () => document.body.setAttribute('data-dialog', document.title);
    });
  });
  afterAll(() => gallery?.close());

  /** `look` sees the document before it is printed. */
  async function print<Seen>(query: string, look: (page: Page) => Promise<Seen>) {
    const { page } = gallery;
    await gallery.open(`?${query}`);
    await page.locator('body[data-dialog]').waitFor({ state: 'attached' });
    const seen = await look(page);
    const bytes = await page.pdf({ preferCSSPageSize: true, printBackground: true });
    const { text } = await extractText(await getDocumentProxy(new Uint8Array(bytes)));
    return { seen, pages: text.map((one) => one.replace(/\s+/g, ' ')), bytes };
  }

  it.each([
    { query: 'object=written', sections: 11 },
    { query: 'object=wordy', sections: 11 }, // its text runs on, and leaves the contents on the first page
    { query: 'object=сухой склад', sections: 7 }, // two short sheets share a page
  ])('$query: numbers every page, leads to every section, and embeds its fonts', async (wanted) => {
    const { seen, pages, bytes } = await print(wanted.query, (page) =>
      page.locator('.kpd-paper .kpd-toc li').allInnerTexts(),
    );
    expect(pages[0]).toContain('Содержание');
    for (const [i, page] of pages.entries()) expect(page).toContain(`${i + 1} / ${pages.length}`);
    const sections = seen.map((line) => line.split('\n')).filter((parts) => parts.length === 3);
    expect(sections.length).toBe(wanted.sections);
    for (const [no, title, page] of sections) {
      expect(pages[Number(page) - 1]).toContain(`${no} ${title}`.replace(/\s+/g, ' '));
    }
    expect(bytes.includes('/Type3')).toBe(false);
  });

  it('has the same pages at a larger scale of the interface', async () => {
    const nothing = async () => {};
    const small = await print('object=1&kind=full&look=std', nothing);
    const large = await print('object=1&kind=full&look=std&scale=1.25', nothing);
    expect(large.pages).toEqual(small.pages);
  });

  it('keeps a table with the names of many rooms on its sheet', async () => {
    const { seen } = await print('object=Мясокомбинат «Степной»&kind=full&look=std', (page) =>
      page.locator('.kpd-sheet').evaluateAll((sheets) =>
        sheets.flatMap((sheet) => {
          const { right } = sheet.getBoundingClientRect();
          const tables = [...sheet.querySelectorAll('table')];
          return tables
            .filter((table) => table.getBoundingClientRect().right > right)
            .map((t) => t.className);
        }),
      ),
    );
    expect(seen).toEqual([]);
  });

  it('has framed sheets in the engineering look: nothing is cut off, and the contents lead to every section', async () => {
    const { seen, pages } = await print('object=written&kind=full&look=eng&scale=1.25', async (page) => {
      const sheets = page.locator('#print-area section[aria-label^="Лист"]');
      const rows = await sheets.first().locator('table').first().locator('tr').allInnerTexts();
      const overflows = await sheets.evaluateAll((all) =>
        all.map(({ lastElementChild: box }) => {
          const bottom = box!.lastElementChild!.getBoundingClientRect().bottom;
          return bottom > box!.getBoundingClientRect().bottom;
        }),
      );
      return { rows, overflows };
    });
    expect(seen.rows.length).toBe(14);
    for (const row of seen.rows) {
      const [no, title, page] = row.split('\t');
      expect(pages[Number(page) - 1]).toContain(`${no} ${title}`.replace(/\s+/g, ' '));
    }
    expect(seen.overflows).not.toContain(true);
    expect(pages.length).toBeGreaterThan(seen.overflows.length); // the construction drawings follow
  });

  // The last one: the page keeps its made-up clock.
  it('does not wait for a picture that is late', async () => {
    const { page } = gallery;
    await page.route('**/SceneRenderer*', () => {}); // never answered
    await page.clock.install();
    await gallery.open('?object=1');
    // Asked from outside: under the made-up clock the page does not look again by itself.
    await expect.poll(() => page.locator('.kpd-paper img[aria-busy=true]').count()).toBe(1);
    await page.clock.fastForward(20_000);
    await page.locator('body[data-dialog]').waitFor({ state: 'attached' });
    expect(await page.locator('.kpd-paper .kpd-picture svg').count()).toBe(1);
    // It comes while the document is on its way to paper: the pages stay.
    await page
      .locator('.kpd-source .kpd-picture')
      .evaluate((picture) => picture.replaceChildren(new Image()));
    expect(await page.locator('.kpd-paper').getAttribute('aria-busy')).toBe('false');
  });
});

describe('in the editor', () => {
  let editor: LonePage;
  let page: Page;
  beforeAll(async () => {
    editor = await lonePage(SAMPLE_EDITOR);
    page = editor.page;
    await editor.open('?rooms=1');
    await page.getByRole('tab', { name: 'Смета' }).click();
    await settled();
  });
  afterAll(() => editor?.close());

  const settled = () => page.locator('.kpd-paper[aria-busy=false]').waitFor({ state: 'attached' });
  const numbers = () => page.locator('.editing .kpd-pg').allTextContents();
  const undo = () => page.getByRole('button', { name: /^Назад — отменить/ }).click();

  it('keeps two quick edits, takes them back, and leaves the look alone', async () => {
    const service = page.getByLabel('Сервис', { exact: true });
    const before = await service.inputValue();
    await page.getByRole('button', { name: /^Стиль/ }).click();
    await page.getByRole('menuitemradio', { name: /^Агро/ }).click();
    await page.keyboard.press('Escape');
    await service.fill('по будням');
    await page.getByLabel('Номер предложения').fill('7');
    await page.getByText('КП № 7').first().waitFor();
    expect(await service.inputValue()).toBe('по будням');
    await undo();
    await expect.poll(() => service.inputValue()).toBe(before);
    expect(await page.locator('.kpd.editing').getAttribute('data-style')).toBe('agro');
  });

  it('prints a share of the payment as it was typed', async () => {
    for (const [i, share] of ['12,5', '77,5'].entries())
      await page.getByLabel(`Этап ${i + 1}, %`).fill(share);
    await expect
      .poll(() => page.locator('.kpd-paper .kpd-steps b').allTextContents())
      .toEqual(['12,5 %', '77,5 %', '10 %']);
  });

  it('gives an own section its pages, and every later sheet its new number', async () => {
    const before = await numbers();
    await page.getByRole('button', { name: '+ свой раздел' }).click();
    await page.getByLabel('Название раздела').fill('Монтаж');
    await page.getByLabel('Текст раздела').fill('Абзац текста.\n\n'.repeat(80));
    await page.getByText('При печати этот лист займёт 2 страницы').waitFor();
    const total = Number(before.at(-1)!.split(' / ')[1]) + 2;
    await expect
      .poll(async () => (await numbers()).slice(-2))
      .toEqual([`${total - 2} / ${total}`, `${total} / ${total}`]);
    await expect.poll(() => page.locator('.editing .kpd-toc').textContent()).toContain('Монтаж');
    await page.getByRole('button', { name: 'удалить раздел' }).click();
    await expect.poll(numbers).toEqual(before);
  });

  it('counts an extra line once it has a title, and an option never', async () => {
    const total = page.locator('.editing').getByRole('row', { name: /^Итого с НДС/ });
    const before = await total.textContent();
    await page.getByRole('button', { name: '+ опция' }).click();
    await page.keyboard.type('Резервный генератор');
    await page.getByLabel('Цена', { exact: true }).fill('5000');
    expect(await page.getByLabel('Наименование').inputValue()).toBe('Резервный генератор');
    await page.getByLabel('Количество', { exact: true }).click(); // no other field lies on it
    expect(await total.textContent()).toBe(before);
    await page.getByLabel('опция').click();
    await expect.poll(() => total.textContent()).not.toBe(before);
  });
});
