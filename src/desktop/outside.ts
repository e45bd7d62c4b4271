// Addresses that are not the program's own: the system opens them.
import { spawn } from 'node:child_process';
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
