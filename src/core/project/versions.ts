// Which of two stored texts of a project is the newer one: each says from which versions it was made.
import { isRecord, onlyText, parseJson } from '../plainRecords.ts';
import type { Versions } from '../records.ts';

/** Openings that a file tells of, some 2 kB of them. */
const MOST_OPENINGS = 100;
/** Openings that are looked at: a text that was opened as often again still tells of them. */
const COMPARED = MOST_OPENINGS / 2;

export function versionsOf(text: string): Versions {
  const { versions, savedAt } = fileOf(text);
  // Earlier programs said only when they saved.
  return isRecord(versions) ? (versions as Versions) : savedAt ? { [onlyText(savedAt)]: 1 } : {};
}

export function saysVersions(text: string): boolean {
  return isRecord(fileOf(text).versions);
}

/** The versions after one more save by the window that has opened the project under this name. */
export function withSave(versions: Versions, opening: string): Versions {
  return atMost({ ...versions, [opening]: savesOf(versions, opening) + 1 });
}

/** Whether a text is the other one, or was made from it. */
export function holds(text: string, other: string): boolean {
  const versions = versionsOf(text);
  const others = Object.entries(versionsOf(other)).slice(-COMPARED);
  return others.length > 0 && others.every(([opening, saves]) => savesOf(versions, opening) >= saves);
}

export function isMadeFrom(text: string, earlier: string): boolean {
  return holds(text, earlier) && !holds(earlier, text);
}

export function allVersions(one: Versions, other: Versions): Versions {
  const all = { ...other };
  for (const [opening, saves] of Object.entries(one)) all[opening] = Math.max(saves, savesOf(other, opening));
  return atMost(all);
}

/** Which of two texts counts when neither was made from the other: the same one on every computer. */
export function isLater(text: string, other: string): boolean {
  const [time, otherTime] = [text, other].map((one) => onlyText(fileOf(one).savedAt)) as [string, string];
  return time === otherTime ? text > other : time > otherTime;
}

function savesOf(versions: Versions, opening: string): number {
  return Object.hasOwn(versions, opening) ? Number(versions[opening]) : 0;
}

function atMost(versions: Versions): Versions {
  return Object.fromEntries(Object.entries(versions).slice(-MOST_OPENINGS));
}

function fileOf(text: string): Record<string, unknown> {
  const file = parseJson(text);
  return isRecord(file) ? file : {};
}
