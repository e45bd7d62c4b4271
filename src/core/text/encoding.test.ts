import { expect, it } from 'vitest';
import { encodingOf } from './encoding.ts';

it.each([
  { encoding: 'utf-8', bytes: [0xd0, 0xa6, 0x31, 0xe2, 0x82, 0xbd, 0xf0, 0x9f, 0x93, 0x84] },
  { encoding: 'utf-8', bytes: [0xef, 0xbb, 0xbf, 0xd0, 0xa6] },
  { encoding: 'utf-8', bytes: [] },
  { encoding: 'windows-1251', bytes: [0xd6, 0x31] },
  { encoding: 'windows-1251', bytes: [0x31, 0xd6] },
  { encoding: 'windows-1251', bytes: [0xff, 0x31] },
  { encoding: 'utf-16le', bytes: [0xff, 0xfe, 0x26, 0x04] },
  { encoding: 'utf-16be', bytes: [0xfe, 0xff, 0x04, 0x26] },
])('takes $bytes for $encoding', ({ encoding, bytes }) => {
  expect(encodingOf(Uint8Array.from(bytes))).toBe(encoding);
});
