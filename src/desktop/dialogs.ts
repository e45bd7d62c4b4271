// The system's own dialogs, for what the page cannot show.
import { execFile, spawnSync } from 'node:child_process';
import { promisify } from 'node:util';
import { inPath } from './inPath.ts';
import { T } from './texts.ts';

// Texts and folders come into the scripts as variables: as part of them, a folder's name could run commands. They start
// without `windowsHide`, which would hide the dialog with its console, and the program would wait for it for ever.

const ERROR_SCRIPT = `
Add-Type -AssemblyName System.Windows.Forms
[void][Windows.Forms.MessageBox]::Show($env:KELVORA_TEXT, $env:KELVORA_TITLE, 'OK', 'Error')
`;

const FOLDER_SCRIPT = `
$ErrorActionPreference = 'Stop'
[Console]::OutputEncoding = New-Object Text.UTF8Encoding $false
Add-Type -AssemblyName System.Windows.Forms
$owner = New-Object Windows.Forms.Form -Property @{ TopMost = $true; ShowInTaskbar = $false; Opacity = 0 }
$owner.Show()
$dialog = New-Object Windows.Forms.FolderBrowserDialog
$dialog.Description = $env:KELVORA_TITLE
$dialog.ShowNewFolderButton = $true
if ($env:KELVORA_START_FOLDER) { $dialog.SelectedPath = $env:KELVORA_START_FOLDER }
if ($dialog.ShowDialog($owner) -eq 'OK') { $dialog.SelectedPath }
$owner.Close()
`;

/** Tells the user why the program cannot start: in the terminal, and in a box where the system has one. */
export function showError(title: string, text: string): void {
  console.error(`${title}. ${text}`);
  if (process.platform === 'win32') {
    const env = { ...process.env, KELVORA_TITLE: title, KELVORA_TEXT: text };
    spawnSync('powershell.exe', ['-NoProfile', '-Command', ERROR_SCRIPT], { env });
  } else {
    spawnSync('zenity', ['--error', '--no-markup', `--title=${title}`, `--text=${text}`]);
  }
}

/** Asks for a folder; `null` when the user cancels. */
export type FolderDialog = (start?: string) => Promise<string | null>;

/** The system's folder dialog. On Linux it has to be installed, on a Mac there is none for a program like this. */
export function folderDialog(): FolderDialog | undefined {
  if (process.platform === 'win32') return pickWithPowerShell;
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

export async function pickWithPowerShell(start = ''): Promise<string | null> {
  const { stdout } = await promisify(execFile)(
    'powershell.exe',
    ['-NoProfile', '-STA', '-Command', FOLDER_SCRIPT],
    { env: { ...process.env, KELVORA_TITLE: T.pickFolder, KELVORA_START_FOLDER: start } },
  );
  return stdout.trim() || null;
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
