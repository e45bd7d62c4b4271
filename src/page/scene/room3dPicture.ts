// One room as the shapes of a vector picture: what it consists of, what stands around it and where north is.
import type { ModelPoint } from '../../core/plan/modelElement.ts';
import { rightOf, topOf } from '../../core/plan/rects.ts';
import type { ChamberInput } from '../../core/records.ts';
import { type RoofGeometry, roofGeom } from '../../core/room/roof.ts';
import { isWall } from '../../core/room/surfaces.ts';
import { type ChamberFace, chamberFaces, type RoomAround } from '../../core/scene/roomModel.ts';
import { sumOf } from '../../core/text/numbers.ts';
import { boxAround, boxesOverlap, boxInside, type ScreenBox } from '../drawings/boxes.ts';
import { temperatureLabel } from '../drawings/labels/temperatureLabel.ts';
import { translate } from '../kit/texts/translate.ts';
import { ends, type ProjectedPoint, projection } from './modelCamera.ts';
import type { FrameSize } from './useFrameSize.ts';

/** Units of the picture are pixels of the screen; this many until its frame is known. */
export const FIRST_SIZE = { width: 520, height: 380 };
const MARGIN = 18;

export interface PlacedFace extends ChamberFace {
  isFacing: boolean;
}

export interface Room3dPicture {
  geometry: RoofGeometry;
  at: (point: Readonly<ModelPoint>) => { x: number; y: number };
  /** The marks of north, east, south and west. */
  compass: { text: string; x: number; y: number }[];
  /** Every room around it, with the outlines of its faces that are seen. */
  around: { room: RoomAround; faces: ModelPoint[][] }[];
  /** Hidden faces first, each kind from far to near. */
  faces: PlacedFace[];
  /** Letters of the walls that are seen. */
  letters: { text: string; x: number; y: number }[];
  /** The room's own comes first. */
  labels: RoomLabel3d[];
}

export interface RoomLabel3d {
  id: string;
  x: number;
  y: number;
  name: string;
  temperature: string;
}

export interface RoomView {
  yaw: number;
  pitch: number;
}

/** The picture of a room in 3D. `name` and `id` are those of the room itself. */
export function room3dPicture(
  input: ChamberInput,
  neighbors: readonly RoomAround[],
  { yaw, pitch }: RoomView,
  size: FrameSize,
  { id, name }: { id: string; name: string },
): Room3dPicture {
  const geometry = roofGeom(input.room, input.roof);
  const { L, W, maxH } = geometry;
  const { project, isFacing } = projection(yaw, pitch, [L / 2, W / 2, maxH / 2]);
  const faces = chamberFaces(geometry);
  const around = neighbors.map((room) => ({ room, faces: boxFaces(room) }));
  const marks = compassMarks(input, neighbors, geometry);

  const { width, height } = size;
  const points = [
    ...faces.flatMap(({ c }) => c),
    ...around.flatMap((one) => one.faces.flatMap(({ c }) => c)),
    ...marks.map(({ at }) => at),
  ].map(project);
  const [left, right] = ends(points.map(({ x }) => x));
  const [top, bottom] = ends(points.map(({ y }) => y));
  const scale = Math.min((width - 2 * MARGIN) / (right - left), (height - 2 * MARGIN) / (bottom - top));
  const place = ({ x, y }: ProjectedPoint) => ({
    x: width / 2 + (x - (left + right) / 2) * scale,
    y: height / 2 + (y - (top + bottom) / 2) * scale,
  });
  const at = (point: Readonly<ModelPoint>) => place(project(point));

  const own: RoomLabel3d = {
    id,
    name,
    temperature: temperatureLabel(name, input.room.tRoom, input.existingRoom === true),
    ...at([L / 2, W / 2, geometry.h(L / 2, W / 2)]),
  };
  const letters = faces
    .filter((face) => isWall(face.id) && isFacing(face.normal))
    .map((face) => wallLetter(face, at, own));
  const taken = [labelBox(own, OWN_SIZE), ...letters.map(letterBox)];
  const depthOf = ({ c }: ChamberFace) => sumOf(c.map((point) => project(point).depth)) / c.length;
  return {
    geometry,
    at,
    compass: marks.map(({ text, at: point }) => ({ text, ...at(point) })),
    around: around.map((one) => ({
      room: one.room,
      faces: one.faces.filter(({ normal }) => isFacing(normal)).map(({ c }) => c),
    })),
    faces: faces
      .map((face) => ({ ...face, isFacing: isFacing(face.normal) }))
      .sort((a, b) => Number(a.isFacing) - Number(b.isFacing) || depthOf(b) - depthOf(a)),
    letters,
    labels: [own, ...labelsAround(neighbors, at, size, taken)],
  };
}

