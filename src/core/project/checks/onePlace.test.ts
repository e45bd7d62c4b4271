// Two things never stand in one place, or the checks name it. For a further pair of things give them a kind below, and
// the pair a row in `RULES`. More objects: OBJECTS=1000 vitest run src/core/project/onePlace
import { expect, it } from 'vitest';
import { crowdedChange, crowdedObject } from '../../../../tools/objects/crowdedObjects.ts';
import { randomFrom } from '../../../../tools/objects/randomPlans.ts';
import { buildDesigns } from '../../construction/buildDesigns.ts';
import { canopyModel, toCanopyElements } from '../../construction/canopy/canopyModel.ts';
import { frameElements } from '../../construction/frames/frameModel.ts';
import type { ModelBar, ModelBox, ModelElement, ModelPoint, ModelSpan } from '../../plan/modelElement.ts';
import { type ChamberRect, placeChambers } from '../../plan/places.ts';
import type { AnyChamber, ProjectState } from '../../records.ts';
import type { Remark, RemarkCode } from '../../remark.ts';
import { doorElements } from '../../scene/doorElements.ts';
import { warehouseModel } from '../../scene/warehouseModel.ts';
import { workingRooms } from '../workingRooms.ts';
import { collectChecks } from './checks.ts';

const OBJECTS = Number(process.env.OBJECTS ?? 100);
/** What touches stands beside, m. */
const TOUCH = 0.02;
/** The way through a door: so far before its wall and behind it, m. */
const WAY = 0.8;
/** A cooler on the wall of a door begins this near, m. */
const BEFORE_COOLER = 0.15;
/** What reaches into a room no further stands in its wall, m. */
const IN_WALL = 0.1;
/** Half of a line that can be met at all, m. */
const LINE = 0.011;

/** A `compressor` stands in the machine room, a `unit` outside; `over box` lies between a room and the ceiling of the room around it. */
type Kind =
  | 'column'
  | 'cross'
  | 'unit'
  | 'compressor'
  | 'compressor middle'
  | 'cooler'
  | 'way'
  | 'opening'
  | 'step'
  | 'room'
  | 'old room'
  | 'over box'
  | 'wall'
  | 'old column'
  | 'old wall';

interface Thing extends ModelSpan {
  kind: Kind;
  title: string;
  /** Name of the room that it belongs to; nothing for the canopy's steel and the old building. */
  room: string;
}

interface Rule {
  pair: readonly [Kind, Kind];
  /** What the checks say of the room of the first thing, or of that of the second. */
  named: readonly [readonly RemarkCode[], (readonly RemarkCode[])?];
}

/** Things that need a place of their own, and the remarks on those that have none. */
const RULES: readonly Rule[] = [
  { pair: ['way', 'column'], named: [['columnInDoorway']] },
  { pair: ['way', 'cross'], named: [['crossInDoorway']] },
  { pair: ['way', 'old column'], named: [['doorAtOldColumn']] },
  { pair: ['step', 'wall'], named: [['doorAtWall', 'doorNearWall', 'doorPastCorner', 'doorWiderThanWall']] },
  { pair: ['room', 'old column'], named: [['oldColumnsInRoom']] },
  { pair: ['room', 'old wall'], named: [['roomOnOldWall']] },
  { pair: ['unit', 'column'], named: [['unitAtSteel']] },
  { pair: ['unit', 'cross'], named: [['unitAtSteel']] },
  { pair: ['unit', 'room'], named: [['unitInRoom', 'unitInOldBuilding']] },
  { pair: ['unit', 'old room'], named: [['unitInRoom', 'unitInOldBuilding']] },
  { pair: ['unit', 'way'], named: [['unitBeforeDoor', 'unitInRoom', 'unitInOldBuilding']] },
  { pair: ['unit', 'unit'], named: [['unitAtUnit', 'machineRoomFull'], ['unitAtUnit']] },
  { pair: ['compressor', 'compressor'], named: [['unitAtUnit', 'machineRoomFull'], ['unitAtUnit']] },
  { pair: ['compressor middle', 'room'], named: [['unitOutsideMachineRoom', 'machineRoomFull']] },
  { pair: ['cooler', 'opening'], named: [['coolerOverDoor'], ['doorAtWall']] },
  { pair: ['cooler', 'over box'], named: [['coolerOverRoom']] },
  { pair: ['cooler', 'cooler'], named: [['coolersMeet', 'coolerInWall']] },
  { pair: ['cooler', 'wall'], named: [['coolersMeet', 'coolerInWall', 'coolerOverRoom']] },
];

