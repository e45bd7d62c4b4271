/*
 * Checks by examples how typed names become names of project files, proposal folders, the files in
 * them and photos. The functions are called directly, with no folder on the disk. Long names are
 * built from counted letters, so that rows fall on either side of a length limit.
 */
import { describe, expect, it } from 'vitest';
import { safeFile, safeFolderPart, safeName, safePhotoName } from './fileNames.ts';

const EXT = '.nivalocalc.json';
const letters = (count: number) => 'ж'.repeat(count);

describe('file name of a project', () => {
  // In the snowflake row the sign is unit 100 and stays; the apple alone needs two units, so its
  // first half is dropped.
  it.each([
    ['Склад фруктов', 'Склад фруктов'],
    ['Склад.NIVALOCALC.JSON', 'Склад'],
    [' ..Склад\\/:*"№ 2"\n  (юг) ', 'Склад № 2 (юг)'],
    ['ООО «Лёд» и Ко.', 'ООО «Лёд» и Ко'],
    ['con', '_con'],
    ['NUL.txt', '_NUL.txt'],
    ['lpt1 .x', '_lpt1 .x'],
    ['Конструкция com1', 'Конструкция com1'],
    [letters(101), letters(100)],
    [`${letters(99)} склад`, letters(99)],
    [`${letters(99)}❄️🍏`, `${letters(99)}❄`],
    [`${letters(99)}🍏`, letters(99)],
  ])('%j becomes %j', (name, base) => {
    expect(safeFile(name)).toBe(base + EXT);
    expect(safeFile(safeFile(name))).toBe(base + EXT); // a listed name must open again
  });

  it.each(['', ' .. . ', '???', EXT])('%j leaves nothing', (name) => {
    expect(() => safeFile(name)).toThrow('пустое имя файла');
  });
});

describe('object in the name of a proposal folder', () => {
  // The cut at 80 falls inside the second word. A blank at 20 is early enough to cut back to; at
  // 19 the word is split instead, 19 + 1 + 60 = 80.
  const cutInWord = (blankAt: number) => `${letters(blankAt)} ${letters(100)}`;
  it.each([
    ['Склад: "Юг" \t№ 1...', 'Склад Юг № 1'],
    [letters(100), letters(80)],
    [cutInWord(25), letters(25)],
    [cutInWord(20), letters(20)],
    [cutInWord(19), `${letters(19)} ${letters(60)}`],
    [cutInWord(10), `${letters(10)} ${letters(69)}`],
    [`${letters(30)} ${letters(49)} ${letters(9)}`, `${letters(30)} ${letters(49)}`],
    ['aux', '_aux'],
    ['...', ''],
  ])('%j becomes %j', (name, part) => {
    expect(safeFolderPart(name)).toBe(part);
  });
});

it('names a file of a proposal folder by its object', () => {
  expect(safeName('КП 12/2025.PDF', '.pdf')).toBe('КП 12 2025.pdf');
  expect(() => safeName(' .pdf', '.pdf')).toThrow('пустое имя файла');
});

it('accepts photos only', () => {
  expect(safePhotoName('..вид/с:крыши.HEIF')).toBe('вид с крыши.HEIF');
  // The ending counts towards the limit: 120 less the four of `.jpg` leaves 116.
  expect(safePhotoName(`${letters(200)}.jpg`)).toBe(`${letters(116)}.jpg`);
  for (const name of ['', 'вид.gif', 'вид.jpg.exe', '.jpg']) {
    expect(() => safePhotoName(name), name).toThrow('имя фото: .jpg, .png, .webp или .heic');
  }
});
