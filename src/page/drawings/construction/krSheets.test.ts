import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, it } from 'vitest';
import { drawnObject } from '../../../../tools/objects/drawnObjects.ts';
import { TEXT_SIZES } from '../sheet/paper.ts';
import { sheetTextWidth } from '../sheet/texts.ts';
import { buildSheets } from './buildSheets.ts';
import { frameSheetId } from './frames/frameSheets.tsx';
import { krSheets } from './krSheets.ts';
import { type ListTable, placeTables } from './listTables.ts';

const today = new Date(2026, 2, 9);

function setOf(object: string, sheetsOf: typeof krSheets = krSheets) {
  const { chambers, build, meta } = drawnObject(object);
  const sheets = sheetsOf(chambers, build, { ...meta, today });
  return sheets.map(({ id, title, svg }) => ({ id, title, texts: textsOf(svg) }));
}

function textsOf(svg: ReactNode): string[] {
  const texts = renderToStaticMarkup(svg).matchAll(/<text[^>]*>([^<]*)/g);
  return [...texts].map(([, text]) => text!.replaceAll('\u00a0', ' '));
}

/** What stands in a table to the right of a text. */
function beside(texts: readonly string[], name: string): string | undefined {
  return texts[texts.indexOf(name) + 1];
}

it('numbers canopy and buildings as one set, whose references lead to its own sheets', () => {
  const sheets = setOf('everything');
  expect(sheets.map(({ title }) => title)).toEqual([
    'Общие данные',
    'Схема расположения колонн, фундаментов и камер',
    'Разрез 1-1 (поперечный)',
    'Узлы. Ведомость металлоконструкций',
    ...Array.from({ length: 2 }, () => [
      'Схема колонн и фундаментов',
      'Разрез 1-1 поперёк конька',
      'Раскладка кровельных и стеновых панелей',
    ]).flat(),
  ]);
  for (const [i, { texts }] of sheets.entries()) {
    const stamp = texts.slice(texts.lastIndexOf('КР'));
    expect(stamp).toEqual(expect.arrayContaining([String(i + 1), '10', '03.26']));
  }
  expect(sheets[2]!.texts).toContain('Пол и подбетонка — см. узел 2, лист 4');
  const own = setOf('everything', buildSheets);
  expect(own).toHaveLength(12);
  expect(own[2]!.texts).toContain('Пол и подбетонка — см. узел 2, лист 6');
  expect(new Set(own.map(({ id }) => id)).size).toBe(12);
});

it('adds canopy and buildings up in the general data', () => {
  const [{ texts } = { texts: [] }] = setOf('everything');
  // 12 × 9 + 9 × 9 + 21 × 4 under the canopy, 30 × 26 and 14 × 20 with roofs of their own.
  expect(beside(texts, 'Пол камер, м²')).toBe('1 333,0');
  expect(beside(texts, 'Склад тары: габарит, м')).toBe('30,0 × 26,0, двускатная, 15,4 %');
  expect(texts).toContain('ГОСТ 30245-2003');
  const [walls] = setOf('oldWall');
  expect(walls!.texts).not.toContain('ГОСТ 30245-2003');
  expect(walls!.texts.some((text) => text.startsWith('9. Опорные столики'))).toBe(true);
});

it('says how a building stands on an old wall', () => {
  const [plan, section] = setOf('oldWall', buildSheets);
  expect(beside(plan!.texts, 'Опорный столик ригеля на стене здания, анкеры по расчёту')).toBe('5');
  expect(plan!.texts.filter((text) => /^\d\. /.test(text))).toHaveLength(5);
  expect(section!.texts).toContain('Стена существующего здания (Б)');
  const free = setOf('everything', buildSheets)[6]!.texts;
  expect(free.filter((text) => /^\d\. /.test(text))).toHaveLength(4);
  expect(free.some((text) => text.startsWith('ОС'))).toBe(false);
});

