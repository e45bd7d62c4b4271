// The system's own dialogs, for what the page cannot show. The store has the folder dialog of Windows.
import { execFile, spawnSync } from 'node:child_process';
import { inPath } from './inPath.ts';
import { T } from './texts.ts';

/** The texts come in as variables: as part of the script they could run commands. */
const ERROR_SCRIPT = `
Add-Type -AssemblyName System.Windows.Forms
[void][Windows.Forms.MessageBox]::Show($env:KELVORA_TEXT, $env:KELVORA_TITLE, 'OK', 'Error')
`;

/** Tells the user why the program cannot start: in the terminal, and in a box where the system has one. */
export function showError(title: string, text: string): void {
  console.error(`${title}. ${text}`);
  if (process.platform === 'win32') {
    const env = { ...process.env, KELVORA_TITLE: title, KELVORA_TEXT: text };
    spawnSync('powershell.exe', ['-NoProfile', '-Command', ERROR_SCRIPT], { env, windowsHide: true });
  } else {
    spawnSync('zenity', ['--error', '--no-markup', `--title=${title}`, `--text=${text}`]);
  }
}

/** The folder dialog of a Linux desktop, when one is installed. */
export function linuxFolderDialog(): ((start?: string) => Promise<string | null>) | undefined {
  const zenity = inPath('zenity');
  const kdialog = inPath('kdialog');
  if (zenity) {
    const options = ['--file-selection', '--directory', `--title=${T.pickFolder}`];
    return (start) => choose(zenity, start === undefined ? options : [...options, `--filename=${start}/`]);
  }
  if (kdialog) {
    return (start = '.') => choose(kdialog, ['--title', T.pickFolder, '--getexistingdirectory', start]);
  }
  return undefined;
}

function choose(dialog: string, args: string[]): Promise<string | null> {
  return new Promise((resolve, reject) => {
    execFile(dialog, args, (error, output) => {
      // Both dialogs end with 1 when the user cancels.
      if (error && error.code !== 1) reject(error);
      else resolve(output.replace(/\n$/, '') || null);
    });
  });
}
