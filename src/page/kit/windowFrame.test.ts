import { expect, it } from 'vitest';
import { cssColorToHex } from './windowFrame.ts';

it.each([
  ['rgb(13, 16, 20)', '#0d1014'],
  ['rgba(0, 0, 0, 0)', '#000000'],
  ['rgba(255, 128, 1, 0.5)', '#ff8001'],
  ['oklch(0.2 0.01 250)', undefined],
  ['color(srgb 0.1 0.2 0.3)', undefined],
])('reads %s as %s', (colour, hex) => {
  expect(cssColorToHex(colour)).toBe(hex);
});