it('lets no two things stand in one place without a word', () => {
  const faults: string[] = [];
  for (let seed = 1; seed <= OBJECTS; seed++) {
    const before = crowdedObject(seed);
    for (const [when, project] of Object.entries({
      before,
      after: crowdedChange(before, randomFrom(seed)),
    })) {
      const remarks = collectChecks(project, 0);
      const isNamed = ({ room }: Thing, codes: readonly RemarkCode[]) =>
        remarks.some((remark) => codes.includes(remark.code) && isAbout(remark, room, project));
      for (const { one, other, named } of clashesOf(thingsOf(project))) {
        if (!isNamed(one, named[0]) && !isNamed(other, named[1] ?? [])) {
          faults.push(`${seed} ${when}: ${one.title} of «${one.room}» and ${other.title} of «${other.room}»`);
        }
      }
    }
  }
  expect(faults).toEqual([]);
});

function clashesOf(things: readonly Thing[]) {
  const ofKind = Map.groupBy(things, ({ kind }) => kind);
  return RULES.flatMap(({ pair, named }) =>
    (ofKind.get(pair[0]) ?? []).flatMap((one) =>
      (ofKind.get(pair[1]) ?? [])
        .filter((other) => other !== one && isOver(one, other))
        .map((other) => ({ one, other, named })),
    ),
  );
}

/** What is said of the steel names its rooms; a machine room that is full is named for all units in it. */
function isAbout({ code, chamberId, text }: Remark, room: string, { chambers }: ProjectState): boolean {
  const isOfRoom = chambers.some(({ id, name }) => id === chamberId && name === room);
  return isOfRoom || code === 'machineRoomFull' || text.includes(`«${room}»`);
}

/** All that stands on the ground, as it is drawn in 3D. */
function thingsOf(project: ProjectState): Thing[] {
  const rooms = workingRooms(project);
  const build = project.build!;
  const { r: canopy, pb } = build.enabled ? buildDesigns(rooms, build) : {};
  const places = new Map(placeChambers(rooms, rooms[0]!.id).map((rect) => [rect.id, rect]));
  const frames = (pb?.frames ?? []).flatMap((frame) => {
    const { x, y } = places.get(frame.chamberId)!;
    const moved = ([px, py, z]: ModelPoint): ModelPoint => [px + x, py + y, z];
    return frameElements(frame, rooms.find(({ id }) => id === frame.chamberId)!).flatMap((one) =>
      one.kind === 'bar' ? [{ ...one, group: `f-${frame.chamberId}`, a: moved(one.a), b: moved(one.b) }] : [],
    );
  });
  const onPlan = [
    ...warehouseModel(rooms, '').els,
    ...frames,
    ...doorElements(rooms).flatMap((door) => [
      wayThrough(door),
      { ...wayThrough(door, BEFORE_COOLER), title: 'opening', tone: 'chilled' as const },
      ...stepsBeside(door),
    ]),
    ...rooms.flatMap((room) => outlineOf(room, places)),
  ];
  const all = canopy ? [...canopyModel(canopy, build), ...toCanopyElements(canopy, build, onPlan)] : onPlan;
  const nameOf = new Map(rooms.map(({ id, name }) => [id, name]));
  return all.flatMap((element): Thing[] => {
    const kind = kindOf(element);
    if (!kind) return [];
    const id = element.item && 'id' in element.item ? element.item.id : element.group?.slice(2);
    const room = nameOf.get(id ?? '') ?? '';
    const spans = element.kind === 'bar' ? piecesOf(element) : element.kind === 'box' ? [element] : [];
    const thing = { kind, room, title: element.title };
    return spans.flatMap((span): Thing[] => {
      if (kind === 'old column') return [{ ...thing, ...middleOf(span) }];
      // Units in a machine room stand 1.8 m apart as a pipe runs: round a corner a little closer.
      if (kind === 'compressor') {
        return [
          { ...thing, ...inset(span, 0.15) },
          { ...thing, kind: 'compressor middle', ...middleOf(span) },
        ];
      }
      return [{ ...thing, min: span.min, max: span.max }];
    });
  });
}

