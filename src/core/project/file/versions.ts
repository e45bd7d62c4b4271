// Which of two stored texts of a project is the newer one. Every save has a name: the opening of the project in which it
// was made, and its number there. A text names the saves that it goes on from, and its own one last. So the newer text is
// the one that names the other's last save; where neither does, both hold work of their own.
import { isRecord, onlyText, parseJson } from '../../plainRecords.ts';
import type { Versions } from '../../records.ts';

/**
 * Openings that a file tells of, some 2 kB of them. The oldest ones go: a text that was opened so often since is a
 * stranger's, and stays beside the new one.
 */
const MOST_OPENINGS = 100;

/** How a text stands to another one of the same project. `same`: one save, with other notes of the program in it. */
export type Kinship = 'same' | 'newer' | 'older' | 'apart';

export function kinship(text: string, other: string): Kinship {
  const [isNewer, isOlder] = [holds(text, other), holds(other, text)];
  if (isNewer && saveName(text) === saveName(other) && savedAt(text) === savedAt(other)) return 'same';
  // Clocks that go wrong can make two texts name each other, and so can a foreign program that changes one of them.
  if (isNewer === isOlder) return 'apart';
  return isNewer ? 'newer' : 'older';
}

/** Whether a text is the other one, or goes on from it: then nothing in the other one is missed. */
export function holds(text: string, other: string): boolean {
  return names(text, saveName(other));
}

/** Whether a text names a save: as its own one, or as one that it goes on from. */
export function names(text: string, save: string): boolean {
  const end = save.lastIndexOf(' ');
  return end >= 0 && savesOf(versionsOf(text), save.slice(0, end)) >= Number(save.slice(end));
}

/** Whether a text names the save that the other one named last before its own: one that it goes on from or has seen to. */
export function namesOrigin(text: string, other: string): boolean {
  const origin = Object.entries(versionsOf(other)).at(-2);
  return !origin || names(text, origin.join(' '));
}

/** The name of the save that made a text, "" for one that does not say. */
export function saveName(text: string): string {
  return saveNameIn(fileOf(text));
}

/** The same for a text that is parsed already. */
export function saveNameIn(file: StoredVersions): string {
  return lastOf(versionsIn(file))?.join(' ') ?? '';
}

export function versionsOf(text: string): Versions {
  return versionsIn(fileOf(text));
}

export function saysVersions(text: string): boolean {
  return isRecord(fileOf(text).versions);
}

/** The versions after one more save in this opening. */
export function withSave(versions: Versions, opening: string): Versions {
  return withLast(versions, [opening, savesOf(versions, opening) + 1]);
}

/** The versions of a text after another one has been seen to. */
export function joinedVersions(versions: Versions, seen: Versions): Versions {
  const all = { ...seen };
  for (const [opening, saves] of Object.entries(versions)) {
    all[opening] = Math.max(saves, savesOf(seen, opening));
  }
  return [lastOf(seen), lastOf(versions)].reduce<Versions>(
    (joined, last) => (last ? withLast(joined, [last[0], all[last[0]]!]) : joined),
    all,
  );
}

/**
 * Which of two texts counts where neither goes on from the other: the same one on every computer. Of one save it is the
 * text with more notes.
 */
export function isLater(text: string, other: string): boolean {
  const [time, otherTime] = [savedAt(text), savedAt(other)];
  if (time !== otherTime) return time > otherTime;
  return text.length === other.length ? text > other : text.length > other.length;
}

const savedAt = (text: string) => onlyText(fileOf(text).savedAt);

type Save = [opening: string, number: number];

/** The fields of a project's file that tell of its versions. */
interface StoredVersions {
  versions?: unknown;
  savedAt?: unknown;
}

function versionsIn({ versions, savedAt }: StoredVersions): Versions {
  // Earlier programs said only when they saved.
  return isRecord(versions) ? (versions as Versions) : savedAt ? { [onlyText(savedAt)]: 1 } : {};
}

function withLast(versions: Versions, last: Save): Versions {
  const { [last[0]]: _, ...others } = versions;
  return Object.fromEntries([...Object.entries(others), last].slice(-MOST_OPENINGS));
}

function lastOf(versions: Versions): Save | undefined {
  return Object.entries(versions).at(-1);
}

function savesOf(versions: Versions, opening: string): number {
  return Object.hasOwn(versions, opening) ? Number(versions[opening]) : 0;
}

function fileOf(text: string): StoredVersions {
  const file = parseJson(text);
  return isRecord(file) ? file : {};
}
