// Files that another program has open, as on Windows: nothing can be renamed into their place, or away from there.
import fs from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';

/** Refuses the renames of which `isLocked` says so; gives the way to end that. */
export function lockFiles(isLocked: (from: string, to: string) => boolean): () => void {
  const rename = fs.renameSync;
  const become = (renameSync: typeof rename) => {
    Object.assign(fs, { renameSync });
    syncBuiltinESMExports(); // for modules that have imported it by its name
  };
  become((from, to) => {
    if (!isLocked(String(from), String(to))) return rename(from, to);
    throw Object.assign(new Error(`EBUSY: resource busy or locked, rename '${from}'`), { code: 'EBUSY' });
  });
  return () => become(rename);
}
