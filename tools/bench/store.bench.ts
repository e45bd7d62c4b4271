// The projects folder as a firm has it after some years: every project in its proposal folder.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { listProjects } from '../../src/store/projectList.ts';
import { saveProject } from '../../src/store/projects.ts';
import { sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

/**
 * The second size starts when the first has finished and removed its folder, so the two never
 * compete for the disk.
 */
export async function rows(): Promise<BenchRow[]> {
  return [...(await rowsFor(100)), ...(await rowsFor(1000))];
}

async function rowsFor(count: number): Promise<BenchRow[]> {
  const dir = mkdtempSync(join(tmpdir(), 'kelvora-bench-'));
  try {
    // The folder is filled before the clock starts. The file names are kept because the save
    // measured below overwrites the first of them.
    const files = Array.from(
      { length: count },
      (_, i) => saveProject(`Склад ${i}`, projectText(i), {}, dir).file,
    );
    const start = performance.now();
    // Has to come before `timeOf`, whose many calls would leave no first listing to measure.
    await listProjects(dir);
    const first = performance.now() - start;
    const text = projectText(0);
    return [
      { what: `list of ${count} projects, the first after a start`, ms: first },
      // Without new files the list is made at once, before its promise is given.
      { what: `list of ${count} projects`, ms: timeOf(() => listProjects(dir)) },
      {
        what: `save among ${count} projects`,
        ms: timeOf(() => saveProject(files[0]!, text, { force: true }, dir)),
      },
    ];
  } finally {
    // Runs after a failed save or listing too, so no folder with a thousand files stays behind.
    rmSync(dir, { recursive: true });
  }
}

/**
 * Ten rooms stand in a row 12 apart in the digest, so the fourth begins at 36.
 */
function projectText(index: number): string {
  const chambers = sampleRooms(10);
  const meta = { name: `Склад ${index}`, customer: 'ООО «Лёд»', id: `p-${index}` };
  const digest = {
    kind: 'new',
    rooms: chambers.length,
    plan: { rooms: chambers.map((_, i) => [i * 12, 0, 12, 18, 'cold']) },
  };
  return JSON.stringify({ format: 'nivalo-calc', version: 4, meta, chambers, digest }, null, 2);
}
