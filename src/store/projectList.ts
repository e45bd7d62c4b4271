// The projects list: one entry for each file of the projects folder.
import { type Stats, statSync } from 'node:fs';
import { join } from 'node:path';
import { setImmediate as pause } from 'node:timers/promises';
import { modifiedOf } from '../server/wholeFile.ts';
import { projectFiles } from './projectPaths.ts';
import type { ProjectListItem } from './records.ts';
import { forgetOthers, knownSummary, readSummary } from './summaries.ts';

/** Reading goes on this long before other requests get their turn. */
const SLICE_MS = 15;

/** All projects, newest first. */
export async function listProjects(dir: string): Promise<ProjectListItem[]> {
  const paths = new Set<string>();
  const items: ProjectListItem[] = [];
  let paused = false;
  let sliceEnd = performance.now() + SLICE_MS;
  for (const file of projectFiles(dir)) {
    const path = join(dir, file);
    const stats = fileStats(path);
    if (!stats) continue;
    let summary = knownSummary(path, stats);
    if (!summary) {
      if (performance.now() > sliceEnd) {
        await pause();
        paused = true;
        sliceEnd = performance.now() + SLICE_MS;
      }
      summary = readSummary(path, stats);
    }
    paths.add(path);
    items.push({ file, ...summary, modified: modifiedOf(stats), size: stats.size });
  }
  // Projects may have been saved or renamed meanwhile. Now that the files are known, one more look is quick.
  if (paused) return listProjects(dir);
  forgetOthers(paths);
  return items.sort((a, b) => b.modified - a.modified);
}

/** The file's state, or nothing when it is no file or cannot be examined. */
function fileStats(path: string): Stats | undefined {
  try {
    const stats = statSync(path);
    return stats.isFile() ? stats : undefined;
  } catch {
    return undefined;
  }
}
