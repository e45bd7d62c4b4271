/** A text in lines that fit, broken at its blanks; a longer word has a line of its own. `indent` begins further lines. */
export function wrapWords(text: string, fits: (line: string) => boolean, indent = ''): string[] {
  const lines: string[] = [];
  for (const word of text.split(' ')) {
    const longer = `${lines.at(-1)} ${word}`;
    if (lines.length === 0) lines.push(word);
    else if (fits(longer)) lines[lines.length - 1] = longer;
    else lines.push(indent + word);
  }
  return lines;
}
