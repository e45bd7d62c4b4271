// Everything that can be proven without running the program: types, lint and format, direction of imports.
import { spawn } from 'node:child_process';

const TYPES = ['core', 'servers', 'page', 'testsAndTools'];
const jobs = [
  ...TYPES.map((part) => [`types of ${part}`, `tsc -p tools/types/${part}.json`]),
  ['lint and format', 'biome check --error-on-warnings --max-diagnostics=50'],
  ['imports', 'node tools/checks/imports.ts'],
];

const results = await Promise.all(jobs.map(([title, command]) => run(title, command)));
const told = new Set();
for (const { title, code, output } of results) {
  console.log(`${code === 0 ? 'ok    ' : 'FAILED'} ${title}`);
  if (code === 0) continue;
  // All parts read the core: a mistake there is told once.
  const lines = output.split('\n').filter((line) => line === '' || !told.has(line));
  for (const line of lines) told.add(line);
  console.log(lines.join('\n').trimEnd() || 'as above');
}
process.exitCode = results.every(({ code }) => code === 0) ? 0 : 1;

function run(title, command) {
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true });
    let output = '';
    child.stdout.on('data', (part) => (output += part));
    child.stderr.on('data', (part) => (output += part));
    child.on('close', (code) => resolve({ title, code, output }));
  });
}
