import { expect, it } from 'vitest';
import { extractApiKey } from './extractApiKey.ts';

const KEY = `sk-ant-${'aB3_-'.repeat(4)}`;

it.each([
  [`Ваш ключ: ${KEY}.`, KEY],
  [`  ${KEY.slice(0, 12)}\u200B\r\n  ${KEY.slice(12)}`, KEY],
  [KEY.slice(0, -1), ''],
  ['', ''],
])('finds in %j the key %j', (text, key) => {
  expect(extractApiKey(text)).toBe(key);
});
