// Russian words: the form that follows a number, titles, lists and rooms within a sentence, and what counts as the
// same word.

/** "1 камера", "2 камеры", "5 камер": the form that belongs to a whole number. */
export function plural(n: number, one: string, few: string, many: string): string {
  const tens = Math.abs(n) % 100;
  const ones = tens % 10;
  if (ones === 1 && tens !== 11) return one;
  return ones >= 2 && ones <= 4 && (tens < 12 || tens > 14) ? few : many;
}

/** "стена А": a title as it stands within a sentence. An abbreviation keeps its capitals. */
export function lowerFirst(text: string): string {
  return /^[A-ZА-ЯЁ]{2}/.test(text) ? text : text.charAt(0).toLowerCase() + text.slice(1);
}

export function upperFirst(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** "Нет цены у 2 поз.": a remark that stands in a list begins small and has no full stop. */
export function sentence(text: string): string {
  return `${upperFirst(text)}.`;
}

/** "А, Б и В". Names that have an "и" of their own get no second one: "Заморозка, Овощи и фрукты". */
export function joinAnd(items: readonly string[], separator = ', '): string {
  if (items.length < 2 || items.some(hasAnd)) return items.join(separator);
  return `${items.slice(0, -1).join(separator)} и ${items.at(-1)}`;
}

/** Whether there is an "и" outside quotes. */
function hasAnd(item: string): boolean {
  return item.replace(/«[^»]*»/g, '').includes(' и ');
}

// A room called "Камера 2" is spoken of as a chamber, one called "Склад" by its name in quotes.

/** "камера 2" and "Склад", "камера 2 и камера ягод": names within a sentence. */
export function roomInText(names: string): string {
  return names.replace(/(?<=^|, | и )Камер[аы]\s/g, lowerFirst);
}

/** "камера 2" and "«Склад»". */
export function roomQuoted(name: string): string {
  return isNumbered(name) ? lowerFirst(name) : `«${name}»`;
}

/** "для камеры 2" and "для камеры «Склад»". */
export function chamberGenitive(name: string): string {
  return roomInCase(name, 'камеры');
}

/** "камере 2" and "камере «Склад»": what a room needs. */
export function chamberDative(name: string): string {
  return roomInCase(name, 'камере');
}

/** "на камеру 2" and "на камеру «Склад»". */
export function chamberAccusative(name: string): string {
  return roomInCase(name, 'камеру');
}

/** "с камерой 2" and "с камерой «Склад»". */
export function chamberInstrumental(name: string): string {
  return roomInCase(name, 'камерой');
}

function roomInCase(name: string, word: string): string {
  return /^Камера\s/.test(name) ? name.replace('Камера', word) : `${word} «${name}»`;
}

function isNumbered(name: string): boolean {
  return /^Камер[аы]\s/.test(name);
}

const ROOM_FORMS: Readonly<Record<string, string>> = {
  камеры: 'помещения',
  камер: 'помещений',
  камерам: 'помещениям',
  камерами: 'помещениями',
  камерах: 'помещениях',
};

/** "Пол помещений" for "Пол камер": texts on chambers, where none is cooled. Names such as "Камера 1" stay. */
export function roomsForChambers(text: string): string {
  const chambers = /(?:холодильн[а-яё]+ )?(камер(?:ами|ам|ах|ы|))(?![а-яё]|\s?[\d«])/gi;
  return text.replace(chambers, (all, word: string) => {
    const form = ROOM_FORMS[word.toLowerCase()]!;
    return all.startsWith('К') ? upperFirst(form) : form;
  });
}

/** A text as it is compared with what a person typed: without regard to letter case, outer blanks and ё. */
export function searchKey(text: string): string {
  return text.trim().toLowerCase().replaceAll('ё', 'е');
}

/** Capitals that look the same in both alphabets, the Russian ones first. */
const ALIKE = ['авекмнорстух', 'abekmhopctyx'] as const;

/** The same for numbers of articles: nobody sees whether "СВ-100" was typed in Russian or in Latin letters. */
export function articleKey(text: string): string {
  const [russian, latin] = ALIKE;
  return searchKey(text).replace(/[авекмнорстух]/g, (letter) => latin[russian.indexOf(letter)]!);
}
