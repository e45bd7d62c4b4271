// Runs before `npm start` and `npm test` and prepares what is missing or has changed: the locked packages, the
// built page and, for `node tools/setup.mjs tests`, a browser; for `packages` only those. Plain JavaScript: a new
// machine has only its own Node.
import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, rmSync, statSync, utimesSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));

if (!packagesAreThere()) {
  console.log('Installing packages…');
  // Packages that are there already stay: another copy may be running from them.
  run(existsSync(join(root, 'node_modules')) ? 'npm install --no-save' : 'npm ci');
}
if (process.argv[2] !== 'packages' && !pageIsFresh()) buildPage();
if (process.argv[2] === 'tests') run('node tools/testBrowser.ts');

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

function pageIsFresh() {
  const built = changed('dist/page/index.html');
  return ['package-lock.json', 'vite.config.ts', 'src/page', 'src/core'].every(
    (path) => newest(path) <= built,
  );
}

function buildPage() {
  console.log('Building the page…');
  const start = Date.now();
  run('vite build --logLevel warn');
  // What changed meanwhile counts as newer than the build.
  utimesSync(join(root, 'dist/page/index.html'), new Date(start), new Date(start));
  // A window that is still open may ask for parts of the former page.
  const assets = 'dist/page/assets';
  for (const name of readdirSync(join(root, assets))) {
    const file = `${assets}/${name}`;
    if (changed(file) < start - 24 * 3_600_000) rmSync(join(root, file));
  }
}

/** Latest change of a file, or of anything in a folder but tests. Removed files change their folder. */
function newest(path) {
  const info = statSync(join(root, path));
  if (!info.isDirectory()) return info.mtimeMs;
  const parts = readdirSync(join(root, path)).filter((name) => !/\.test\.tsx?$/.test(name));
  return parts.reduce((latest, name) => Math.max(latest, newest(`${path}/${name}`)), info.mtimeMs);
}

function changed(path) {
  return statSync(join(root, path), { throwIfNoEntry: false })?.mtimeMs ?? 0;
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
