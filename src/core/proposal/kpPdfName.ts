// The name of a proposal's PDF in the project's folder.

/** "short" for the customer's director, "full" with every calculation. */
export type KpKind = 'short' | 'full';

/** Letters that the projects folder takes of a name, without ".pdf". */
const LONGEST = 80;

/** The file name of a proposal. Both kinds keep names of their own: a long project name gives way. */
export function kpPdfName(number: string, name: string, kind: KpKind): string {
  const start = number.trim() && ` № ${number.trim()}`;
  const end = kind === 'full' ? ' (развёрнутое)' : '';
  return shorten(`КП${start} ${name.trim() || 'расчёт'}`, LONGEST - end.length) + end;
}

/** Shortens a text. Words stay whole where that leaves more than half of it. */
function shorten(text: string, length: number): string {
  if (text.length <= length) return text;
  const lastBlank = text.lastIndexOf(' ', length);
  return text.slice(0, lastBlank > length / 2 ? lastBlank : length).replace(/[\s,;:(«–—-]+$/, '');
}
