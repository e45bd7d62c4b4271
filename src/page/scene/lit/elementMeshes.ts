// Equipment, goods, doors, steel and old walls as the parts of a lit picture.
import type {
  ModelBar,
  ModelBox,
  ModelElement,
  ModelFace,
  ModelPoint,
} from '../../../core/plan/modelElement.ts';
import type { SceneRoom } from '../../../core/scene/sceneRooms.ts';
import { layerOf } from './elementLayer.ts';
import { goodsMaterial } from './materials.ts';
import { normalOf, type SceneParts } from './sceneParts.ts';

/** Distance in front of the face that something belongs to, m. */
const IN_FRONT = 0.012;
/**
 * Thickness of the discs of fans and grilles, m. Their ends lie 0.018 behind the face and 0.012 in
 * front of it, so the greater part is sunk into the body.
 */
const DISC = 0.03;
const UNIT_BASE = { height: 0.12, inset: 0.05 };

/**
 * What is neither a box nor a bar is taken as a face. The rooms matter for coolers alone, which
 * turn their fans by them.
 */
export function pushElement(parts: SceneParts, element: ModelElement, rooms: readonly SceneRoom[]): void {
  if (element.kind === 'box') pushBox(parts, element, rooms);
  else if (element.kind === 'bar') pushBar(parts, element);
  else pushFace(parts, element);
}

function pushBox(parts: SceneParts, box: ModelBox, rooms: readonly SceneRoom[]): void {
  const { min, max, tone } = box;
  const layer = layerOf(box);
  // The switch reads the layer of the box itself, while the parts get the one from `layerOf`. A
  // door is thus handled under 'chambers' but stored under 'doors', where it can be hidden on its
  // own.
  switch (box.layer) {
    case 'chambers':
      if (tone === 'door' || tone === 'opening') parts.box(layer, tone, min, max);
      else {
        parts.box(layer, 'existing', min, max, false);
        parts.boxEdges(layer, 'existingEdge', min, max);
      }
      return;
    case 'coolers':
      pushCooler(parts, box, rooms);
      return;
    case 'units':
      pushUnit(parts, box);
      return;
    case 'storage':
      parts.box(layer, goodsMaterial(tone), min, max, false);
      parts.boxEdges(layer, 'goodsEdge', min, max);
      return;
    case 'foundations':
    case 'curb':
    case 'floor':
      parts.box(layer, 'concrete', min, max, false);
      return;
    // A layer without a case of its own is drawn as steel.
    default:
      parts.box(layer, 'steel', min, max);
  }
}

/** Adds a cooler with its fans towards the middle of its room. */
function pushCooler(parts: SceneParts, { layer, min, max }: ModelBox, rooms: readonly SceneRoom[]): void {
  parts.box(layer, 'cooler', min, max);
  parts.boxEdges(layer, 'coolerEdge', min, max);
  const [x, y, z] = [0, 1, 2].map((i) => (min[i]! + max[i]!) / 2) as ModelPoint;
  // The fans stand in a row along the longer horizontal side; a square cooler counts as lying
  // along x.
  const alongX = max[0] - min[0] >= max[1] - min[1];
  const [along, across] = alongX ? ([0, 1] as const) : ([1, 0] as const);
  // The room is the first whose floor holds the cooler's middle in plan; height is not compared.
  const room = rooms.find(({ floor: [a, b] }) => isBetween(x, a[0], b[0]) && isBetween(y, a[1], b[1]));
  // Without a room the middle is Infinity, so `side` becomes 1 and the fans look towards the
  // larger coordinate.
  const middle = room ? (room.floor[0][across] + room.floor[1][across]) / 2 : Infinity;
  // In a room from y 0 to 5, a cooler from y 0 to 0.6 has its middle at 0.3. As 2.5 is not less,
  // `side` is 1 and the fans sit on the face at y 0.6.
  const side = middle >= (across === 0 ? x : y) ? 1 : -1;
  const length = max[along] - min[along];
  const fans = length > 1.6 ? 3 : 2;
  // The first limit fits the disc into the height, the second keeps neighbours apart. With length
  // 2 and height 0.5 there are three fans, and the smaller of 0.18 and 0.278 is taken.
  const radius = Math.min(0.36 * (max[2] - min[2]), length / (fans * 2.4));
  const face = side > 0 ? max[across] : min[across];
  for (let i = 0; i < fans; i++) {
    // Each fan is centred in an equal share of the length: for length 3 and three fans at 0.5, 1.5
    // and 2.5.
    const at = min[along] + (length * (i + 0.5)) / fans;
    const point = (away: number): ModelPoint => {
      const out = face + side * away;
      return alongX ? [at, out, z] : [out, at, z];
    };
    parts.round(layer, 'fan', 'disc', point(IN_FRONT - DISC), point(IN_FRONT), radius);
  }
}

