// Before tests and scripts that open a page: builds what has changed since, and sees to a browser.
import { execFileSync } from 'node:child_process';
import { join } from 'node:path';

export default function prepareTests(): void {
  execFileSync(process.execPath, [join(import.meta.dirname, '../setup.mjs'), 'tests'], { stdio: 'inherit' });
}
