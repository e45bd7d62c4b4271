// Files that another program has open, as on Windows: nothing can be renamed into their place, or away from there.
import fs from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';

/** What Windows says of them, one as often as the other. */
const CODES = ['EPERM', 'EACCES', 'EBUSY'];

/** Refuses the renames of which `isLocked` says so; gives the way to end that. */
export function lockFiles(isLocked: (from: string, to: string) => boolean): () => void {
  const rename = fs.renameSync;
  let refusals = 0;
  const become = (renameSync: typeof rename) => {
    Object.assign(fs, { renameSync });
    syncBuiltinESMExports(); // for modules that have imported it by its name
  };
  become((from, to) => {
    if (!isLocked(String(from), String(to))) return rename(from, to);
    const code = CODES[refusals++ % CODES.length];
    throw Object.assign(new Error(`${code}: rename '${from}' -> '${to}'`), { code });
  });
  return () => become(rename);
}
