// Draws made-up projects as the plan sees them, to be looked at: `npx node tools/drawPlan.ts FOLDER` writes one
// SVG for each. Thick lines inside a room are the panels that it builds, on a red line nobody builds. Filled
// doors are the room's own, hollow ones what it knows of its neighbours'. Along the walls stands what lies
// beyond them, with its share of the wall. Coolers, units (А), condensers (К) and pipes have one colour a room,
// and their loads are printed.
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { syncCoolerLoads } from '../src/core/placement/coolerLoads.ts';
import { buildingColumns, buildingWallRects, DEFAULT_SITE_BUILDING } from '../src/core/plan/building.ts';
import { syncLinks } from '../src/core/plan/links.ts';
import { absoluteRects } from '../src/core/plan/places.ts';
import { type PlanRect, rightOf, topOf } from '../src/core/plan/rects.ts';
import { applySite } from '../src/core/plan/site.ts';
import { wallOwnership } from '../src/core/plan/wallOwnership.ts';
import type { Chamber, Door, Site, WallId, WorkingChamber } from '../src/core/records.ts';
import { doorsOf } from '../src/core/room/doorTypes.ts';
import { alongOf, isAlongX, surfaceOf, WALLS, wallLen } from '../src/core/room/surfaces.ts';
import { freePlaces } from '../src/core/storage/freePlaces.ts';
import { storageLayout } from '../src/core/storage/storage.ts';
import { decimalText, roundTo } from '../src/core/text/numbers.ts';
import { coolerLines, equipmentPicture } from './equipmentPicture.ts';
import { sampleRooms } from './sampleProjects.ts';
import { room } from './testRooms.ts';

/**
 * Scales only the outer size of the picture. Coordinates, line widths and font sizes inside it are
 * all in metres.
 */
const PX_PER_M = 40;
const MARGIN_M = 2;

/** The plan of the rooms, y upwards. */
export function planPicture(rooms: readonly WorkingChamber[]): string {
  const rects = absoluteRects(rooms);
  const building = rooms[0]?.building;
  // The walls of the building count as well, or the picture would cut them off where they reach
  // past the rooms. At least one room is needed: the minimum of an empty list is infinite.
  const all = [...rects.values(), ...(building ? buildingWallRects(building) : [])];
  const x0 = Math.min(...all.map((r) => r.x)) - MARGIN_M;
  const x1 = Math.max(...all.map(rightOf)) + MARGIN_M;
  const y0 = Math.min(...all.map((r) => r.y)) - MARGIN_M;
  const y1 = Math.max(...all.map(topOf)) + MARGIN_M;
  // SVG counts y downwards, so what is drawn has its y negated and the view begins at `-y1`. With
  // y from -2 to 10 it begins at -10, is 12 high and takes 480 pixels.
  const size = `width="${(x1 - x0) * PX_PER_M}" height="${(y1 - y0) * PX_PER_M}"`;
  // Hosts first, so that the rooms inside them are drawn on top.
  const order = [...rooms].sort((a, b) => Number(Boolean(a.input.inside)) - Number(Boolean(b.input.inside)));
  // SVG paints in this order, later over earlier. Panels follow after all the floors and doors
  // after all the panels, so the floor of a neighbour cannot hide a wall line.
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" ${size} viewBox="${x0} ${-y1} ${x1 - x0} ${y1 - y0}"`,
    ' font-family="sans-serif" font-size="0.3">',
    box({ x: x0, y: y0, length: x1 - x0, width: y1 - y0 }, 'fill="#fff"'),
    ...(building ? buildingWallRects(building).map((r) => box(r, 'fill="#999"')) : []),
    ...(building ? buildingColumns(building).map(({ x, y }) => dot(x, y)) : []),
    ...order.map((one) => roomPicture(one, rects.get(one.id)!)),
    ...order.flatMap((one) => WALLS.map((wall) => panels(one, wall, rects.get(one.id)!, rooms))),
    ...order.map((one) => doorsPicture(one, rects.get(one.id)!)),
    equipmentPicture(rooms),
    '</svg>',
  ].join('\n');
}

