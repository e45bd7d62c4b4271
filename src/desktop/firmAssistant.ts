// The assistant of the account service: a process of its own with the server's key, on a port that nobody else knows.
import type { ChildProcess } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { AssistantPort } from '../cloud/assistant.ts';
import { forkAssistant } from './assistantProcess.ts';
import type { Log } from './log.ts';

const SCRIPT = join(import.meta.dirname, '../assistant/main.ts');
/** Most that its answers cost in a month unless the server's settings say otherwise, $. */
const MONTHLY_LIMIT = '50';

export interface FirmAssistant {
  port: AssistantPort;
  stop(): void;
}

/** The assistant of a firm's server. It keeps what its answers have cost in `folder`. */
export function firmAssistant(folder: string, log: Log): FirmAssistant {
  let child: ChildProcess | undefined;
  let port: Promise<number> | undefined;

  function start(): Promise<number> {
    const home = join(folder, 'assistant');
    mkdirSync(home, { recursive: true, mode: 0o700 });
    const started = forkAssistant({
      script: SCRIPT,
      userData: folder,
      env: {
        NIVALO_AI_PORT: '0',
        NIVALO_AI_INDEX_DIR: home,
        NIVALO_AI_LIMIT_USD: process.env.NIVALO_AI_LIMIT_USD || MONTHLY_LIMIT,
        // The keys and the own service of whoever started the server stay his.
        HOME: home,
        USERPROFILE: home,
        OWN_AI_PROVIDER: 'anthropic',
      },
    });
    child = started;
    return new Promise((resolve, reject) => {
      started.once('message', (message) => resolve((message as { port: number }).port));
      started.once('error', reject);
      started.once('exit', (code) => {
        log(`помощник сервера завершился: ${code}`);
        port = undefined; // the next question starts it anew
        reject(new Error(`помощник сервера не запущен: ${code}`));
      });
    });
  }

  return {
    port() {
      if (!process.env.ANTHROPIC_API_KEY) return undefined;
      port ??= start();
      return port;
    },
    stop() {
      child?.kill();
    },
  };
}
