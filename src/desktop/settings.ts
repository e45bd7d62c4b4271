// What the program remembers between its starts: "settings.json" in the user-data folder.
import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { isRecord } from '../core/plainRecords.ts';
import { writeWhole } from '../server/wholeFile.ts';

/** Keys of other versions of the program stay in the file. */
export interface ShellSettings {
  /** Absolute path of the projects folder that the user chose. */
  projectsDir?: string;
  /** The projects folder that was there at the last start, where none was chosen. */
  knownDir?: string;
  /** Folder where Windows keeps the user's documents, as it last said. */
  documentsDir?: string;
}

/** The stored settings; an unreadable file counts as empty. */
export function readSettings(userData: string): ShellSettings {
  try {
    const settings: unknown = JSON.parse(readFileSync(join(userData, 'settings.json'), 'utf8'));
    return isRecord(settings) ? settings : {};
  } catch {
    return {};
  }
}

/** Remembers some settings beside the others. A disk that refuses them must not stop the program. */
export function saveSettings(userData: string, changed: ShellSettings): void {
  try {
    mkdirSync(userData, { recursive: true });
    const settings = { ...readSettings(userData), ...changed };
    writeWhole(join(userData, 'settings.json'), `${JSON.stringify(settings, null, 2)}\n`);
  } catch {
    // The settings then hold only until the program ends.
  }
}
