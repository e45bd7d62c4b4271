// How much room the texts of a sheet take, and where their lines break.
import { typographyRu } from '../../../core/text/typography.ts';
import { textWidth } from '../../kit/textWidth.ts';
import { wrapWords } from '../../kit/wrapWords.ts';
import { SHEET_FONT } from './paper.ts';

/** Widths of Arial's letters as shares of the text's height. Others take as much as a small letter. */
const LETTER_WIDTHS: readonly (readonly [letters: RegExp, width: number])[] = [
  [/[ .,:;!'`|\u00a0ijlI/()[\]-]/, 0.29],
  [/[гrtf"*°]/, 0.38],
  [/[жмшщюыфmwМTШЩЖЮФMW@—%]/, 0.84],
  [/[А-ЯA-Z+×=<>−±]/, 0.68],
];

/**
 * Millimetres that a text takes. A sheet leaves the page: it has to fit in Arial too, where a narrower font draws it
 * here.
 */
export function sheetTextWidth(text: string, size: number, bold = false): number {
  const here = textWidth(text, 100, bold ? 600 : 400, SHEET_FONT) / 100;
  let arial = 0;
  for (const letter of text) arial += LETTER_WIDTHS.find(([letters]) => letters.test(letter))?.[1] ?? 0.56;
  return size * Math.max(here, bold ? 1.07 * arial : arial);
}

/** Height of the letters of notes, and from one line to the next. */
export const NOTE = { size: 2.4, pitch: 4.2 } as const;
const NOTE_LETTER_MM = 1.22;
const INDENT = '\u00a0'.repeat(3);
/** The text of a note, with signs that keep a line from breaking where it may not. */
function typeset(text: string): string {
  return typographyRu(text)
    .replace(/(СП|ГОСТ|п\.) (?=\d)/g, '$1\u00a0')
    .replaceAll(WORD_JOINER, '');
}

/** Programs that know no such sign would draw a box for it. */
const WORD_JOINER = '\u2060';

/** The lines of a note in a column `w` wide. Continuations are indented; a number keeps its unit. */
export function wrapNote(text: string, w: number): string[] {
  const most = Math.floor(w / NOTE_LETTER_MM);
  const fits = (line: string) => line.length <= most && sheetTextWidth(line, NOTE.size) <= w;
  return wrapWords(typeset(text), fits, INDENT);
}
