// One room as a lit scene: its surfaces by what lies behind them, its doors, the rooms around it.
import {
  BufferGeometry,
  Color,
  DirectionalLight,
  DoubleSide,
  Float32BufferAttribute,
  GridHelper,
  HemisphereLight,
  LineBasicMaterial,
  LineSegments,
  type Material,
  Mesh,
  MeshBasicMaterial,
  MeshLambertMaterial,
  Scene,
  type Sprite,
  Vector3,
} from 'three';
import type { PanelLayout } from '../../../core/construction/panels/panelSpec.ts';
import type { ModelPoint } from '../../../core/plan/modelElement.ts';
import { boxCorners } from '../../../core/plan/modelSpan.ts';
import { rightOf, topOf } from '../../../core/plan/rects.ts';
import type { ChamberInput, SurfaceId } from '../../../core/records.ts';
import { isOpening } from '../../../core/room/doorTypes.ts';
import { roofGeom } from '../../../core/room/roof.ts';
import { isWall, OUT } from '../../../core/room/surfaces.ts';
import {
  type ChamberFace,
  chamberFaces,
  panelJointLines,
  type RoomAround,
  type WallDoor,
  wallDoors,
} from '../../../core/scene/roomModel.ts';
import { clamp, sumOf } from '../../../core/text/numbers.ts';
import { temperatureLabel } from '../../drawings/labels/temperatureLabel.ts';
import { translate } from '../../kit/texts/translate.ts';
import { BOX_FACES } from '../elementShapes.ts';
import { fillOf, type RoomFill } from '../Room3dPatterns.tsx';
import { COMPASS } from '../room3dPicture.ts';
import type { MovedDoor } from '../useRoom3dDrag.ts';
import { labelSprite } from './labelSprite.ts';
import { patternTexture, textSprite, token } from './roomLooks.ts';

/**
 * What one picture of the room is built from. `selected` picks the face that glows, and `moved`
 * goes to `wallDoors`, so a door being dragged is laid out together with the others.
 */
export interface Room3dSceneInput {
  input: ChamberInput;
  neighbors: readonly RoomAround[];
  panels: PanelLayout | undefined;
  selected: SurfaceId | undefined;
  name: string;
  moved: MovedDoor | undefined;
}

/** What a press on a mesh is about. */
export type RoomHit = { face: SurfaceId } | { door: number } | { neighbor: string };

/**
 * One surface of the room. `normal` and `centre` are enough to tell on which side of it the viewer
 * stands, and `front` and `back` are the two materials that the mesh can carry for it.
 */
export interface SceneFace {
  normal: ModelPoint;
  centre: ModelPoint;
  mesh: Mesh;
  front: Material;
  back: Material;
  /** Lines shown only while the face is turned to the viewer. */
  onFront: LineSegments[];
  /**
   * Change this on the object itself: the letter of a wall reads it through `faces[i]` each time
   * `isSeen` is called, and a copied face would leave the letter with the old value.
   */
  isFront: boolean;
  /** Doors with their outlines, drawn over the face. */
  doors: (Mesh | LineSegments)[];
}

export interface RoomSprite {
  sprite: Sprite;
  /** Height, px of the screen. */
  px: number;
  /** Places for the name; the first free one counts. */
  anchors: ModelPoint[];
  /** The name stands there whatever it covers. */
  isFixed: boolean;
  /**
   * A function and not a value, because the faces turn to and from the viewer after the scene is
   * built.
   */
  isSeen: () => boolean;
}

export interface Room3dScene {
  scene: Scene;
  faces: SceneFace[];
  sprites: RoomSprite[];
  /** What the picture has to hold. */
  points: ModelPoint[];
}

/** Side of a pattern's tile, m. */
const PATTERN_TILE_M = { surface: 0.6, door: 0.35 };
/** Doors stand before their wall, m. */
const DOOR_OFF = 0.03;
const OWN_PX = 24;
const AROUND_PX = 20;
const LETTER_PX = 26;
const ANCHORS = [0.5, 0.3, 0.7, 0.15, 0.85];

