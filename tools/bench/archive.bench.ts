// The archive of past proposals after some years: 10,000 documents.
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { indexStats, moveOn, saveExtraction } from '../../src/assistant/archive/database.ts';
import { openPast } from '../../src/assistant/archive/past.ts';
import { scan } from '../../src/assistant/archive/scan.ts';
import { findSimilar, searchKp } from '../../src/assistant/archive/search.ts';
import { together } from '../../src/server/together.ts';
import { recordOf } from '../objects/madeUpArchive.ts';
import { type BenchRow, timeOf } from './timing.ts';

const FILES = 10_000;
const TEXT = 'Коммерческое предложение. '.repeat(400);

export async function rows(): Promise<BenchRow[]> {
  const dir = mkdtempSync(join(tmpdir(), 'kelvora-bench-'));
  const config = { archiveRoots: [dir], indexDir: join(dir, 'ai-index') };
  const past = openPast(config);
  try {
    for (let i = 0; i < FILES; i += 1) {
      const folder = join(dir, `${2022 + (i % 5)} ГОД`, `Объект ${Math.floor(i / 50)}`);
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, `КП ${i}.txt`), '');
    }
    const db = past.index();
    const first = await timeOfScan();
    together(db, () => {
      const files = db.prepare('SELECT path, rel, year FROM files').all();
      for (const [i, file] of files.entries()) {
        const { path, rel, year } = file as { path: string; rel: string; year: number };
        moveOn(db, path, 'text', { text: TEXT });
        saveExtraction(db, { path, rel, year }, recordOf(i));
      }
    });
    return [
      { what: `scan of ${FILES} new files`, ...first },
      { what: `scan of ${FILES} known files`, ...(await timeOfScan()) },
      {
        what: '  search by words and temperature',
        ms: timeOf(() => searchKp(db, { query: 'Омск', t_max: -15 })),
      },
      { what: '  units like a wanted one', ms: timeOf(() => findSimilar(db, { t_room: -18, q0_kw: 12 })) },
      { what: '  counts for the status', ms: timeOf(() => indexStats(db)) },
    ];
  } finally {
    past.close();
    rmSync(dir, { recursive: true });
  }

  async function timeOfScan(): Promise<{ ms: number }> {
    const start = performance.now();
    await scan(past.index(), config);
    return { ms: performance.now() - start };
  }
}
