// Runs before `npm start` and `npm test` and prepares what is missing or has changed: the locked packages, the built
// page and, for `node tools/setup.mjs tests`, the sample pages and a browser; for `packages` only those. Plain
// JavaScript: a new machine has only its own Node.
import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));

if (!packagesAreThere()) {
  console.log('Installing packages…');
  // Packages that are there already stay: another copy may be running from them.
  run(existsSync(join(root, 'node_modules')) ? 'npm install --no-save' : 'npm ci');
}
if (process.argv[2] !== 'packages') preparePage();
if (process.argv[2] === 'tests') {
  prepareSamples();
  run('node tools/testing/testBrowser.ts');
}

/** Whether node_modules holds what the lock file names. */
function packagesAreThere() {
  const present = packagesOf('node_modules/.package-lock.json');
  const wanted = Object.entries(packagesOf('package-lock.json'));
  return wanted.every(
    ([path, { version, optional }]) => !path || optional || present[path]?.version === version,
  );
}

function packagesOf(file) {
  return existsSync(join(root, file)) ? JSON.parse(readFileSync(join(root, file), 'utf8')).packages : {};
}

function preparePage() {
  if (!build('Building the page…', 'vite build', 'page', ['src/page', 'src/core'])) return;
  // A window that is still open may ask for parts of the former page.
  const assets = join(root, 'dist/page/assets');
  for (const name of readdirSync(assets)) {
    const file = join(assets, name);
    if (statSync(file).mtimeMs < Date.now() - 24 * 3_600_000) rmSync(file);
  }
}

/** The pages that show the editor, the page kit and the documents on made-up objects. */
function prepareSamples() {
  const sources = ['src/page', 'src/core', 'tools'];
  build('Building the sample pages…', 'vite build --mode samples', 'samples', sources);
}

/** Builds into a folder of `dist` unless that was built from the very files that are there. */
function build(title, command, folder, sources) {
  const list = join(root, 'dist', folder, 'sources.txt');
  const states = ['package-lock.json', 'vite.config.ts', 'build.json', ...sources]
    .filter((path) => existsSync(join(root, path)))
    .flatMap(statesOf)
    .join('\n');
  if (existsSync(list) && readFileSync(list, 'utf8') === states) return false;
  console.log(title);
  run(`${command} --logLevel warn`);
  writeFileSync(list, states); // as they were before the build: what changed meanwhile is built next time
  return true;
}

/**
 * A line for a file, or for each in a folder but tests. Whether a file is newer than the build would not tell: a new
 * version of the program may be unpacked with the times of its making.
 */
function statesOf(path) {
  const info = statSync(join(root, path));
  if (!info.isDirectory()) return [`${path} ${info.size} ${info.mtimeMs}`];
  const names = readdirSync(join(root, path)).filter((name) => !/\.test\.tsx?$/.test(name));
  return names.sort().flatMap((name) => statesOf(`${path}/${name}`));
}

/** Runs a command of the packages or of the system; its failure ends everything. */
function run(command) {
  const PATH = [join(root, 'node_modules/.bin'), process.env.PATH].join(delimiter);
  const { status } = spawnSync(command, {
    cwd: root,
    env: { ...process.env, PATH },
    stdio: 'inherit',
    shell: true,
  });
  if (status !== 0) process.exit(status ?? 1);
}