function roomPicture(chamber: WorkingChamber, rect: PlanRect): string {
  const { room: sizes, existingRoom } = chamber.input;
  // An existing room is grey whatever its temperature. Otherwise -18 gives blue, 5 green and 12
  // yellow; the limits themselves go to the warmer side, so -5 is green and 8 yellow.
  const fill = existingRoom ? '#eee' : sizes.tRoom < -5 ? '#dbe7ff' : sizes.tRoom < 8 ? '#e2f5f0' : '#fff6dd';
  const centre = { x: rect.x + rect.length / 2, y: rect.y + rect.width / 2 };
  const about = `${texts(sizes.length)} × ${texts(sizes.width)} × ${texts(sizes.height)} м, ${texts(sizes.tRoom)} °C`;
  return [
    box(rect, `fill="${fill}" stroke="#444" stroke-width="0.02"`),
    goods(chamber, rect),
    ...WALLS.map((wall) => beyond(chamber, wall, rect)),
    text(centre.x, centre.y + 0.2, chamber.name, 'font-weight="bold" font-size="0.42"'),
    text(centre.x, centre.y - 0.3, about),
  ].join('\n');
}

/** The panels that the room builds, and where a partition is left out. */
function panels(
  chamber: WorkingChamber,
  wall: WallId,
  rect: PlanRect,
  rooms: readonly WorkingChamber[],
): string {
  // Such walls give an empty string, which is only a blank line in the SVG.
  if (chamber.input.existingRoom || surfaceOf(chamber.input, wall)?.noPanels) return '';
  const { skip, walls, raise } = wallOwnership(rooms, chamber.id);
  const whole: [number, number] = [0, wallLen(wall, rect)];
  // Stretches listed for the wall win, even if the list is empty. Without an entry the room builds
  // the whole wall, unless the wall is among the skipped ones.
  const own = walls[wall]?.own ?? (skip.includes(wall) ? [] : [whole]);
  // Of the stretches taken by others only those switched off are drawn; the rest get no line here.
  const open = walls[wall]?.taken.filter(({ off }) => off) ?? [];
  // The depths keep the colours apart: blue fills the first 0.16 m, red the first 0.05 m, and
  // orange lies behind the blue from 0.16 to 0.24 m.
  return [
    ...own.map(([a0, a1]) => strip(rect, wall, a0, a1, 0, 0.16, 'fill="#1f6feb"')),
    ...open.map(({ a0, a1 }) => strip(rect, wall, a0, a1, 0, 0.05, 'fill="#d22"')),
    ...(raise[wall] ?? []).map(({ a0, a1 }) => strip(rect, wall, a0, a1, 0.16, 0.08, 'fill="#f80"')),
  ].join('\n');
}

/** What lies beyond each stretch of the wall. */
function beyond(chamber: WorkingChamber, wall: WallId, rect: PlanRect): string {
  const surface = surfaceOf(chamber.input, wall);
  if (!surface) return '';
  const length = wallLen(wall, rect);
  const note = (along: number, row: number, words: string) => {
    // Notes stand inside the room, 0.45 m from the wall, and each further row moves 0.35 m
    // inwards: the second is at 0.8 m.
    const at = pointAt(rect, wall, along, 0.45 + row * 0.35);
    // Words on the walls along y are turned about their own point. Its y is negated here too,
    // because `text` draws at the negated one; otherwise the words would swing away from the wall.
    const turn = isAlongX(wall) ? '' : `transform="rotate(-90 ${at.x} ${-at.y})"`;
    return text(at.x, at.y, words, `${turn} fill="#555" font-size="0.26"`);
  };
  // A wall that is not divided gets one note at its middle, with a percentage only if a share is
  // known.
  if (!surface.parts) {
    const share = surface.linkShare === undefined ? '' : ` ${percent(surface.linkShare)}`;
    const name = surface.adjacentName ?? (surface.adjacency === 'outdoor' ? 'улица' : surface.adjacency);
    return note(length / 2, 0, `${name}${share}, ${texts(surface.tOutside)}°`);
  }
  return surface.parts
    .map(({ name, a0, a1, share, tOutside, via }, i, parts) => {
      // The row is the number of earlier stretches that overlap this one; touching ends do not
      // count. After 0–6 and 6–12, both in row 0, a stretch of 4–8 overlaps both and goes to row
      // 2.
      const row = parts.slice(0, i).filter((other) => other.a0 < a1 && other.a1 > a0).length;
      // Shortened by 3 cm at both ends, so that two stretches that touch still look like two
      // lines.
      const mark = strip(rect, wall, a0 + 0.03, a1 - 0.03, 0.3 + row * 0.35, 0.02, 'fill="#888"');
      const words = `${name}${via ? ' (через стену)' : ''} ${percent(share)}, ${texts(tOutside)}°`;
      return mark + note((a0 + a1) / 2, row, words);
    })
    .join('\n');
}

