// The assistant runs beside the program, in a process of its own: a fault of either leaves the other running.
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { closeSync, existsSync, openSync } from 'node:fs';
import { getCompileCacheDir } from 'node:module';
import { dirname, join } from 'node:path';
import type { Log } from './log.ts';

export interface AssistantSettings {
  /** Program file of the assistant; a copy of the program without one runs without an assistant. */
  script: string;
  /** Port on which other programs look for the assistant. When it is taken, the assistant listens on a free one. */
  port: number;
  userData: string;
  log: Log;
}

export interface AssistantProcess {
  /** The port on which it listens; nothing while it does not. */
  port(): number | undefined;
  /** Starts it anew, with the environment of this moment, once the old one has left its port. */
  restart(): void;
  /** Resolves when it has ended. */
  stop(): Promise<void>;
}

/** The system closes the channel between both when the program ends in any way; so the assistant ends, too. */
const END_WITH_PROGRAM = "--import=data:text/javascript,process.on('disconnect',()=>process.exit())";

export function startAssistant({ script, port, userData, log }: AssistantSettings): AssistantProcess {
  let running: ChildProcess | undefined;
  let listensOn: number | undefined;
  let stopped = false;

  function start(): void {
    if (stopped) return;
    const child = forkAssistant({ script, userData, env: { NIVALO_AI_PORT: String(port) } });
    child.on('error', (error) => log(`помощник не запущен: ${error.message}`));
    child.on('message', (message) => {
      if (running === child) listensOn = (message as { port: number }).port;
    });
    child.on('exit', (code) => {
      log(`помощник завершился: ${code}`);
      if (running === child) forget();
    });
    running = child;
  }

  function forget(): void {
    running = undefined;
    listensOn = undefined;
  }

  if (existsSync(script)) start();
  else log('помощник не входит в сборку');

  return {
    port: () => listensOn,
    restart() {
      const old = running;
      forget();
      old?.on('exit', start);
      old?.kill();
    },
    async stop() {
      stopped = true;
      if (!running) return;
      running.kill();
      await once(running, 'exit');
    },
  };
}

export interface AssistantFork extends Pick<AssistantSettings, 'script' | 'userData'> {
  /** Variables that take the place of those of this process. */
  env: NodeJS.ProcessEnv;
}

/** One process of the assistant. It tells its port as soon as it listens, and ends with this one. */
export function forkAssistant({ script, userData, env }: AssistantFork): ChildProcess {
  const output = openOutput(userData);
  const child = fork(script, {
    execArgv: [END_WITH_PROGRAM],
    env: { ...process.env, ...compiled(), ...env },
    stdio: ['ignore', output, output, 'ipc'],
  });
  if (output !== 'ignore') closeSync(output);
  return child;
}

/** Lets the assistant keep its compiled sources where this process does: it starts in the same second as the window. */
function compiled(): NodeJS.ProcessEnv {
  const folder = getCompileCacheDir();
  return folder ? { NODE_COMPILE_CACHE: dirname(folder) } : {};
}

/** What the assistant writes goes to a log of its own, or nowhere when the disk refuses it. */
function openOutput(userData: string): number | 'ignore' {
  try {
    return openSync(join(userData, 'ai-server.log'), 'a');
  } catch {
    return 'ignore';
  }
}
