import type { Remark } from '../../src/core/remark.ts';

/** "doorHigherThanRoom 5 4": what a remark is about, and the figures of its text, in whatever words they stand. */
export function brief({ code, text }: Remark): string {
  const figures = text.match(/\d+(?:\s\d{3})*(?:,\d+)?/g) ?? [];
  return [code, ...figures.map((figure) => figure.replaceAll(/\s/g, ''))].join(' ');
}
