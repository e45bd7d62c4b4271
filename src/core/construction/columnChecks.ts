// What stands in the way of columns, of the canopy and of frames alike: doors, rooms, old walls, other footings.
import { buildingOf } from '../plan/building.ts';
import { placeChambers } from '../plan/places.ts';
import { isFreeRect, overlaps, type PlanRect, pointInRoom, widened } from '../plan/rects.ts';
import { HALL } from '../plan/throughBuilding.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import type { BuildDesigns } from './buildDesigns.ts';
import { IN_WALL_M } from './canopy/canopyChecks.ts';
import { trussLayout } from './canopy/trussLayout.ts';
import type { FrameDesign } from './frames/frame.ts';
import { frameGeometry } from './frames/frameGeometry.ts';
import { frameTitle } from './frames/frames.ts';
import type { Footing } from './ground/footings.ts';
import { chamberOutlines, outlineRect } from './panels/outlines.ts';
import { TOUCH_M } from './steel/bays.ts';
import { doorwaysOf } from './steel/doorways.ts';
import { oldWalls } from './steel/oldBuildings.ts';
import { AT_WALL_M, canopyColumns, frameColumns, type SteelColumn } from './steelOnPlan.ts';

/** The columns of the canopy, or of one frame. */
interface Structure {
  frame?: FrameDesign;
  /** In texts: "Колонны навеса". */
  of: 'навеса' | 'каркаса';
  /** What its remarks begin with. */
  title: string;
  /** Each with the base of its footing. */
  columns: readonly (SteelColumn & { base: PlanRect })[];
}

type NamedRect = PlanRect & { name: string };

export function checkColumns(
  designs: BuildDesigns,
  chambers: readonly WorkingChamber[],
  build: BuildSettings,
): Remark[] {
  const structures = structuresOf(designs, chambers, build);
  const doorways = doorwaysOf(chambers);
  const walls = oldWalls(chambers);
  return [
    ...structures.flatMap((one) => [
      ...inDoorways(one, doorways),
      ...inRooms(one, chambers, build),
      ...underOldWalls(one, walls),
    ]),
    ...sharedFootings(structures),
  ];
}

function structuresOf(
  { r: canopy, pb }: BuildDesigns,
  chambers: readonly WorkingChamber[],
  build: BuildSettings,
): Structure[] {
  const places = placeChambers(chambers, chambers[0]!.id);
  const frames = (pb?.frames ?? []).map((frame, _, all): Structure => {
    const geometry = frameGeometry(frame, chambers.find(({ id }) => id === frame.chamberId)!);
    const corner = places.find(({ id }) => id === frame.chamberId)!;
    const columns = onFootings(frameColumns(geometry, corner), frame.foundations);
    return { frame, of: 'каркаса', title: frameTitle(frame, all), columns };
  });
  if (!canopy) return frames;
  const columns = onFootings(canopyColumns(trussLayout(chambers, build)), canopy.foundations);
  return [{ of: 'навеса', title: '', columns }, ...frames];
}

function onFootings(columns: readonly SteelColumn[], footings: readonly Footing[]): Structure['columns'] {
  return columns.map((column) => {
    const { B } = footings.find(({ mark }) => mark === column.mark)!;
    return { ...column, base: widened({ x: column.x, y: column.y, length: 0, width: 0 }, B / 2) };
  });
}

function inDoorways({ of, title, columns }: Structure, doorways: readonly NamedRect[]): Remark[] {
  const met = doorways.flatMap((way) =>
    columns
      .filter((column) => pointInRoom(column, way, TOUCH_M))
      .map(({ axis }) => `«${way.name}» — ось ${axis}`),
  );
  if (met.length === 0) return [];
  const text = `${title}Колонны ${of} стоят в проезде дверей: ${met.join(', ')}. Передвиньте двери либо измените пролёт или шаг колонн.`;
  return [remark('columnInDoorway', text)];
}

