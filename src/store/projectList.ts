// The projects list: one entry for each file of the projects folder.
import { type Stats, statSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate as pause } from 'node:timers/promises';
import { modifiedOf } from '../server/wholeFile.ts';
import { isGone, projectFiles } from './projectPaths.ts';
import type { ProjectListItem } from './records.ts';
import { forgetOthers, knownSummary, lastSummary, readSummary } from './summaries.ts';

/** Reading goes on this long before other requests get their turn. */
const SLICE_MS = 15;

/** All projects, newest first. `unread` gets the folders and files that could not be read. */
export async function listProjects(dir: string, unread = new Set<string>()): Promise<ProjectListItem[]> {
  const paths = new Set<string>();
  const items: ProjectListItem[] = [];
  let paused = false;
  let sliceEnd = performance.now() + SLICE_MS;
  for (const file of projectFiles(dir, unread)) {
    const path = join(dir, file);
    const stats = fileStats(path, unread);
    if (!stats) continue;
    let summary = knownSummary(path, stats);
    if (!summary && !unread.has(path)) {
      if (performance.now() > sliceEnd) {
        await pause();
        paused = true;
        sliceEnd = performance.now() + SLICE_MS;
      }
      summary = readSummary(path, stats);
      if (!summary) unread.add(path);
    }
    paths.add(path);
    items.push({ file, ...(summary ?? lastSummary(path)), modified: modifiedOf(stats), size: stats.size });
  }
  // Projects may have been saved or renamed meanwhile. Now that the files are known, one more look is quick.
  if (paused) return listProjects(dir, unread);
  forgetOthers(paths);
  return items.sort((a, b) => b.modified - a.modified);
}

/** The file's state, or nothing when it is no file or cannot be examined. */
function fileStats(path: string, unread: Set<string>): Stats | undefined {
  try {
    const stats = statSync(path);
    return stats.isFile() ? stats : undefined;
  } catch (error) {
    if (!isGone(error)) unread.add(path);
    return undefined;
  }
}
