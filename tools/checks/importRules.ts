// Who may import whom. Types may come from anywhere, but `core` never looks outside itself, and no file leads back to
// itself: what two files need of each other stands in a third one.
import { dirname, posix } from 'node:path';

/** Rooms of the core from the ground up: each may import from itself and from those before it. */
export const CORE_ROOMS = [
  'text',
  'data',
  'room',
  'coolers',
  'storage',
  'loads',
  'plan',
  'refrigeration',
  'placement',
  'construction',
  'scene',
  'estimate',
  'proposal',
  'project',
  'assistant',
];

/** Rooms of the page in the same order. Files directly in `page` start the program and may use them all. */
export const PAGE_ROOMS = [
  'kit',
  'store',
  'cloud',
  'company',
  'project',
  'drawings',
  'scene',
  'settings',
  'home',
  'proposal',
  'assistant',
  'editor',
];

/** What the value imports of each part of the program may reach. */
const REACH: Record<string, string[]> = {
  core: ['core'],
  server: ['server', 'core'],
  store: ['store', 'server', 'core'],
  cloud: ['cloud', 'server', 'core'],
  assistant: ['assistant', 'server', 'core'],
  desktop: ['desktop', 'store', 'cloud', 'server', 'core'],
  page: ['page', 'core'],
};

/** Kit knows no projects: of the core it may use only words and numbers. */
const KIT_REACH = ['page/kit', 'core/text'];

export interface ImportLine {
  from: string;
  typeOnly: boolean;
  /** Loaded when it is wanted, not with the file that names it. */
  isLater?: true;
}

/** The modules a source file names, static and dynamic. */
export function importsOf(source: string): ImportLine[] {
  const found: ImportLine[] = [];
  const statements = /^\s*(?:import|export)\s+(type\s+)?(?:[\w*{][^;'"]*?\sfrom\s+)?['"]([^'"]+)['"]/gm;
  for (const [line, type, from] of source.matchAll(statements)) {
    const names = /\{([^}]*)\}/.exec(line)?.[1];
    const onlyTypes =
      names !== undefined &&
      !/^\s*(?:import|export)\s+\w+\s*,/.test(line) &&
      names.split(',').every((name) => name.trim() === '' || /^type\s/.test(name.trim()));
    found.push({ from: from!, typeOnly: type !== undefined || onlyTypes });
  }
  for (const [, from] of source.matchAll(/\bimport\(\s*['"]([^'"]+)['"]/g)) {
    found.push({ from: from!, typeOnly: false, isLater: true });
  }
  return found;
}

/** The ways that lead from a file back to itself. `imports` names what each file imports, as paths below `src`. */
export function circlesIn(imports: ReadonlyMap<string, readonly string[]>): string[][] {
  const found: string[][] = [];
  const done = new Set<string>();
  const follow = (file: string, way: readonly string[]) => {
    const start = way.indexOf(file);
    if (start >= 0) found.push([...way.slice(start), file]);
    if (start >= 0 || done.has(file)) return;
    for (const target of imports.get(file) ?? []) follow(target, [...way, file]);
    done.add(file);
  };
  for (const file of imports.keys()) follow(file, []);
  return found;
}

/** The way by which a file has `wanted` loaded with it, or nothing. `imports` is that of `circlesIn`. */
export function wayTo(
  wanted: RegExp,
  file: string,
  imports: ReadonlyMap<string, readonly string[]>,
  seen = new Set<string>(),
): string[] | undefined {
  if (wanted.test(file)) return [file];
  if (seen.has(file)) return undefined;
  seen.add(file);
  for (const target of imports.get(file) ?? []) {
    const way = wayTo(wanted, target, imports, seen);
    if (way) return [file, ...way];
  }
  return undefined;
}

/** The file that a line of `file` names, as a path below `src`. */
export function targetOf(file: string, { from }: ImportLine): string | undefined {
  return from.startsWith('.') ? posix.normalize(posix.join(dirname(file), from)) : undefined;
}

/** Why `file` may not import `line`, or nothing. `file` is a path below `src` with forward slashes. */
export function wrongImport(file: string, line: ImportLine): string | undefined {
  const part = file.split('/')[0]!;
  // Pages that only developers open may use the made-up projects of `tools`, like tests.
  const isTest = /\.test\.tsx?$|^page\/.*\/(sample|gallery)\.tsx$/.test(file);
  const target = targetOf(file, line);
  if (target === undefined) {
    if (part === 'core' && !isTest && line.from !== 'zod') return 'the core uses no package but zod';
    return undefined;
  }
  if (isTest) return undefined;
  if (target.startsWith('..')) return 'sources import nothing from outside src';
  const targetPart = target.split('/')[0]!;
  if (part === 'core' && targetPart !== 'core') return 'the core knows nothing outside itself';
  if (isAway(file, target)) return 'the projects list and the editor do not know each other';
  if (line.typeOnly) return undefined;
  if (!(REACH[part] ?? []).includes(targetPart)) return `${part} may not import from ${targetPart}`;
  if (part === 'core') return wrongRoom(CORE_ROOMS, file, target);
  if (file.startsWith('page/kit/') && !KIT_REACH.some((root) => target.startsWith(`${root}/`))) {
    return 'the kit knows no projects';
  }
  if (part === 'page' && targetPart === 'page') return wrongPageRoom(file, target);
  return undefined;
}

/** Whether an import leads from the home to the editor or back: what both need belongs into a room below them. */
function isAway(file: string, target: string): boolean {
  const [from, to] = [file, target].map((path) => /^page\/(home|editor)\//.exec(path)?.[1]);
  return from !== undefined && to !== undefined && from !== to;
}

/** Why a file of the page may not import another one. The files that start the page stand above all rooms. */
function wrongPageRoom(file: string, target: string): string | undefined {
  if (file.split('/').length === 2) return undefined;
  if (target.split('/').length === 2) return 'only the start of the page may import it';
  return wrongRoom(PAGE_ROOMS, file, target);
}

function wrongRoom(rooms: readonly string[], file: string, target: string): string | undefined {
  const [, room, inner] = file.split('/');
  const [, targetRoom, targetInner] = target.split('/');
  // Files directly in `core` (records, memo) are the ground floor: all may use them, they use no room.
  if (targetInner === undefined) return undefined;
  if (inner === undefined) return `${room} may not import from a room`;
  if (rooms.indexOf(targetRoom!) <= rooms.indexOf(room!)) return undefined;
  return `${room} may not import from ${targetRoom}: it stands below it in src/README.md`;
}