/** The columns that are spoken of together, and what helps where they stand in rooms. */
const EDGE = {
  who: 'Крайние колонны навеса',
  advice: 'Уменьшите расстояние от камер до оси колонн или отодвиньте камеры навеса от этих помещений.',
};
const MIDDLE = {
  who: 'Средние колонны навеса',
  advice: 'Поставьте средние колонны по стенам прохода (коридора) или разделите помещения по оси колонн.',
};
const OF_FRAME = { who: 'Колонны каркаса', advice: 'Передвиньте эти помещения.' };
const GROUPS = { Ф1: EDGE, Ф2: MIDDLE, ФК1: OF_FRAME, ФК2: OF_FRAME };

function inRooms(
  { frame, title, columns }: Structure,
  chambers: readonly WorkingChamber[],
  { colRoom }: BuildSettings,
): Remark[] {
  const rooms = roomsAround(frame, chambers, colRoom);
  // A frame has columns at the walls that its room shares with boxes.
  const margin = frame ? AT_WALL_M : IN_WALL_M;
  return [...Map.groupBy(columns, ({ mark }) => GROUPS[mark])].flatMap(([{ who, advice }, group]) => {
    const met = group.flatMap((column) => rooms.filter((room) => pointInRoom(column, room, margin)));
    if (met.length === 0) return [];
    const counts = [...new Set(met)].map(
      (room) => `«${room.name}» — ${met.filter((one) => one === room).length} шт.`,
    );
    return [remark('columnInRoom', `${title}${who} стоят внутри помещений: ${counts.join(', ')} ${advice}`)];
  });
}

/**
 * What stands among the columns: the boxes in the room of a frame; for the canopy all rooms but the one that its middle
 * columns are meant for, and the hall of the existing building with all that stands in it.
 */
function roomsAround(
  frame: FrameDesign | undefined,
  chambers: readonly WorkingChamber[],
  colRoom: string | undefined,
): NamedRect[] {
  const rooms = chambers.filter(
    ({ id, input, inBuilding }) => id !== colRoom && input.inside?.id === frame?.chamberId && !inBuilding,
  );
  const outlines = chamberOutlines(rooms, chambers).map(outlineRect);
  const hall = frame ? undefined : buildingOf(chambers, chambers[0]!.id);
  if (!hall) return outlines;
  const { ox, oy, b } = hall;
  return [...outlines, { name: HALL, x: ox, y: oy, length: b.length, width: b.width }];
}

/** Columns whose footings reach under old walls. */
function underOldWalls({ of, title, columns }: Structure, walls: readonly PlanRect[]): Remark[] {
  const under = columns.filter(({ base }) => !isFreeRect(base, walls));
  if (under.length === 0) return [];
  const axes = `${under.length > 1 ? 'оси' : 'ось'} ${under.map(({ axis }) => axis).join(', ')}`;
  const text = `${title}Фундаменты ${of} заходят под стены существующего здания: ${axes}. Отодвиньте колонны от здания или усильте его фундаменты по обследованию.`;
  return [remark('footingUnderOldWall', text)];
}

/** Footings that would lie over each other, within a structure or of two. */
function sharedFootings(structures: readonly Structure[]): Remark[] {
  return structures.flatMap((one, i) =>
    structures
      .slice(i)
      .filter(({ columns }) =>
        one.columns.some((a) => columns.some((b) => a !== b && overlaps(a.base, b.base, TOUCH_M))),
      )
      .map((other) => {
        const text = `Подошвы фундаментов ${whose(one, other)} перекрываются — нужен общий фундамент под ними, отдельный расчёт.`;
        return remark('footingsMeet', one === other ? one.title + text : text);
      }),
  );
}

function whose(one: Structure, other: Structure): string {
  if (one === other) return 'соседних колонн';
  const second = `«${other.frame!.name}»`;
  return one.frame ? `каркасов «${one.frame.name}» и ${second}` : `навеса и каркаса ${second}`;
}
