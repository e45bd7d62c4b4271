// What stands around the steps of a room, in a real browser: the plan whose blocks can be dragged, the heat balance,
// the way from step to step, and the properties of the whole object.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { type LonePage, lonePage, SAMPLE_EDITOR } from '../../../tools/testing/lonePage.ts';

let editor: LonePage;
let page: Page;

beforeAll(async () => {
  editor = await lonePage(SAMPLE_EDITOR);
  page = editor.page;
});
afterAll(() => editor?.close());

const tab = (name: string) => page.getByRole('tab', { name }).first();
const button = (name: string | RegExp) => page.getByRole('button', { name });
const properties = () => page.getByRole('complementary', { name: 'Свойства' });

describe('the plan of one room of 12 × 6 m', () => {
  beforeEach(async () => {
    await editor.open('?rooms=1');
    await tab('Оборудование').click();
  });

  /** The point of the window over a point of the plan. */
  const overPlan = async (x: number, y: number) => {
    const { x: left, y: top, width, height } = (await page.locator('[data-kind=chamber]').boundingBox())!;
    return [left + (x / 12) * width, top + (1 - y / 6) * height] as const;
  };
  const middleOf = async (kind: string) => {
    const box = (await page.locator(`[data-kind=${kind}]`).boundingBox())!;
    return [box.x + box.width / 2, box.y + box.height / 2] as const;
  };
  const drag = async (kind: string, to: readonly [number, number]) => {
    await page.mouse.move(...(await middleOf(kind)));
    await page.mouse.down();
    await page.mouse.move(...to);
  };
  const isAt = async (kind: string, x: number, y: number) => {
    const [[left, top], [wantedLeft, wantedTop]] = [await middleOf(kind), await overPlan(x, y)];
    return Math.hypot(left - wantedLeft, top - wantedTop) < 2;
  };

  it('takes a cooler to another wall, and back', async () => {
    expect(await isAt('cooler', 0.5, 5)).toBe(true);
    await drag('cooler', await overPlan(11.5, 2));
    await page.mouse.up();
    await button('вручную: 2').waitFor();
    expect([await isAt('cooler', 11.5, 2), await isAt('unit', -1, 5)]).toEqual([true, true]);
    await button('Вернуть авторасстановку').click();
    expect([await isAt('cooler', 0.5, 5), await button('вручную').count()]).toEqual([true, 0]);
  });

  it('keeps a door clear of the corner', async () => {
    await drag('door', await overPlan(0, 0));
    await page.mouse.up();
    expect(await isAt('door', 0, 1.02)).toBe(true); // 0.83 of wall А, which runs down from 6 m
  });

  it('ends a drag without an edit on Escape', async () => {
    await drag('unit', await overPlan(6, 8));
    await page.keyboard.press('Escape');
    await page.mouse.up();
    expect([await isAt('unit', -1, 5), await button('вручную').count()]).toEqual([true, 0]);
    await properties().getByText('Воздухоохладители').first().waitFor(); // the room is still the open one
  });
});

describe('the heat balance', () => {
  beforeEach(async () => {
    await editor.open('?rooms=1');
    await tab('Режим и нагрузки').click();
    const drawer = button(/Тепловой баланс/); // it stays as it was left
    if ((await drawer.getAttribute('aria-expanded')) === 'false') await drawer.click();
  });

  it('opens one formula at a time, also from the keyboard', async () => {
    await button('Персонал').click();
    await button('Освещение').focus();
    await page.keyboard.press('Enter');
    const open = page.getByRole('table').getByRole('button', { expanded: true });
    expect(await open.allTextContents()).toEqual(['Освещение']);
  });

  it('leaves an item out without opening its formula', async () => {
    const item = page.getByRole('row', { name: /Персонал/ });
    await item.getByRole('checkbox').click();
    expect(await item.getByRole('cell').last().textContent()).toBe('0,00');
    expect(await page.getByRole('table').getByRole('button', { expanded: true }).count()).toBe(0);
    await item.getByRole('checkbox').click();
    expect(await item.getByRole('cell').last().textContent()).not.toBe('0,00');
  });
});

describe('the steps of a room', () => {
  it('lead across the stages', async () => {
    await editor.open('?rooms=1');
    await tab('Ограждения и панели').click();
    await button('Далее: Эксплуатация').click();
    expect(await tab('Режим и нагрузки').getAttribute('aria-selected')).toBe('true');
    await page.keyboard.press('Tab');
    expect(await page.getByRole('textbox', { name: 'Рабочая смена, ч' }).evaluate(isFocused)).toBe(true);
    await button('Назад: Ограждения и двери').click();
    await button('Далее: Эксплуатация').waitFor();
  });

  it('offer a room without cold only the way back', async () => {
    await editor.open('?rooms=10');
    await tab('Режим и нагрузки').click();
    await page.locator('[data-kind=chamber]', { hasText: 'Коридор' }).click();
    await properties().getByRole('heading', { name: 'Существующее помещение · Коридор' }).waitFor();
    const ways = properties().getByRole('navigation').getByRole('button');
    expect(await ways.evaluateAll((all) => all.map((one) => one.ariaLabel))).toEqual(['Назад: Планировка']);
  });
});

describe('the object', () => {
  beforeEach(async () => {
    await editor.open('?rooms=10');
    await tab('Режим и нагрузки').click();
    await page.keyboard.press('Escape');
  });

  it('stands in place of its building in the stages after the first', async () => {
    await tab('Планировка').click();
    await button('Реконструкция здания').first().click();
    await tab('Режим и нагрузки').click();
    await properties().getByRole('heading', { name: 'Реквизиты' }).waitFor();
    expect(await properties().getByLabel('Температура воздуха').count()).toBe(0);
  });

  it('takes the currency of its country until another one is chosen', async () => {
    const currency = page.getByRole('combobox', { name: /Валюта/ });
    await currency.selectOption('USD');
    await page.getByRole('combobox', { name: 'Страна объекта' }).selectOption('KZ');
    expect(await currency.inputValue()).toBe('KZT');
  });

  it('renumbers rooms in their new order, the one in hand stays', async () => {
    const names = () =>
      properties()
        .getByRole('row')
        .getByRole('button', { name: /^Камера/ })
        .allTextContents();
    const loads = async () => (await properties().getByRole('row').allTextContents()).slice(0, 2);
    const [first, second] = await loads();
    await button('«Камера 1» ниже').click();
    expect((await names()).slice(0, 3)).toEqual(['Камера 1', 'Камера 2', 'Камера 3']);
    expect(await loads()).toEqual([
      second!.replace('Камера 2', 'Камера 1'),
      first!.replace('Камера 1', 'Камера 2'),
    ]);
    expect(await properties().locator('tr[aria-current]').textContent()).toContain('Камера 2');
  });
});

function isFocused(element: Element): boolean {
  return element === document.activeElement;
}
