// The browser's own preferences in the profile of the program's window.
import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { writeWhole } from '../server/wholeFile.ts';

/**
 * Preferences without which the browser's offers to keep the password and to translate the page would cover the
 * program.
 */
const QUIET = { credentials_enable_service: false, translate: { enabled: false } };

/**
 * Puts these preferences into a profile. To be called while no browser uses it: a browser writes its preferences when
 * it ends.
 */
export function quietProfile(profile: string): void {
  const folder = join(profile, 'Default');
  const file = join(folder, 'Preferences');
  let kept: object = {};
  try {
    kept = JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    // A new profile, or one that the browser will begin anew.
  }
  try {
    mkdirSync(folder, { recursive: true });
    writeWhole(file, JSON.stringify({ ...kept, ...QUIET }));
  } catch {
    // The offers can be declined.
  }
}
