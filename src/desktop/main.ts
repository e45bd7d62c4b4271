// What `npm start` runs.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { LOCAL_ENV_FILE, loadLocalEnv } from '../store/localEnv.ts';
import { findBrowser } from './browser.ts';
import { showError } from './dialogs.ts';
import { userDataFolder } from './folders.ts';
import { T } from './texts.ts';

const WEB_PORT = 5183;
const AI_PORT = 5184;

const root = join(import.meta.dirname, '../..');

loadLocalEnv(LOCAL_ENV_FILE);
// The store fixes its settings when it loads, so it comes after them.
const { startProgram } = await import('./program.ts');

const program = await startProgram({
  version: JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).version,
  userData: userDataFolder(),
  pageFolder: join(root, 'dist/page'),
  port: WEB_PORT,
  assistantScript: join(root, 'src/assistant/main.ts'),
  assistantPort: AI_PORT,
  browser: findBrowser(),
  browserArgs: [],
});

if (program === 'port taken') {
  showError(T.busy, T.busyDetail.replace('<port>', String(WEB_PORT)));
  process.exit(1);
} else if (program === 'already running') {
  process.exit();
} else if (program.window) {
  await program.window.closed;
  await program.stop();
  process.exit();
} else {
  console.log(T.noWindow.replace('<origin>', program.origin));
}