/**
 * Needs a page: colours come from its computed style, and patterns and letters are drawn on
 * canvases.
 */
export function buildRoom3dScene(room: Room3dSceneInput): Room3dScene {
  const { input, neighbors, panels, selected, moved } = room;
  const geometry = roofGeom(input.room, input.roof);
  const { L, W } = geometry;
  const isExisting = input.existingRoom === true;
  const scene = new Scene();
  // Both lights act only on the Lambert materials of the room's own faces. Doors and neighbours
  // have basic materials and keep their colour from every side.
  scene.add(new HemisphereLight('#ffffff', '#c9d2db', 2.2));
  const light = new DirectionalLight('#ffffff', 1.1);
  // Only the direction counts: the light shines from here towards the origin, so from above and
  // from the side of negative x and y.
  light.position.set(-0.6, -1, 1.4);
  scene.add(light);
  // Comes before the grid, whose size depends on the radius of the compass.
  const compass = compassAt(input, geometry);
  scene.add(groundGrid(L, W, compass.radius));

  const doors = wallDoors(input, moved);
  const outlines = chamberFaces(geometry);
  // Keeps the order of `outlines`, by which the letters below find their face.
  const faces = outlines.map((face): SceneFace => {
    const { id, key, normal, c } = face;
    const isSelected = id === selected;
    const look = surfaceLook(fillOf(input, id), isSelected);
    // An existing room stays at 0.55 even where the face is selected. The outline below decides
    // the other way round: there the selection comes first.
    const front = new MeshLambertMaterial({ ...look, opacity: isExisting ? 0.55 : isSelected ? 0.95 : 0.88 });
    // Shares the pattern's texture with `front`, so disposing of the texture affects both
    // materials.
    const back = new MeshLambertMaterial({ ...look, opacity: 0.16 });
    const mesh = new Mesh(polygonGeometry(c, normal, PATTERN_TILE_M.surface), front);
    mesh.userData = { face: id } satisfies RoomHit;
    scene.add(mesh);
    scene.add(
      lines(outlineOf(c), isSelected ? '--heat' : isExisting ? '--model-existing-dim' : '--muted', 5),
    );
    const onFront: LineSegments[] = [];
    if (panels) {
      // Flattened to a plain list of points, of which `lines` joins every two.
      const joints = panelJointLines(panels, geometry, id, key).flat();
      onFront.push(lines(joints, '--room3d-selected', 4, 0.45));
    }
    // three logs an error when `add` is called without an object, hence the check of the length
    // here and for the doors.
    if (onFront.length > 0) scene.add(...onFront);
    const onWall = doors.filter(({ wall }) => wall === id).flatMap((door) => doorMeshes(door, isExisting));
    if (onWall.length > 0) scene.add(...onWall);
    // `isFront` starts as true because the mesh was made with the `front` material; the two have
    // to change together.
    return { normal, centre: middleOf(c), mesh, front, back, onFront, isFront: true, doors: onWall };
  });
  for (const one of neighbors) addNeighbour(scene, one);

  const { tRoom } = input.room;
  // The name of the room itself has a single place, on the roof above the middle of the floor.
  const own: RoomSprite = {
    sprite: nameSprite(
      room.name,
      temperatureLabel(room.name, tRoom, isExisting),
      isExisting ? 'plain' : tRoom < 0 ? 'frozen' : 'chilled',
      OWN_PX,
    ),
    px: OWN_PX,
    anchors: [[L / 2, W / 2, geometry.h(L / 2, W / 2)]],
    isFixed: false,
    isSeen: always,
  };
  // The own name comes first, then the letters, then the neighbours with the existing ones last.
  // `toSorted` works on a copy, so the list of the caller keeps its order.
  const sprites: RoomSprite[] = [
    own,
    ...outlines
      .filter(({ id }) => isWall(id))
      .map(
        (face, i): RoomSprite => ({
          sprite: textSprite(face.label, false),
          px: LETTER_PX,
          anchors: letterPoints(face),
          isFixed: false,
          // `i` counts walls only, while `faces` holds all surfaces. The two agree as long as
          // `chamberFaces` lists the walls before anything else.
          isSeen: () => faces[i]!.isFront,
        }),
      ),
    ...neighbors.toSorted((a, b) => Number(a.existing) - Number(b.existing)).map(aroundSprite),
    ...compass.marks.map((mark, i) => compassSprite(mark, translate(COMPASS[i]!))),
  ];
  for (const { sprite } of sprites) scene.add(sprite);
  // Of a hall or a long corridor only the near part counts: the room is what one wants to see.
  const near = (value: number, length: number) => clamp(value, -0.35 * length - 1, 1.35 * length + 1);
  // A neighbour gives the eight corners of its box, cut to the near part. With L = 10 the limits
  // are -4.5 and 14.5, so a corridor from -30 to 40 counts only between these. Its height counts
  // up to 1.35 times that of the room.
  const points = [
    ...outlines.flatMap(({ c }) => c),
    ...neighbors.flatMap((one) =>
      [one.x, rightOf(one)].flatMap((x) =>
        [one.y, topOf(one)].flatMap((y) =>
          [0, Math.min(one.height, 1.35 * geometry.maxH)].map((z): ModelPoint => [near(x, L), near(y, W), z]),
        ),
      ),
    ),
    ...compass.marks,
  ];
  return { scene, faces, sprites, points };
}

