/** A text longer than `most` letters keeps the first `kept` of them, without a remark that it would cut in two. */
export function shortened(text: string, most: number, kept = most - 2): string {
  return text.length > most ? `${text.slice(0, kept).replace(/ \([^)]*$/, '')}…` : text;
}
