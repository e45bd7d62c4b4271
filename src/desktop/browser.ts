// The browser whose engine shows the program: any Chromium-family one that the machine has.
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { inPath } from './inPath.ts';

const WINDOWS = [
  'Microsoft\\Edge\\Application\\msedge.exe',
  'Google\\Chrome\\Application\\chrome.exe',
  'Chromium\\Application\\chrome.exe',
];
const MAC = ['Google Chrome', 'Microsoft Edge', 'Chromium'];
const LINUX = [
  'google-chrome-stable',
  'google-chrome',
  'microsoft-edge-stable',
  'microsoft-edge',
  'chromium',
  'chromium-browser',
];

/** The program file of the browser, or nothing when there is none. */
export function findBrowser(): string | undefined {
  if (process.platform === 'win32') {
    const { LOCALAPPDATA, ProgramFiles, 'ProgramFiles(x86)': ProgramFilesX86 } = process.env;
    const roots = [ProgramFilesX86, ProgramFiles, LOCALAPPDATA].filter((root) => root !== undefined);
    return WINDOWS.flatMap((path) => roots.map((root) => join(root, path))).find((path) => existsSync(path));
  }
  if (process.platform === 'darwin') {
    return MAC.map((name) => `/Applications/${name}.app/Contents/MacOS/${name}`).find((path) =>
      existsSync(path),
    );
  }
  return inPath(...LINUX);
}