it('writes dimensions that add up', () => {
  const [plan] = setOf('small', buildSheets);
  expect(plan!.texts).toEqual(expect.arrayContaining(['4733', '4734', '14200']));
  const [wide] = setOf('corridor', buildSheets);
  const bays = wide!.texts.filter((text) => /^565\d$/.test(text)).map(Number);
  expect(bays).toHaveLength(11);
  expect(bays.reduce((sum, bay) => sum + bay, 0)).toBe(62_200);
  expect(wide!.texts).toEqual(expect.arrayContaining(['19350', '4500', '62200']));
});

it('draws nothing where nothing is built', () => {
  const { chambers, build, meta } = drawnObject('small');
  for (const sheetsOf of [krSheets, buildSheets]) {
    expect(sheetsOf(chambers, undefined, { ...meta, today })).toEqual([]);
    expect(sheetsOf(chambers, { ...build, enabled: false }, { ...meta, today })).toEqual([]);
  }
});

it('gives two rooms never one id', () => {
  expect(frameSheetId('c1_a-2', 'plan')).toBe('frm-c1_a-2-plan');
  const ids = ['a b', 'a_b', 'a.b', 'a_w.b', 'a/b'].map((id) => frameSheetId(id, 'sec'));
  expect(new Set(ids).size).toBe(5);
  for (const id of ids) expect(id).toMatch(/^[\w.-]+$/);
});

it('keeps lists above the end of their column', () => {
  const list = (rows: number, rest?: ListTable['rest']): ListTable => ({
    title: 'Ведомость',
    cols: [20],
    head: ['Лист'],
    rows: Array.from({ length: rows }, (_, i) => [i]),
    ...(rest && { rest }),
  });
  const endOf = (tables: readonly ListTable[]) => {
    const last = placeTables(tables, 30, 230).at(-1)!;
    return last.y + 2 + (last.rows.length + 1) * last.rowH;
  };
  expect(placeTables([list(5), list(5)], 30, 230)[1]!.y).toBeCloseTo(30 + 2 + 6 * 5.2 + 9, 9);
  expect(endOf([list(30), list(20)])).toBeCloseTo(230, 9); // in lower rows
  const cut = [list(8), list(90, (count) => [`ещё ${count}`])];
  expect(endOf(cut)).toBeLessThanOrEqual(230 + 1e-9);
  // 200 mm less two titles and the gap between the lists: 58 rows of 3.2 mm, 9 and 1 of them taken.
  const rows = placeTables(cut, 30, 230)[1]!.rows;
  expect(rows).toHaveLength(48);
  expect(rows.at(-1)).toEqual(['ещё 43']);
});

it('names the same beams of hung ceilings on the plan and on the node', () => {
  const [, plan, , nodes] = setOf('ordinary 123');
  const beams = ['[100×50×3', '[120×50×4', '[140×60×4'];
  const onPlan = plan!.texts.filter((text) => text.includes('балка'));
  expect(onPlan.sort()).toEqual(beams.map((beam) => `2∟63×5, балка ${beam}`));
  const onNode = nodes!.texts.find((text) => text.startsWith('балка'))!;
  for (const beam of beams) expect(onNode).toContain(beam);
});

it('underlines titles as they read in the words of the object', () => {
  const { chambers, build, meta } = drawnObject('small');
  const equipment = { cooler: { purpose: 'none' as const } };
  const dry = chambers.map((room) => ({ ...room, input: { ...room.input, equipment } }));
  const [plan] = buildSheets(dry, build, { ...meta, today });
  const titled = />([^<]* помещений\. М 1:\d+)<\/text><path d="M[\d.]+ [\d.]+h([\d.]+)"/;
  const [, title, line] = renderToStaticMarkup(plan!.svg).match(titled)!;
  expect(Number(line)).toBeCloseTo(sheetTextWidth(title!, TEXT_SIZES.l), 6);
});
