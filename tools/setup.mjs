// Runs before `npm start` and `npm test` and prepares what is missing or has changed: the locked packages, the built
// page and, for `node tools/setup.mjs tests`, the sample pages and a browser; for `packages` only those. Plain
// JavaScript: a new machine has only its own Node.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const purpose = process.argv[2];

/** The sources are TypeScript, which older ones do not run. */
const OLDEST_NODE = 24;
const isNodeOld = Number.parseInt(process.versions.node, 10) < OLDEST_NODE;

/** Longest time that another start is waited for. */
const LONGEST_MS = 10 * 60_000;

/** The system's word for why nothing can be written here. */
let refusal;

waitForOthers();
preparePackages();
checkNode();
if (purpose !== 'packages') preparePage();
if (purpose === 'tests') {
  prepareSamples();
  run('node tools/testing/testBrowser.ts');
}

/** Two starts at once, as after a double click too many, would install over each other. */
function waitForOthers() {
  const lock = join(root, '.cache/setup.pid');
  for (let tries = 0; !takePlace(lock); tries++) {
    if (tries === 0) console.log('Kelvora уже устанавливается в другом окне. Ждём, пока это закончится…');
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
  }
  process.on('exit', () => {
    if (!refusal || refusal === 'ENOSPC') rmSync(lock, { force: true });
  });
}

/** False while another process has it. What is ready also starts where nothing can be written, as on a full disk. */
function takePlace(lock) {
  try {
    mkdirSync(dirname(lock), { recursive: true });
    if (existsSync(lock) && !isHeld(lock)) rmSync(lock, { force: true });
    writeFileSync(lock, String(process.pid), { flag: 'wx' });
  } catch (error) {
    if (error.code === 'EEXIST') return false;
    refusal = error.code;
  }
  return true;
}

/** Whether the process that took the place still runs. Later another one may have the number of one that was killed. */
function isHeld(lock) {
  try {
    if (Date.now() - statSync(lock).mtimeMs > LONGEST_MS) return false;
    process.kill(Number(readFileSync(lock, 'utf8')), 0);
    return true;
  } catch (error) {
    return error.code !== 'ESRCH';
  }
}

/** Installs what the lock file names. What only checks and tests need comes with the first of them, and stays. */
function preparePackages() {
  const present = packagesOf('node_modules/.package-lock.json');
  const withTools = purpose === 'tests' || Object.values(present).some(({ dev }) => dev);
  const isThere = ([path, { version, dev, optional }]) => {
    if (path === 'node_modules/node' && isNodeOld && !hasOwnNode()) return false; // it got lost on the way
    if (path === '' || present[path]?.version === version || (dev && !withTools)) return true;
    return optional && !present[path]; // for another system
  };
  if (Object.entries(packagesOf('package-lock.json')).every(isThere)) return;
  console.log('Устанавливаются пакеты…');
  // Packages that are there already stay: another copy may be running from them.
  const install = existsSync(join(root, 'node_modules')) ? 'npm install --no-save' : 'npm ci';
  run(`${install} ${withTools ? '--include=dev' : '--omit=dev'}`);
}

/** The packages bring a Node of their own for most systems; elsewhere that of the computer has to do. */
function checkNode() {
  if (!isNodeOld || hasOwnNode()) return;
  endWith(
    `Для этого компьютера нужен Node.js ${OLDEST_NODE} или новее, а установлен ${process.versions.node}. ` +
      'Установите его с https://nodejs.org и запустите Kelvora снова.',
  );
}

function endWith(sentence) {
  console.error(sentence);
  process.exit(1);
}

function hasOwnNode() {
  return existsSync(join(root, 'node_modules/.bin/node'));
}

function packagesOf(file) {
  return existsSync(join(root, file)) ? JSON.parse(readFileSync(join(root, file), 'utf8')).packages : {};
}

function preparePage() {
  if (!build('Собирается страница…', 'vite build', 'page', ['src/page', 'src/core'])) return;
  // A window that is still open may ask for parts of the former page.
  const assets = join(root, 'dist/page/assets');
  for (const name of readdirSync(assets)) {
    const file = join(assets, name);
    if (statSync(file).mtimeMs < Date.now() - 24 * 3_600_000) rmSync(file);
  }
}

/** The pages that show the editor, the page kit and the documents on made-up objects. */
function prepareSamples() {
  const sources = ['src/page', 'src/core', 'tools/objects'];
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
  if (refusal === 'ENOSPC') endWith('На диске нет места. Освободите его и запустите Kelvora снова.');
  if (refusal) {
    endWith(
      `Нет права писать в папку ${root}. Перенесите её, например, в документы и запустите Kelvora снова.`,
    );
  }
  const PATH = [join(root, 'node_modules/.bin'), process.env.PATH].join(delimiter);
  const { status } = spawnSync(command, {
    cwd: root,
    // Without it a page built in a developer's terminal could be the slow one for development.
    env: { ...process.env, PATH, NODE_ENV: 'production' },
    stdio: 'inherit',
    shell: true,
  });
  if (status !== 0) process.exit(status ?? 1);
}
