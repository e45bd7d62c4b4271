// For the store's tests: `it` with an empty folder of its own, and the text of a small project.
import { mkdtempSync, rmSync, utimesSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { it as test } from 'vitest';

export const it = test.extend<{ dir: string }>({
  // biome-ignore lint/correctness/noEmptyPattern: vitest reads the fixture's needs from this pattern.
  dir: async ({}, use) => {
    const dir = mkdtempSync(join(tmpdir(), 'kelvora-store-'));
    await use(dir);
    rmSync(dir, { recursive: true });
  },
});

/** For cases that need a name too long for the disk: elsewhere the limits differ. */
export const itOnLinux = it.runIf(process.platform === 'linux');

/** Text of a project with these `meta` fields. */
export function projectText(meta: Record<string, unknown> = {}, rest: Record<string, unknown> = {}): string {
  return JSON.stringify({ format: 'nivalo-calc', version: 4, meta, chambers: [], ...rest });
}

/** Gives a file a modification time, ms. */
export function setTime(path: string, time: number): void {
  utimesSync(path, time / 1000, time / 1000);
}