/**
 * Both lists go through the same geometry, so the shared doors too must give their wall and
 * position as seen from this room.
 */
function doorsPicture(chamber: WorkingChamber, rect: PlanRect): string {
  const { sharedDoors = [] } = chamber.input;
  return [
    ...doorsOf(chamber.input).map((door) => doorPicture(door, chamber, rect, '#222')),
    ...sharedDoors.map((door) => doorPicture(door, chamber, rect, 'none')),
  ].join('\n');
}

function doorPicture(door: Door, chamber: WorkingChamber, rect: PlanRect, fill: string): string {
  // A door without a wall goes to `wallA`, and one without a position gets 0.5.
  const wall = door.wall ?? 'wallA';
  const along = alongOf(wall, door.position ?? 0.5, wallLen(wall, chamber.input.room));
  const outline = `fill="${fill}" stroke="#222" stroke-width="0.04"`;
  // `along` is the middle of the door: at 6 m, a door 2 m wide covers 5 to 7 m.
  return strip(rect, wall, along - door.width / 2, along + door.width / 2, 0.02, 0.2, outline);
}

/**
 * Goods are laid out only for rooms that are planned here. An existing room, or one for which no
 * layout comes back, stays empty.
 */
function goods(chamber: WorkingChamber, rect: PlanRect): string {
  const layout = chamber.input.existingRoom ? undefined : storageLayout(chamber.input);
  if (!layout) return '';
  // The layout counts from the corner of the room, so the room's place in the plan is added; `l`
  // runs along x and `w` along y.
  const placed = ({ x, y, l, w }: { x: number; y: number; l: number; w: number }): PlanRect => ({
    x: rect.x + x,
    y: rect.y + y,
    length: l,
    width: w,
  });
  // Aisles are put first in the result, so that pallet places are painted over them where the two
  // meet.
  const aisles = layout.aisles.map((aisle) => box(placed(aisle), 'fill="#f4e9c8" fill-opacity="0.7"'));
  const places = layout.blocks
    .flatMap((block) => freePlaces(block, layout))
    .map((place) =>
      box(placed(place), 'fill="#c9a877" fill-opacity="0.5" stroke="#a07840" stroke-width="0.01"'),
    );
  return [...aisles, ...places].join('\n');
}

/** A strip along a wall, so far inside the room and so thick. */
function strip(
  rect: PlanRect,
  wall: WallId,
  a0: number,
  a1: number,
  depth: number,
  thick: number,
  how: string,
) {
  // Two opposite corners are enough, but their order depends on the wall: on `wallC` more depth
  // means a smaller x. For a wall at x = 12 and a thickness of 0.16 the corners are at 12 and
  // 11.84, hence the minimum and the absolute difference.
  const from = pointAt(rect, wall, a0, depth);
  const to = pointAt(rect, wall, a1, depth + thick);
  const [x, y] = [Math.min(from.x, to.x), Math.min(from.y, to.y)];
  return box({ x, y, length: Math.abs(to.x - from.x), width: Math.abs(to.y - from.y) }, how);
}

/** So many metres along a wall from its end nearer the origin, and so many into the room. */
function pointAt(rect: PlanRect, wall: WallId, along: number, depth: number) {
  // With y upwards, `wallA` is the left side, `wallB` the lower, `wallC` the right and `wallD` the
  // upper one. Going into the room therefore adds to the coordinate on the first two and subtracts
  // from it on the others.
  const points = {
    wallA: { x: rect.x + depth, y: rect.y + along },
    wallB: { x: rect.x + along, y: rect.y + depth },
    wallC: { x: rightOf(rect) - depth, y: rect.y + along },
    wallD: { x: rect.x + along, y: topOf(rect) - depth },
  };
  return points[wall];
}

/**
 * Takes plan coordinates and turns them over for SVG, where a rectangle hangs from its upper edge:
 * y = 0 with a width of 8 becomes y = -8 with a height of 8. Callers must not negate y themselves.
 */
function box(r: PlanRect, how: string): string {
  return `<rect x="${r.x}" y="${-topOf(r)}" width="${r.length}" height="${r.width}" ${how}/>`;
}

/**
 * A square of 0.4 m with the given point at its centre.
 */
function dot(x: number, y: number): string {
  return box({ x: x - 0.2, y: y - 0.2, length: 0.4, width: 0.4 }, 'fill="#777"');
}

