// A new project, and the text in which projects are stored: in the projects folder, as a download and as the
// draft of the browser.
import { DEFAULT_COST_SETTINGS } from '../../estimate/cost.ts';
import type { PriceMemory } from '../../estimate/priceBook.ts';
import { copyRecord, isNumber, isRecord, type PlainRecord, parseJson } from '../../plainRecords.ts';
import { normalizeBuilding } from '../../plan/building.ts';
import { overlappingChambers } from '../../plan/innerRooms.ts';
import { isSynced, syncLinks } from '../../plan/links.ts';
import { relinkLegacy } from '../../plan/relinkLegacy.ts';
import { DEFAULT_KP } from '../../proposal/kpDefaults.ts';
import type {
  Chamber,
  ChamberInput,
  ChamberPlace,
  ProjectCost,
  ProjectDigest,
  ProjectFile,
  ProjectMeta,
  ProjectState,
  Site,
  Versions,
  WallId,
} from '../../records.ts';
import { defaultInput, outdoorInput } from '../../room/defaultInput.ts';
import { unifyClimate } from '../../room/outdoorAir.ts';
import { defaultRoof, isPitched } from '../../room/roof.ts';
import { WALLS } from '../../room/surfaces.ts';
import { decimalText } from '../../text/numbers.ts';
import { withPlacedDoorsKept } from '../edits/waysIn.ts';
import type { Lost } from './mending.ts';
import { deepMerge } from './merge.ts';
import {
  type MigratedRooms,
  migrateBuild,
  otherTonnage,
  remoteMonitoringAsOption,
  separateNumbers,
  separateUnits,
} from './migrations.ts';
import { storedCost } from './storedCost.ts';
import { storedInput } from './storedInput.ts';
import { storedMeta } from './storedMeta.ts';

const PROJECT_FORMAT = 'nivalo-calc';
const PROJECT_VERSION = 4;

/** Largest distance of a room from the corner of the plan, m. */
const FARTHEST_M = 10_000;

/** Statuses of a project in the order in which they are offered. */
export const PROJECT_STATUSES: readonly string[] = [
  'Расчёт',
  'КП отправлено',
  'Согласование',
  'В работе',
  'Сдан',
  'Отказ',
];

/** A project as it came out of a file. */
export interface OpenedProject extends ProjectState {
  /** What reading had to change, a sentence each; absent when nothing. */
  fixes?: string[];
}

export function newMeta(): ProjectMeta {
  return { name: 'Новый расчёт', customer: '', engineer: '', comment: '' };
}

export function newProject(): ProjectState {
  const input = outdoorInput();
  input.door.home = { wall: 'wallA', position: 0.5 };
  const first: Chamber = { id: 'c1', name: 'Камера 1', input };
  return { meta: newMeta(), chambers: syncLinks([first]), activeId: first.id };
}

export function newProjectCost(): ProjectCost {
  return { settings: copyRecord(DEFAULT_COST_SETTINGS), choices: {}, kp: { ...DEFAULT_KP } };
}

export function toProjectFile(
  project: ProjectState,
  digest?: ProjectDigest,
  now = new Date(),
  versions?: Versions,
): ProjectFile {
  const { fixes: _, ...state }: OpenedProject = project;
  return {
    format: PROJECT_FORMAT,
    version: PROJECT_VERSION,
    savedAt: now.toISOString(),
    ...(versions && { versions }),
    ...state,
    ...(digest && { digest }),
  };
}

export function projectFileName({ name }: Pick<ProjectMeta, 'name'>): string {
  return `${fileNameText(name) || 'расчёт'}.nivalocalc.json`;
}

