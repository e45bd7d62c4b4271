// What the system opens for the program: addresses of others, and folders.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import type { Log } from './log.ts';

const OPENERS: Partial<Record<NodeJS.Platform, [string, ...string[]]>> = {
  win32: ['rundll32.exe', 'url.dll,FileProtocolHandler'],
  darwin: ['open'],
};

/** Opens web pages, mail and phone numbers. The system could run a program for anything else. */
export function openOutside(url: string, log: Log): void {
  const { protocol, href } = new URL(url);
  if (!['http:', 'https:', 'mailto:', 'tel:'].includes(protocol)) {
    log(`адрес не открыт: ${href}`);
    return;
  }
  const [command, ...args] = OPENERS[process.platform] ?? ['xdg-open'];
  const child = spawn(command, [...args, href], { detached: true, stdio: 'ignore' });
  child.on('error', (error) => log(`адрес не открыт: ${href}: ${error.message}`));
  child.unref();
}

/** Shows a folder in the system's file manager. */
export async function showFolder(path: string): Promise<void> {
  const manager = { win32: 'explorer.exe', darwin: 'open' }[process.platform as string] ?? 'xdg-open';
  const child = spawn(manager, [path], { detached: true, stdio: 'ignore' });
  await once(child, 'spawn');
  child.unref();
}
