// Russian words as they are looked for: without the ending, which is another one in every sentence.

/** Endings of words, the longest first. What stays of a word must still say something: so many letters, at least. */
const ENDINGS: readonly [ending: RegExp, letters: number][] = [
  [/(ами|ями|ого|его|ому|ему|ыми|ими|иям|иях|ией)$/, 3],
  [/(ов|ев|ок|ец)$/, 4], // part of names of towns, as in "Киров"
  [/(ая|яя|ое|ее|ые|ие|ый|ий|ой|ей|ым|им|ом|ем|ых|их|ую|юю|ам|ям|ах|ях|ия|ии|ию|ью)$/, 3],
  [/[аеиоуыюяйь]$/, 3],
];

/** The beginning that all forms of a word have: "яблок" for "яблоки". In lower case, without ё. */
export function stemOf(word: string): string {
  for (const [ending, letters] of ENDINGS) {
    const stem = word.replace(ending, '');
    if (stem !== word && stem.length >= letters) return stem;
  }
  return word;
}
