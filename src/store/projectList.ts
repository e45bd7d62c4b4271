// The projects list: one entry for each file of the projects folder.
import { readFileSync, type Stats, statSync } from 'node:fs';
import { basename, join } from 'node:path';
import { setImmediate as pause } from 'node:timers/promises';
import { onlyText } from '../core/plainRecords.ts';
import type { ProjectDigest } from '../core/records.ts';
import { EXT, withoutEnding } from './fileNames.ts';
import { projectFiles, projectsDir } from './projectPaths.ts';
import type { ProjectListItem, ProjectSummary } from './records.ts';
import { readStored } from './storedProject.ts';
import { modifiedOf } from './wholeFile.ts';

/** Summaries by absolute path, each with the state of the file that it was read from. */
const known = new Map<string, { state: string; summary: ProjectSummary }>();

/** Reading goes on this long before other requests get their turn. */
const SLICE_MS = 15;

/** All projects, newest first. Only files that changed since the last list are read again. */
export async function listProjects(dir = projectsDir()): Promise<ProjectListItem[]> {
  const seen = new Set<string>();
  const items: ProjectListItem[] = [];
  let paused = false;
  let sliceEnd = performance.now() + SLICE_MS;
  for (const file of projectFiles(dir)) {
    const path = join(dir, file);
    const stats = fileStats(path);
    if (!stats) continue;
    const state = stateOf(stats);
    let entry = known.get(path);
    if (entry?.state !== state) {
      if (performance.now() > sliceEnd) {
        await pause();
        paused = true;
        sliceEnd = performance.now() + SLICE_MS;
      }
      entry = { state, summary: summaryOf(path) };
      known.set(path, entry);
    }
    seen.add(path);
    items.push({ file, ...entry.summary, modified: modifiedOf(stats), size: stats.size });
  }
  // Projects may have been saved or renamed meanwhile. Now that the files are known, one more look is quick.
  if (paused) return listProjects(dir);
  for (const path of known.keys()) if (!seen.has(path)) known.delete(path);
  return items.sort((a, b) => b.modified - a.modified);
}

/**
 * Time and size alone do not tell a file from its successor: the sync between computers saves with the former
 * time. The place on the disk and the time of the last change to the entry do.
 */
function stateOf({ mtimeMs, size, ino, ctimeMs }: Stats): string {
  return [mtimeMs, size, ino, ctimeMs].join();
}

function summaryOf(path: string): ProjectSummary {
  const { meta, chambers, build, cost, digest } = readStored(readText(path));
  const rooms = Array.isArray(chambers) ? chambers : [];
  const id = onlyText(meta?.id);
  return {
    name: onlyText(meta?.name) || withoutEnding(basename(path), EXT),
    customer: asStored(meta?.customer),
    engineer: asStored(meta?.engineer),
    status: asStored(meta?.status),
    city: onlyText(rooms[0]?.input?.climate?.region) || onlyText(build?.city),
    kpNumber: asStored(cost?.kp?.number),
    chambers: rooms.length,
    ...(typeof digest === 'object' && digest !== null && { digest: digest as ProjectDigest }),
    ...(id !== '' && { id }),
  };
}

function asStored(value: unknown): string {
  return (value ?? '') as string;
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

function readText(path: string): string {
  try {
    return readFileSync(path, 'utf8');
  } catch {
    return '';
  }
}