/** The four walls and the top of a room around. */
function boxFaces(room: RoomAround): { normal: ModelPoint; c: ModelPoint[] }[] {
  const [x0, x1, y0, y1, h] = [room.x, rightOf(room), room.y, topOf(room), room.height];
  const upright = (ax: number, ay: number, bx: number, by: number): ModelPoint[] => [
    [ax, ay, 0],
    [bx, by, 0],
    [bx, by, h],
    [ax, ay, h],
  ];
  return [
    { normal: [-1, 0, 0], c: upright(x0, y1, x0, y0) },
    { normal: [1, 0, 0], c: upright(x1, y0, x1, y1) },
    { normal: [0, -1, 0], c: upright(x0, y0, x1, y0) },
    { normal: [0, 1, 0], c: upright(x1, y1, x0, y1) },
    {
      normal: [0, 0, 1],
      c: [
        [x0, y0, h],
        [x1, y0, h],
        [x1, y1, h],
        [x0, y1, h],
      ],
    },
  ];
}

/** North, east, south and west. */
export const COMPASS = ['cad.compass.N', 'cad.compass.E', 'cad.compass.S', 'cad.compass.W'] as const;

/** The marks of the compass, around everything on the ground. */
function compassMarks(input: ChamberInput, neighbors: readonly RoomAround[], { L, W }: RoofGeometry) {
  const [left, right] = ends([0, L, ...neighbors.flatMap((room) => [room.x, rightOf(room)])]);
  const [low, high] = ends([0, W, ...neighbors.flatMap((room) => [room.y, topOf(room)])]);
  const [dx, dy] = [right - left, high - low];
  const radius = Math.hypot(dx, dy) / 2 + Math.max(1.5, 0.12 * Math.max(dx, dy));
  return COMPASS.map((key, i) => {
    const angle = ((input.sun.wallAAzimuth - 90 * i) * Math.PI) / 180;
    const at: ModelPoint = [
      (left + right) / 2 - Math.cos(angle) * radius,
      (low + high) / 2 - Math.sin(angle) * radius,
      0,
    ];
    return { text: translate(key), at };
  });
}

// ---------------------------------------------------------------- names

const OWN_SIZE = 17;
const AROUND_SIZE = 12;
/** Shares of a room's long side where its name may stand. */
const ANCHORS = [0.5, 0.3, 0.7, 0.15, 0.85];

/** The names of the rooms around that find a free place. */
function labelsAround(
  neighbors: readonly RoomAround[],
  at: Room3dPicture['at'],
  { width, height }: FrameSize,
  occupied: readonly ScreenBox[],
): RoomLabel3d[] {
  const inside: ScreenBox = { x: 2, y: 2, w: width - 4, h: height - 20 };
  const labels: RoomLabel3d[] = [];
  const taken = [...occupied];
  const inTurn = neighbors.toSorted((a, b) => Number(a.existing) - Number(b.existing));
  for (const room of inTurn) {
    const { id, name, tRoom, existing } = room;
    const temperature = temperatureLabel(name, tRoom, existing);
    for (const share of ANCHORS) {
      const [fx, fy] = room.length >= room.width ? [share, 0.5] : [0.5, share];
      const point = at([room.x + fx * room.length, room.y + fy * room.width, room.height]);
      const label = { id, name, temperature, ...point };
      const box = labelBox(label, AROUND_SIZE);
      if (!boxInside(box, inside) || taken.some((other) => boxesOverlap(box, other))) continue;
      labels.push(label);
      taken.push(box);
      break;
    }
  }
  return labels;
}

/** Shares of the wall's height where its letter may stand: above the doors, unless the room's name is there. */
const LETTER_HEIGHTS = [0.82, 0.5, 0.2];

function wallLetter({ label, c }: ChamberFace, at: Room3dPicture['at'], own: RoomLabel3d) {
  const [p, q, ...top] = c as [ModelPoint, ModelPoint, ...ModelPoint[]];
  const height = Math.min(...top.map(([, , z]) => z));
  const places = LETTER_HEIGHTS.map((share) => at([(p[0] + q[0]) / 2, (p[1] + q[1]) / 2, share * height]));
  const name = labelBox(own, OWN_SIZE);
  const free = places.find((place) => !boxesOverlap(letterBox(place), name));
  return { text: label, ...(free ?? places[0]!) };
}

function letterBox({ x, y }: { x: number; y: number }): ScreenBox {
  return boxAround(x, y - 5, 14, 16);
}

/** The box around a name that stands on (x; y) with its temperature below. */
function labelBox({ x, y, name, temperature }: RoomLabel3d, size: number): ScreenBox {
  const w = Math.max(name.length, temperature.length) * size * 0.6;
  return { x: x - w / 2, y: y - size - 3, w, h: size + 20 };
}