function kindOf({ layer, tone, title }: ModelElement): Kind | undefined {
  if (layer === 'columns') return 'column';
  if (layer === 'bracing' && title.startsWith('Вертикальная связь')) return 'cross';
  if (layer === 'units' && tone === 'unit') {
    return title.startsWith('Компрессорный') ? 'compressor' : 'unit';
  }
  if (tone === 'cooler') return 'cooler';
  if (tone === 'door' || tone === 'opening') return 'way';
  if (title.startsWith('Стена здания')) return 'old wall';
  return title === 'Колонна здания' ? 'old column' : TITLES.get(title);
}

const TITLES: ReadonlyMap<string, Kind> = new Map([
  ['room', 'room'],
  ['old room', 'old room'],
  ['wall', 'wall'],
  ['step', 'step'],
  ['opening', 'opening'],
  ['over box', 'over box'],
]);

/** The air of a room, and the lines of its walls. */
function outlineOf({ id, input }: AnyChamber, places: ReadonlyMap<string, ChamberRect>): ModelElement[] {
  const { x, y, length, width, height } = places.get(id)!;
  const host = places.get(input.inside?.id ?? '');
  const box = (title: string, [x0, y0, x1, y1]: readonly number[], z = [0, height]): ModelElement => ({
    ...({
      kind: 'box',
      layer: 'chambers',
      info: '',
      tone: 'chilled',
      item: { kind: 'chamber', id },
    } as const),
    title,
    min: [x0!, y0!, z[0]!],
    max: [x1!, y1!, z[1]!],
  });
  const [right, top] = [x + length, y + width];
  return [
    box(input.existingRoom ? 'old room' : 'room', [x + IN_WALL, y + IN_WALL, right - IN_WALL, top - IN_WALL]),
    ...(host ? [box('over box', [x, y, right, top], [height, host.height])] : []),
    box('wall', [x - LINE, y, x + LINE, top]),
    box('wall', [right - LINE, y, right + LINE, top]),
    box('wall', [x, y - LINE, right, y + LINE]),
    box('wall', [x, top - LINE, right, top + LINE]),
  ];
}

/** A door with what lies before and behind it. */
function wayThrough<Door extends ModelSpan>(door: Door, depth = WAY): Door {
  const [x, y] = door.max[0] - door.min[0] > door.max[1] - door.min[1] ? [0, depth] : [depth, 0];
  return {
    ...door,
    min: [door.min[0] - x, door.min[1] - y, door.min[2]],
    max: [door.max[0] + x, door.max[1] + y, door.max[2]],
  };
}

function inset({ min, max }: ModelSpan, by: number): ModelSpan {
  const moved = (corner: ModelPoint, d: number): ModelPoint => [corner[0] + d, corner[1] + d, corner[2]];
  return { min: moved(min, by), max: moved(max, -by) };
}

/** The axis of a column: a wall may stand at it. */
function middleOf({ min, max }: ModelSpan): ModelSpan {
  const beside = (by: number) =>
    min.map((from, axis) =>
      axis < 2 ? (from + max[axis]!) / 2 + by : by < 0 ? from : max[axis]!,
    ) as ModelPoint;
  return { min: beside(-LINE), max: beside(LINE) };
}

/** The ground before a door and behind it, without the wall between. */
function stepsBeside(door: ModelBox): ModelBox[] {
  const { min, max } = wayThrough(door);
  const across = max[0] - min[0] > door.max[0] - door.min[0] ? 0 : 1;
  const cut = (corner: ModelPoint, at: number) => corner.with(across, at) as ModelPoint;
  return [
    { ...door, title: 'step', tone: 'chilled', min, max: cut(max, door.min[across]) },
    { ...door, title: 'step', tone: 'chilled', min: cut(min, door.max[across]), max },
  ];
}

/** A sloping bar fills no box: so many short ones stand for it. */
function piecesOf({ a, b, w }: ModelBar): ModelSpan[] {
  const count = a[0] === b[0] && a[1] === b[1] ? 1 : 60;
  const at = (i: number) => a.map((from, axis) => from + ((b[axis]! - from) * i) / count);
  return Array.from({ length: count }, (_, i) => {
    const [from, to] = [at(i), at(i + 1)];
    const corner = (pick: (...values: number[]) => number, by: number) =>
      from.map((value, axis) => pick(value, to[axis]!) + (axis < 2 ? by : 0)) as ModelPoint;
    return { min: corner(Math.min, -w / 2), max: corner(Math.max, w / 2) };
  });
}

function isOver(one: ModelSpan, other: ModelSpan): boolean {
  return one.min.every((from, axis) => {
    return Math.min(one.max[axis]!, other.max[axis]!) - Math.max(from, other.min[axis]!) > TOUCH;
  });
}
