// The program with its usual folders and ports, until its window is closed.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { systemSentence } from '../server/systemErrors.ts';
import { findBrowser } from './browser.ts';
import { showError } from './dialogs.ts';
import { userDataFolder } from './folders.ts';
import { startProgram } from './program.ts';
import { T } from './texts.ts';

const WEB_PORT = 5183;
const AI_PORT = 5184;

/**
 * Returns only when there is no window; the other ways end the process here.
 */
export async function run(): Promise<void> {
  const root = join(import.meta.dirname, '../..');
  const program = await startProgram({
    version: JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).version,
    userData: userDataFolder(),
    pageFolder: join(root, 'dist/page'),
    port: WEB_PORT,
    assistantScript: join(root, 'src/assistant/main.ts'),
    assistantPort: AI_PORT,
    browser: findBrowser(),
    browserArgs: [],
  }).catch((error) => {
    // Errors with a sentence for the user, such as a missing right to write, are shown without a
    // stack trace. Anything else is thrown on.
    const sentence = systemSentence(error);
    if (!sentence) throw error;
    showError(T.notStarted, sentence);
    process.exit(1);
  });
  if (program === 'port taken') {
    showError(T.busy, T.busyDetail.replace('<port>', String(WEB_PORT)));
    process.exit(1);
  }
  // Exits with code 0, since the running copy has been called forward.
  if (program === 'already running') process.exit();
  if (program.window) {
    // `closed` also resolves when the browser ends by itself, so the server and the assistant are
    // stopped then, too.
    await program.window.closed;
    await program.stop();
    process.exit();
  }
  // No exit here: the server keeps the process alive for the page in the user's usual browser.
  console.log(T.noWindow.replace('<origin>', program.origin));
}
