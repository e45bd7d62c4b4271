// The program's own log: one line an event, for whoever looks into a customer's trouble.
import { appendFileSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';

export type Log = (...values: unknown[]) => void;

export function openLog(userData: string): Log {
  return (...values) => {
    try {
      mkdirSync(userData, { recursive: true });
      appendFileSync(
        join(userData, 'kelvora.log'),
        `${new Date().toISOString()} ${values.map(String).join(' ')}\n`,
      );
    } catch {
      // A full disk must not stop the program because of its log.
    }
  };
}