/**
 * Takes the two bounds in either order and allows 1 cm beyond each, so a point right on the edge
 * of a floor still counts.
 */
function isBetween(value: number, a: number, b: number): boolean {
  return value >= Math.min(a, b) - 0.01 && value <= Math.max(a, b) + 0.01;
}

/** Adds a unit on a base, with its fans on top. */
function pushUnit(parts: SceneParts, { layer, min, max }: ModelBox): void {
  const { height, inset } = UNIT_BASE;
  // The base takes the lowest 0.12 m of the box and the body the rest, so the unit keeps its full
  // height.
  const foot = min[2] + height;
  const body: ModelPoint = [min[0], min[1], foot];
  parts.box(
    layer,
    'unitBase',
    [min[0] + inset, min[1] + inset, min[2]],
    [max[0] - inset, max[1] - inset, foot],
  );
  parts.box(layer, 'unit', body, max);
  parts.boxEdges(layer, 'unitEdge', body, max);
  const alongX = max[0] - min[0] >= max[1] - min[1];
  const [along, across] = alongX ? ([0, 1] as const) : ([1, 0] as const);
  const length = max[along] - min[along];
  const fans = length > 1.2 ? 2 : 1;
  const radius = Math.min(0.38 * (max[across] - min[across]), length / (fans * 2.3));
  const middle = (min[across] + max[across]) / 2;
  for (let i = 0; i < fans; i++) {
    const at = min[along] + (length * (i + 0.5)) / fans;
    const point = (up: number): ModelPoint =>
      alongX ? [at, middle, max[2] + up] : [middle, at, max[2] + up];
    parts.round(layer, 'grille', 'disc', point(IN_FRONT - DISC), point(IN_FRONT), radius);
    // The ring begins at 0.012 above the top, where the disc ends, and rises to 0.024.
    parts.round(layer, 'cooler', 'ring', point(IN_FRONT), point(2 * IN_FRONT), radius);
  }
}

function pushBar(parts: SceneParts, { a, b, w, layer }: ModelBar): void {
  if (layer === 'route') {
    // Thin pipes are thickened to stay visible: a width of 0.02 still gives a radius of 0.035.
    const radius = Math.max(0.035, w / 2);
    parts.round(layer, 'copper', 'pipe', a, b, radius);
    // Round elbows.
    for (const end of [a, b]) parts.round(layer, 'copper', 'ball', end, end, radius);
    return;
  }
  const half = Math.max(0.02, w / 2);
  parts.beam(layer, layer === 'purlins' ? 'purlin' : 'steel', a, b, half);
}

function pushFace(parts: SceneParts, face: ModelFace): void {
  const { pts, tone } = face;
  const layer = layerOf(face);
  const isExisting = tone === 'existing';
  // The absolute value makes the order of the points irrelevant. For a normal of length 1, 0.3
  // means that faces up to about 72 degrees of slope count as level.
  const isLevel = Math.abs(normalOf(pts)[2]) > 0.3;
  // The roof layer goes before the tone: an old roof gets the roof surface, yet the outline of
  // something existing below.
  const material = face.layer === 'roof' ? 'roof' : isExisting ? 'existing' : isLevel ? 'level' : 'face';
  parts.polygon(layer, material, pts, material === 'face');
  parts.outline(layer, isExisting ? 'existingEdge' : 'edge', pts);
}