/**
 * What both materials of a face have in common. Without `depthWrite` a see-through face does not
 * keep those behind it from being drawn. A patterned face gets no colour, since three would
 * multiply the pattern by it.
 */
function surfaceLook(fill: RoomFill, isSelected: boolean) {
  const map = patternTexture(fill);
  return {
    ...(map ? { map } : { color: token(`--beyond-${fill}`) }),
    transparent: true,
    side: DoubleSide,
    depthWrite: false,
    ...(isSelected && { emissive: new Color(token('--heat')), emissiveIntensity: 0.35 }),
  };
}

/** A flat polygon whose pattern runs in metres along its first edge and across it. */
function polygonGeometry(pts: readonly ModelPoint[], normal: ModelPoint, tileM: number): BufferGeometry {
  // The first two points must differ, as their edge gives the pattern its direction.
  const [first, second] = [new Vector3(...pts[0]!), new Vector3(...pts[1]!)];
  // `sub` changes `second` itself, which from here on is the direction and no longer a corner.
  const along = second.sub(first).normalize();
  // For a wall with the normal (0, -1, 0) and an edge along x this gives (0, 0, 1), so the pattern
  // stands upright.
  const across = new Vector3(...normal).cross(along);
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(pts.flat(), 3));
  geometry.setAttribute(
    'normal',
    new Float32BufferAttribute(
      pts.flatMap(() => normal),
      3,
    ),
  );
  // Counted in tiles from the first corner: 3 m along a surface with tiles of 0.6 m give u = 5.
  // Values above 1 rely on the texture being repeated.
  const uv = pts.flatMap((point) => {
    const from = new Vector3(...point).sub(first);
    return [from.dot(along) / tileM, from.dot(across) / tileM];
  });
  geometry.setAttribute('uv', new Float32BufferAttribute(uv, 2));
  // A fan from the first corner: four points give the triangles 0 1 2 and 0 2 3. This fits convex
  // outlines only.
  const corners = pts.slice(2).flatMap((_, i) => [0, i + 1, i + 2]);
  const [a, b, c] = pts.map((point) => new Vector3(...point)) as [Vector3, Vector3, Vector3];
  // Compares the turn of the first three corners with the normal. Where they disagree, the
  // reversed list turns every triangle: 0 1 2 0 2 3 becomes 3 2 0 2 1 0. Two-sided lit materials
  // flip the normal on the back of a triangle, and one-sided ones do not draw it, so both need the
  // right turn.
  const isTurned =
    b
      .sub(a)
      .cross(c.sub(a))
      .dot(new Vector3(...normal)) < 0;
  geometry.setIndex(isTurned ? corners.reverse() : corners);
  return geometry;
}

