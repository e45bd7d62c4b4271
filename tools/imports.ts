// Checks the direction of every import below src.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { CORE_ROOMS, importsOf, PAGE_ROOMS, wrongImport } from './importRules.ts';

const root = join(import.meta.dirname, '..', 'src');
const files = readdirSync(root, { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.tsx?$/.test(file));

const faults = files.flatMap((file) => {
  const [, part, room] = /^(core|page)\/([^/]+)\//.exec(file) ?? [];
  if (room && !(part === 'core' ? CORE_ROOMS : PAGE_ROOMS).includes(room)) {
    return [`${file}: no such room in the ${part}`];
  }
  return importsOf(readFileSync(join(root, file), 'utf8')).flatMap((line) => {
    const reason = wrongImport(file, line);
    return reason ? [`${file}: ${line.from}: ${reason}`] : [];
  });
});

console.log(faults.join('\n') || `${files.length} files import in the right direction`);
process.exitCode = faults.length === 0 ? 0 : 1;
