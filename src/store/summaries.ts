// What the list shows of each project. A file is read once, and again only after it has changed.
import { readFileSync, type Stats, statSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { onlyText } from '../core/plainRecords.ts';
import { saveNameIn } from '../core/project/file/versions.ts';
import type { ProjectDigest } from '../core/records.ts';
import { EXT, withoutEnding } from './fileNames.ts';
import type { ProjectSummary } from './records.ts';
import { readStored } from './storedProject.ts';

/** Summaries by absolute path, each with the state of the file that it was read from. */
let known = new Map<string, { state: string; summary: ProjectSummary }>();

/** The file in which the summaries outlast the program, if there is one, and whether it lacks some. */
let keptIn: string | undefined;
let isBehind = false;

/** Time of this file: another version of it may make other summaries. */
const MADE_BY = statSync(import.meta.filename).mtimeMs;

/** Takes over the summaries of the last start: to read thousands of large projects again would take seconds. */
export function keepSummaries(file: string): void {
  keptIn = file;
  try {
    const { madeBy, summaries } = JSON.parse(readFileSync(file, 'utf8'));
    if (madeBy === MADE_BY) known = new Map(summaries);
  } catch {
    // The first list makes them all.
  }
}

/** The summary of a file that is still as it was; nothing when the file has to be read. */
export function knownSummary(path: string, stats: Stats): ProjectSummary | undefined {
  const entry = known.get(path);
  return entry?.state === stateOf(stats) ? entry.summary : undefined;
}

/** Reads the summary of a file; nothing when it cannot be read: another program has locked it. */
export function readSummary(path: string, stats: Stats): ProjectSummary | undefined {
  let text: string;
  try {
    text = readFileSync(path, 'utf8');
  } catch {
    return undefined;
  }
  const summary = summaryOf(path, text);
  known.set(path, { state: stateOf(stats), summary });
  isBehind = true;
  return summary;
}

/** What was known of a file before it was locked. */
export function lastSummary(path: string): ProjectSummary {
  return known.get(path)?.summary ?? summaryOf(path, '');
}

/** Forgets the summaries of all other files. To be called after a list, with the paths of all its projects. */
export function forgetOthers(paths: ReadonlySet<string>): void {
  for (const path of known.keys()) if (!paths.has(path)) known.delete(path);
  if (!isBehind || keptIn === undefined) return;
  isBehind = false;
  try {
    writeFileSync(keptIn, JSON.stringify({ madeBy: MADE_BY, summaries: [...known] }));
  } catch {
    // The next start reads the projects themselves.
  }
}

/**
 * What tells a file from its successor. Time and size alone do not: the sync between computers saves with the former
 * time. The place on the disk and the time of the last change to the entry do.
 */
function stateOf({ mtimeMs, size, ino, ctimeMs }: Stats): string {
  return [mtimeMs, size, ino, ctimeMs].join();
}

function summaryOf(path: string, text: string): ProjectSummary {
  const stored = readStored(text);
  const { meta, chambers, build, cost, digest } = stored;
  const save = saveNameIn(stored);
  const rooms = Array.isArray(chambers) ? chambers : [];
  const [id, country, currency] = [meta?.id, meta?.country, meta?.currency].map(onlyText);
  return {
    name: onlyText(meta?.name) || withoutEnding(basename(path), EXT),
    customer: asStored(meta?.customer),
    engineer: asStored(meta?.engineer),
    status: asStored(meta?.status),
    city: onlyText(rooms[0]?.input?.climate?.region) || onlyText(build?.city),
    kpNumber: asStored(cost?.kp?.number),
    chambers: rooms.length,
    ...(typeof digest === 'object' && digest !== null && { digest: digest as ProjectDigest }),
    ...(id && { id }),
    ...(save && { save }),
    ...(country && { country }),
    ...(currency && { currency }),
  };
}

function asStored(value: unknown): string {
  return (value ?? '') as string;
}
