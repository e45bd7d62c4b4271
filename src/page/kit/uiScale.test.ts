import { afterEach, expect, it, vi } from 'vitest';
import { autoUiScale, readUiScale } from './uiScale.ts';

afterEach(() => void vi.unstubAllGlobals());

it.each([
  [1366, 768, 1],
  [1920, 1080, 1],
  [2560, 1440, 1.15],
  [3840, 2160, 1.75],
  [4400, 2500, 2],
  [9000, 9000, 2.2],
  [0, 1080, 1],
])('suits a window of %s × %s with %s', (width, height, scale) => {
  expect(autoUiScale(width, height)).toBe(scale);
});

it.each([
  ['1.25', 1.25],
  ['auto', 'auto'],
  ['', 'auto'],
  ['0.4', 'auto'],
  ['3', 3],
  ['Infinity', 'auto'],
  [null, 'auto'],
])('reads the stored scale %s as %s', (stored, scale) => {
  vi.stubGlobal('localStorage', { getItem: () => stored });
  expect(readUiScale()).toBe(scale);
});
