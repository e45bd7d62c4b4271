// Times what a person feels, on made-up projects. Each file of tools/bench brings its rows.
// `npm run bench -- store loads` runs only the files named.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { BenchRow } from './bench/timing.ts';

// What the build puts into the page's code.
Object.assign(globalThis, { BUILD_SETTINGS: {} });

const folder = join(import.meta.dirname, 'bench');
const wanted = process.argv.slice(2);
const files = readdirSync(folder).filter((file) => file.endsWith('.bench.ts'));
for (const file of files.sort()) {
  const subject = file.replace('.bench.ts', '');
  if (wanted.length > 0 && !wanted.includes(subject)) continue;
  const { rows } = (await import(join(folder, file))) as { rows: () => BenchRow[] | Promise<BenchRow[]> };
  console.log(`\n${subject}`);
  for (const { what, ms } of await rows()) console.log(`  ${what.padEnd(64)} ${timeText(ms).padStart(12)}`);
}

function timeText(ms: number): string {
  if (ms < 1) return `${(ms * 1000).toPrecision(3)} µs`;
  return `${ms < 100 ? ms.toPrecision(3) : Math.round(ms)} ms`;
}
