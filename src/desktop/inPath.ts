import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Program file of the first of these commands that is installed. */
export function inPath(...commands: string[]): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  return commands
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find((path) => existsSync(path));
}