/** What every system takes as part of a file name; may be "". */
export function fileNameText(text: string): string {
  return (
    text
      // biome-ignore lint/suspicious/noControlCharactersInRegex: no system takes them in a file name.
      .replace(/[\\/:*?"<>|\u0000-\u001f]+/g, ' ')
      .replace(/\s+/g, ' ')
      .replace(/^[. ]+/, '')
      .trim()
      .slice(0, 100)
  );
}

/**
 * The project in the text of a file of any version. What can be mended is mended; a file that cannot be read
 * is refused with the text for the user. `memory` holds the articles that the firm chose last.
 */
export function parseProject(text: string, memory: PriceMemory = {}): OpenedProject {
  const file = fileOf(text);
  const version = typeof file.version === 'number' ? file.version : 1;
  const { chambers: stored, fixes } = roomsOf(file, version);
  const activeId = stored.find(({ id }) => id === file.activeId)?.id ?? stored[0]!.id;
  const lost: Lost = { values: 0 };
  const cost = isRecord(file.cost) ? normalizeCost(storedCost(file.cost, lost) as PlainRecord) : undefined;
  if (lost.values > 0) fixes.push(damageText('В ценах и КП', 'их'));

  const hadOtherAir = unifyClimate(stored);
  const take = (step: { chambers: Chamber[]; fixes: string[] }) => {
    fixes.push(...step.fixes);
    return step.chambers;
  };
  let chambers = version < 4 ? take(relinkLegacy(stored)) : syncLinks(stored);
  if (hadOtherAir) fixes.push(commonAirText(chambers[0]!));
  chambers = take(separateNumbers(chambers));
  chambers = take(separateUnits(chambers));
  if (version < 3) chambers = take(remoteMonitoringAsOption(chambers, cost?.choices ?? {}, memory));
  if (!isSynced(chambers)) chambers = syncLinks(chambers);
  fixes.push(...otherTonnage(stored, chambers));
  for (const [one, other] of overlappingChambers(chambers)) {
    fixes.push(
      `«${one.name}» и «${other.name}» стоят на плане друг на друге — передвиньте одну из них на плане «Помещения».`,
    );
  }
  const construction = isRecord(file.build) ? migrateBuild(file.build) : undefined;
  fixes.push(...(construction?.fixes ?? []));
  const site = siteOf(file.site);
  const built = { ...(construction && { build: construction.build }), ...(site && { site }) };
  return {
    meta: metaOf(file.meta),
    chambers: withPlacedDoorsKept({ chambers, ...built }),
    activeId,
    ...(cost && { cost }),
    ...built,
    ...(fixes.length > 0 && { fixes }),
  };
}

/** The stored prices and proposal over those of a new project. */
function normalizeCost(stored: PlainRecord): ProjectCost {
  const cost = deepMerge(newProjectCost(), stored);
  if (!isRecord(stored.settings) || 'overheadPct' in stored.settings) return cost;
  // Files from before the markups by group: only what did not change its meaning is taken over.
  const { rates, vatPct } = cost.settings;
  return { ...cost, settings: { ...copyRecord(DEFAULT_COST_SETTINGS), rates, vatPct } };
}

/** The place that a file gives a room; nothing when it gives none that can be used. */
export function normalizePlace(stored: unknown): ChamberPlace | undefined {
  if (!isRecord(stored)) return undefined;
  const { to, wall, offset, x, y } = stored;
  if (typeof to === 'string' && WALLS.includes(wall as WallId) && isOnSite(offset)) {
    return { to, wall: wall as WallId, offset };
  }
  return isOnSite(x) && isOnSite(y) ? { x, y } : undefined;
}

/**
 * Whether a place is near enough to the plan: a canopy over two rooms that stand a country apart would have more
 * trusses than a computer can hold.
 */
function isOnSite(metres: unknown): metres is number {
  return isNumber(metres) && Math.abs(metres) <= FARTHEST_M;
}

/** The stored input of a room over the default one. */
function normalizeInput(stored: unknown, lost: Lost): ChamberInput {
  if (stored === undefined) return defaultInput();
  if (!isRecord(stored) || !isWhole(stored)) throw new Error('В файле повреждены данные камеры.');
  const input = deepMerge(defaultInput(), storedInput(stored, lost));
  const { room, roof } = input;
  if (!isPitched(roof)) return input;
  if (!isNumber(roof.highM)) lost.values += 1; // its height decides the room's volume
  return { ...input, roof: { ...defaultRoof(room, roof.kind), ...roof } };
}

/** Whether the lists are there without which a room cannot be read; all else has a default. */
function isWhole({ surfaces = [], products = [], moreDoors = [] }: PlainRecord): boolean {
  const areRecords = (list: unknown): list is PlainRecord[] => Array.isArray(list) && list.every(isRecord);
  return (
    areRecords(surfaces) &&
    surfaces.every(({ layers }) => areRecords(layers)) &&
    [products, moreDoors].every(areRecords)
  );
}

function fileOf(text: string): PlainRecord {
  const file = parseJson(text);
  if (file === undefined) throw new Error('Файл не является JSON.');
  if (!isRecord(file) || file.format !== PROJECT_FORMAT) throw notOurs();
  if (typeof file.version === 'number' && file.version > PROJECT_VERSION) {
    throw new Error('Файл сохранён более новой версией Кельвора. Обновите программу.');
  }
  return file;
}

function notOurs(): Error {
  return new Error('Это не файл проекта Кельвора.');
}

function metaOf(stored: unknown): ProjectMeta {
  return deepMerge(newMeta(), storedMeta(stored, { values: 0 }));
}

function roomsOf(file: PlainRecord, version: number): MigratedRooms {
  // Version 1 has a single room.
  const list =
    isRecord(file.input) && !Array.isArray(file.chambers) ? [{ input: file.input }] : file.chambers;
  if (!Array.isArray(list)) throw notOurs();
  const fixes: string[] = [];
  const rooms = list.map((stored, i): Chamber => {
    if (!isRecord(stored)) throw new Error('В файле повреждён список камер.');
    const { id, named } = stored;
    const name = typeof stored.name === 'string' ? stored.name : `Камера ${i + 1}`;
    const place = version >= 4 ? normalizePlace(stored.place) : undefined;
    const lost: Lost = { values: 0 };
    const input = normalizeInput(stored.input, lost);
    if (lost.values > 0) fixes.push(damageText(`В данных «${name}»`, 'помещение'));
    return {
      id: typeof id === 'string' ? id : `c${i + 1}`,
      name,
      input,
      ...(place && { place }),
      ...(named === true && { named }),
    };
  });
  if (rooms.length === 0) throw new Error('В проекте нет камер.');
  return { chambers: withOwnIds(rooms), fixes };
}

function damageText(where: string, what: string): string {
  return `${where} были повреждённые значения — вместо них взяты обычные, проверьте ${what}.`;
}

/** The first of several rooms with one id keeps it, and with it whatever names the id. */
function withOwnIds(rooms: readonly Chamber[]): Chamber[] {
  const known = new Set(rooms.map(({ id }) => id));
  const seen = new Set<string>();
  return rooms.map((room) => {
    let { id } = room;
    if (seen.has(id)) {
      for (let n = 1; known.has(id); n++) id = `c${n}`;
      known.add(id);
    }
    seen.add(id);
    return { ...room, id };
  });
}

function commonAirText({ name, input }: Chamber): string {
  const { region, tOutside, rhOutside } = input.climate;
  return `Наружный воздух у камер был разный — у всех теперь как у «${name}»: ${region}, ${decimalText(tOutside)} °C, ${decimalText(rhOutside)} %.`;
}

function siteOf(stored: unknown): Site | undefined {
  if (!isRecord(stored)) return undefined;
  const { kind, building } = stored;
  if (kind !== 'reconstruction' && kind !== 'new') return undefined;
  const hasBuilding = kind === 'reconstruction' || isRecord(building);
  return { kind, ...(hasBuilding && { building: normalizeBuilding(building) }) };
}