/**
 * Gives the door and its lines as separate objects, both shifted out of the plane of the wall; in
 * that plane the two surfaces would flicker through each other.
 */
function doorMeshes(
  { index, door, wall, c, sections }: WallDoor,
  isExisting: boolean,
): (Mesh | LineSegments)[] {
  const out = OUT[wall];
  const before = ([x, y, z]: ModelPoint): ModelPoint => [x + DOOR_OFF * out.x, y + DOOR_OFF * out.y, z];
  const map = isOpening(door) ? undefined : patternTexture('door');
  // A negative index marks a door that belongs to a neighbour. Strengths multiply with that of an
  // existing room: an opening there gets 0.45 * 0.7 = 0.315.
  const strength = index < 0 ? 0.45 : isOpening(door) ? 0.7 : 1;
  const material = new MeshBasicMaterial({
    ...(map ? { map } : { color: token('--plan-existing-line') }),
    transparent: true,
    opacity: isExisting ? 0.45 * strength : strength,
    side: DoubleSide,
  });
  const mesh = new Mesh(polygonGeometry(c.map(before), [out.x, out.y, 0], PATTERN_TILE_M.door), material);
  // A neighbour's door is moved in its own room.
  if (index >= 0) mesh.userData = { door: index } satisfies RoomHit;
  // The outline is closed by `outlineOf`, while the sections already come as pairs of points, so
  // both fit into one object.
  return [mesh, lines([...outlineOf(c), ...sections.flat()].map(before), '--room3d-selected', 6)];
}

/**
 * A neighbour is a box whose faces share one material. Each mesh carries the id, so a press on any
 * of them finds the room. The material is one-sided: a face is drawn only from the side its normal
 * points to.
 */
function addNeighbour(scene: Scene, { id, x, y, length, width, height, existing }: RoomAround): void {
  const corners = boxCorners({ min: [x, y, 0], max: [x + length, y + width, height] });
  const colour = existing ? '--beyond-existing' : '--room3d-neighbour';
  const material = new MeshBasicMaterial({
    color: token(colour),
    transparent: true,
    opacity: existing ? 0.18 : 0.05,
    depthWrite: false,
  });
  const sides = BOX_FACES.map((face) => face.corners.map((corner) => corners[corner]!));
  for (const [i, side] of sides.entries()) {
    // The tile of 1 m has no visible effect, as the material has no pattern.
    const mesh = new Mesh(polygonGeometry(side, BOX_FACES[i]!.normal, 1), material);
    mesh.userData = { neighbor: id } satisfies RoomHit;
    scene.add(mesh);
  }
  scene.add(lines(sides.flatMap(outlineOf), existing ? '--model-existing' : '--room3d-neighbour', 1, 0.55));
}

function aroundSprite(one: RoomAround): RoomSprite {
  const { name, tRoom, existing, x, y, length, width, height } = one;
  // Exactly 0 degrees counts as chilled.
  const tone = existing ? 'plain' : tRoom < 0 ? 'frozen' : 'chilled';
  return {
    sprite: nameSprite(name, temperatureLabel(name, tRoom, existing), tone, AROUND_PX),
    px: AROUND_PX,
    anchors: ANCHORS.map((share) => {
      // The places run along the longer side, in the middle of the shorter. In a room of 20 by 4 m
      // the share 0.3 lies 6 m along and 2 m across.
      const [fx, fy] = length >= width ? [share, 0.5] : [0.5, share];
      return [x + fx * length, y + fy * width, height];
    }),
    isFixed: false,
    isSeen: always,
  };
}

/** A mark on the ground: the room hides those behind it. */
function compassSprite(at: ModelPoint, text: string): RoomSprite {
  const sprite = textSprite(text, true);
  // Replaces the 20 set by `textSprite`. The sprite ignores depth, so only being drawn before the
  // faces lets the room cover it.
  sprite.renderOrder = -1;
  return { sprite, px: LETTER_PX, anchors: [at], isFixed: true, isSeen: always };
}