/**
 * Negates y as `box` does. Callers add colour, size or a turn through `how`, which goes into the
 * tag as it is.
 */
function text(x: number, y: number, words: string, how = ''): string {
  return `<text x="${x}" y="${-y}" text-anchor="middle" dominant-baseline="middle" ${how}>${words}</text>`;
}

/**
 * Each share is rounded by itself, so the notes of one wall need not add up to 100: three thirds
 * give 33 % each.
 */
function percent(share: number): string {
  return `${Math.round(share * 100)} %`;
}

function texts(value: number): string {
  return decimalText(roundTo(value, 0.1));
}

/**
 * Rooms of the project below stand just off both ends of these 30 m: the annex stops at x = -0.15
 * and the ramp begins at x = 30.15.
 */
const oldBuilding: Site = {
  kind: 'reconstruction',
  building: { ...DEFAULT_SITE_BUILDING, length: 30, width: 18, stepY: 9 },
};

/** Chambers of 12 × 8 m in rows of this many, one above the other. */
function chambers(columns: number, ...rowsAt: number[]): Chamber[] {
  // The step of 12 m equals the length of a chamber, so neighbours in a row share a wall. Rows are
  // given by their y: 0, 8, 16 touch, while 0 and 12 leave a strip of 4 m, which the corridor of
  // `machineRoom` fills. The third chamber of the second row is called 2.3 and begins at x = 24.
  return rowsAt.flatMap((y, row) =>
    Array.from({ length: columns }, (_, i) => room(`Камера ${row + 1}.${i + 1}`, [i * 12, y], [12, 8, 5])),
  );
}

/**
 * The keys become the file names. Rooms may lie within another one: in `workshop` the freezer
 * takes the upper left corner of the 24 × 14 m hall.
 */
const PROJECTS: Record<string, { rooms: Chamber[]; site?: Site }> = {
  corridor: { rooms: sampleRooms(10) },
  workshop: {
    rooms: [
      room('Цех', [0, 0], [24, 14, 6], { tRoom: 12 }),
      room('Морозильная', [0, 9], [6, 5, 3], { tRoom: -18, storage: { kind: 'racks' } }),
      room('Дефростация', [6, 9], [5, 5, 3], { tRoom: 5 }),
      room('Охлаждение', [18, 0], [6, 5, 3], { tRoom: 0 }),
      room('Экспедиция', [24, 2], [8, 10, 5], { tRoom: 5, partitionOff: ['Упаковка'] }),
      room('Упаковка', [24, 12], [8, 6, 5], { tRoom: 10 }),
    ],
  },
  oldBuilding: {
    site: oldBuilding,
    rooms: [
      room('Камера 1', [0, 0], [12, 8, 5], { storage: { kind: 'pallets' } }),
      room('Камера 2', [12, 0], [9, 8, 4], { tRoom: -20, storage: { kind: 'racks' } }),
      room('Цех', [18, 10], [12, 8, 5], { tRoom: 12 }),
      room('Бокс', [26, 14], [4, 4, 3], { tRoom: -5 }),
      room('Пристройка', [-8.15, -3], [8, 14, 7], { tRoom: 4 }),
      room('Рампа', [30.15, 8], [5, 10, 4], { tRoom: 10, existingRoom: true }),
    ],
  },
  row: { rooms: chambers(5, 0) },
  block: { rooms: chambers(3, 0, 8, 16) },
  machineRoom: {
    rooms: [
      ...chambers(4, 0, 12),
      room('Коридор', [0, 8], [48, 4, 5], { tRoom: 10, existingRoom: true }),
      room('Агрегатная', [48, 6], [9, 6, 4], { tRoom: 30, existingRoom: true, machineRoom: true }),
    ],
  },
};

// Importing `planPicture` from elsewhere writes no files; only a direct start does.
if (import.meta.main) {
  // Without an argument the pictures go to the current folder, and those of an earlier run are
  // overwritten.
  const folder = process.argv[2] ?? '.';
  mkdirSync(folder, { recursive: true });
  for (const [name, { rooms, site }] of Object.entries(PROJECTS)) {
    const file = join(folder, `${name}.svg`);
    // Links come first, then the site, then the loads, each step working on the result of the one
    // before. The state before the loads is kept because `coolerLines` is given both, while the
    // picture shows only the last.
    const before = applySite(syncLinks(rooms), site);
    const after = syncCoolerLoads(before);
    writeFileSync(file, planPicture(after));
    console.log([file, ...coolerLines(before, after)].join('\n'));
  }
}
