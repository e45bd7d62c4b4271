// Page tests need a browser: Debian's Chromium is installed where that is allowed.
import { execFileSync } from 'node:child_process';
import { findBrowser } from '../../src/desktop/browser.ts';
import { inPath } from '../../src/desktop/inPath.ts';

if (!findBrowser() && process.getuid?.() === 0 && inPath('apt-get')) {
  console.log('Installing Chromium…');
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  execFileSync('apt-get', ['update', '-qq'], { env, stdio: 'inherit' });
  const install = ['install', '-qq', '-y', '--no-install-recommends', 'chromium'];
  execFileSync('apt-get', install, { env, stdio: ['ignore', 'ignore', 'inherit'] });
}
if (!findBrowser()) {
  console.error('The page tests need a browser: install Chromium, Chrome or Edge.');
  process.exitCode = 1;
}