function nameSprite(title: string, sub: string, tone: 'plain' | 'frozen' | 'chilled', px: number): Sprite {
  const label = { id: '', at: [0, 0, 0] as ModelPoint, title, sub, tone };
  // The label is drawn in pixels of the device: 24 px at a ratio of 2 become 48, which keeps the
  // text sharp.
  return labelSprite(label, true, { px: px * window.devicePixelRatio, form: 'full', most: 16 });
}

/**
 * Joins points 0 and 1, 2 and 3, and so on, so the list has to hold an even number of them.
 */
function lines(points: readonly ModelPoint[], colour: string, order: number, opacity = 1): LineSegments {
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(points.flat(), 3));
  // three draws opaque objects before transparent ones and sorts by `renderOrder` within each of
  // the two groups. An opacity below 1 therefore also moves the lines to the later group.
  const material = new LineBasicMaterial({ color: token(colour), opacity, transparent: opacity < 1 });
  const object = new LineSegments(geometry, material);
  object.renderOrder = order;
  return object;
}

/**
 * Each corner is paired with the next and the last with the first: a, b, c become ab, bc, ca.
 */
function outlineOf(pts: readonly ModelPoint[]): ModelPoint[] {
  return pts.flatMap((point, i) => [point, pts[(i + 1) % pts.length]!]);
}

/**
 * The mean of the corners, not the centre of the area. An empty list would give NaN.
 */
function middleOf(pts: readonly ModelPoint[]): ModelPoint {
  return [0, 1, 2].map((i) => sumOf(pts.map((point) => point[i]!)) / pts.length) as ModelPoint;
}

/** Places for the letter of a wall: near its top, above its doors, or lower where a name is in the way. */
function letterPoints({ c }: ChamberFace): ModelPoint[] {
  // Expects the two corners at the foot of the wall first and those of its top after them.
  const [p, q, ...top] = c as [ModelPoint, ModelPoint, ...ModelPoint[]];
  // The lowest corner of the top counts, so the letter stays on the wall under a sloping roof. At
  // 3 m the places are 2.4, 1.5 and 0.6 m high.
  const height = Math.min(...top.map(([, , z]) => z));
  return [0.8, 0.5, 0.2].map((share) => [(p[0] + q[0]) / 2, (p[1] + q[1]) / 2, share * height]);
}

const always = () => true;

/** North, east, south and west around the room, on the ground. */
function compassAt(input: ChamberInput, { L, W }: { L: number; W: number }) {
  // Half the diagonal reaches the corners, and the margin keeps the marks clear of them: 6 by 8 m
  // give 5 + 1.5 = 6.5 m.
  const radius = Math.hypot(L, W) / 2 + Math.max(1.5, 0.15 * Math.max(L, W));
  const marks = [0, 1, 2, 3].map((i): ModelPoint => {
    // At an azimuth of 0 the first mark lies towards negative x and the second towards positive y.
    // The order has to match that of `COMPASS`, which is read by the same index.
    const angle = ((input.sun.wallAAzimuth - 90 * i) * Math.PI) / 180;
    return [L / 2 - Math.cos(angle) * radius, W / 2 - Math.sin(angle) * radius, 0];
  });
  return { radius, marks };
}

/** The grid on the ground, a metre to a square. */
function groundGrid(L: number, W: number, radius: number): GridHelper {
  // An even whole number of metres, so that squares measure 1 m and a line runs through the
  // centre. A room of 6 by 8 m gives 24 + 13 = 37, rounded up to 38.
  const size = 2 * Math.ceil(Math.min(200, 3 * Math.max(L, W) + 2 * radius) / 2);
  const grid = new GridHelper(size, size, token('--line'), token('--plan-existing-hatch'));
  // three lays its grid across the y axis, while here z points up.
  grid.rotation.x = Math.PI / 2;
  // Slightly below zero, so that the grid does not flicker through surfaces at floor level.
  grid.position.set(L / 2, W / 2, -0.01);
  return grid;
}
