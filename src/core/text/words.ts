// Russian words: the form that follows a number, a title within a sentence, and what counts as the same word.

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

/** A text as it is compared with what a person typed: without regard to letter case, outer blanks and ё. */
export function searchKey(text: string): string {
  return text.trim().toLowerCase().replaceAll('ё', 'е');
}
