/*
 * Runs five kills; `crashTest` itself throws on a lost project.
 */
import { expect, it } from 'vitest';
import { crashTest } from './crashTest.ts';

it('loses no project when the store is killed at any moment', async () => {
  const { saves } = await crashTest(5);
  expect(saves).toBeGreaterThan(0);
});
