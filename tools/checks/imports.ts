// Checks the direction of every import below src, and that none of them leads in a circle.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { CORE_ROOMS, circlesIn, importsOf, PAGE_ROOMS, targetOf, wayTo, wrongImport } from './importRules.ts';

const root = join(import.meta.dirname, '../../src');
const files = readdirSync(root, { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.tsx?$/.test(file));

const lines = new Map(files.map((file) => [file, importsOf(readFileSync(join(root, file), 'utf8'))]));

const faults = files.flatMap((file) => {
  const [, part, room] = /^(core|page)\/([^/]+)\//.exec(file) ?? [];
  if (room && !(part === 'core' ? CORE_ROOMS : PAGE_ROOMS).includes(room)) {
    return [`${file}: no such room in the ${part}`];
  }
  return lines.get(file)!.flatMap((line) => {
    const reason = wrongImport(file, line);
    return reason ? [`${file}: ${line.from}: ${reason}`] : [];
  });
});

const targets = [...lines].map(([file, found]): [string, string[]] => [
  file,
  found.flatMap((line) => targetOf(file, line) ?? []),
]);
faults.push(...circlesIn(new Map(targets)).map((way) => `a circle: ${way.join(' → ')}`));

// These tables and their checks are 350 kB, which the user would wait for before he sees his projects.
const TABLES = /^core\/data\/(compressors|dekna|prices)\//;
const loadedAtOnce = [...lines].map(([file, found]): [string, string[]] => [
  file,
  found.flatMap((line) => (line.typeOnly || line.isLater ? [] : (targetOf(file, line) ?? []))),
]);
const slowStart = wayTo(TABLES, 'page/App.tsx', new Map(loadedAtOnce));
if (slowStart) faults.push(`the projects list would wait for the tables: ${slowStart.join(' → ')}`);

console.log(faults.join('\n') || `${files.length} files import in the right direction`);
process.exitCode = faults.length === 0 ? 0 : 1;
