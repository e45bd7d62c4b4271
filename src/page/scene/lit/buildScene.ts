/*
 * Turns a scene description into a three.js scene whose room colours can change afterwards.
 * Elements, rooms and the ground slab are gathered as parts first and built into one root group;
 * the floors and outlines of rooms then join that group as two objects of their own. They stay
 * apart because `setActive` rewrites their vertex colours in place, without building geometry
 * again. The plane that catches shadows hangs on the scene beside the root, so code that walks the
 * root does not meet it.
 */
import {
  BufferGeometry,
  Color,
  Float32BufferAttribute,
  type Group,
  LineBasicMaterial,
  LineSegments,
  Mesh,
  MeshStandardMaterial,
  PlaneGeometry,
  Scene,
  ShadowMaterial,
} from 'three';
import type { ModelPoint, ModelSpan } from '../../../core/plan/modelElement.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { SceneRoom } from '../../../core/scene/sceneRooms.ts';
import { pushElement } from './elementMeshes.ts';
import { ROOM_COLOURS, type SurfaceMaterial } from './materials.ts';
import { pushRoom, wallEdges } from './roomMeshes.ts';
import { sceneBounds, seenElement } from './sceneBounds.ts';
import { type SceneParts, sceneParts } from './sceneParts.ts';

export interface BuiltScene {
  scene: Scene;
  /** The group of all that has a layer. */
  root: Group;
  /** Lets the floor and the outlines of a room stand out, or those of none. */
  setActive: (id: string | undefined) => void;
}

/**
 * Height of the painted floors, m. It is the same for each room, as `floorCorners` reads only x
 * and y of the floor.
 */
const FLOOR_M = 0.03;
/** The ground around the object, m. */
const GROUND = { around: 2, thick: 0.12, gap: 0.005 };

/** Builds the scene. `dark`: for a dark page. */
export function buildScene(description: SceneDescription, dark = false): BuiltScene {
  const { els, rooms, ground } = description;
  const parts = sceneParts();
  for (const element of els) {
    // What `seenElement` returns is drawn, not the element itself; where it returns nothing, the
    // element is left out.
    const seen = seenElement(element, ground);
    if (seen) pushElement(parts, seen, rooms);
  }
  for (const room of rooms) pushRoom(parts, room);
  const { box } = sceneBounds(description);
  // Without a box there is neither ground nor, further down, a shadow plane; the rest is still
  // built.
  if (box) pushGround(parts, box, dark ? 'darkGround' : 'ground');

  const root = parts.build();
  const floors = paintedRooms(rooms, 'floor', floorCorners);
  // `LineSegments` joins points 0 and 1, 2 and 3, and so on, so the points must come in pairs. A
  // roof face of four points gives 0-1, 1-2, 2-3 and 3-0, where the modulo closes the outline.
  const edges = paintedRooms(rooms, 'edge', (room) => [
    ...room.walls.flatMap(wallEdges).flat(),
    ...room.roof.flatMap(({ pts }) => pts.flatMap((point, i) => [point, pts[(i + 1) % pts.length]!])),
  ]);
  const floorMesh = new Mesh(
    floors.geometry,
    new MeshStandardMaterial({ vertexColors: true, roughness: 0.8 }),
  );
  floorMesh.receiveShadow = true;
  const edgeLines = new LineSegments(edges.geometry, new LineBasicMaterial({ vertexColors: true }));
  for (const object of [floorMesh, edgeLines]) {
    object.userData.layer = 'chambers';
    root.add(object);
  }
  const scene = new Scene();
  scene.add(root);
  if (box) scene.add(shadowCatcher(box));
  return {
    scene,
    root,
    // An id that matches no room, like `undefined`, gives every room the colour of its tone.
    setActive(id) {
      floors.paint(id);
      edges.paint(id);
    },
  };
}

function floorCorners({ floor: [a, b] }: SceneRoom): ModelPoint[] {
  // Sorting keeps both triangles counter-clockwise from above, whichever corners the floor names.
  // Corners (4, 0) and (0, 3) give x 0 to 4 and y 0 to 3; unsorted they would wind the other way,
  // and the one-sided floor material would vanish from above.
  const [x0, x1] = [Math.min(a[0], b[0]), Math.max(a[0], b[0])];
  const [y0, y1] = [Math.min(a[1], b[1]), Math.max(a[1], b[1])];
  const corner = (x: number, y: number): ModelPoint => [x, y, FLOOR_M];
  return [corner(x0, y0), corner(x1, y0), corner(x1, y1), corner(x0, y0), corner(x1, y1), corner(x0, y1)];
}

/** One geometry for all rooms, in which each keeps colours of its own. */
function paintedRooms(
  rooms: readonly SceneRoom[],
  part: keyof typeof ROOM_COLOURS,
  pointsOf: (room: SceneRoom) => readonly ModelPoint[],
) {
  const points = rooms.map(pointsOf);
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(points.flat(2), 3));
  const up = points.flat().flatMap(() => [0, 0, 1]);
  geometry.setAttribute('normal', new Float32BufferAttribute(up, 3));
  const colours = new Float32BufferAttribute(new Float32Array(up.length), 3);
  geometry.setAttribute('color', colours);
  // Walks the rooms in the order in which `points` was made, so `at` must advance by every point
  // of every room. With six points to a floor, the third room starts at vertex 12.
  const paint = (active: string | undefined) => {
    let at = 0;
    for (const [i, { id, tone }] of rooms.entries()) {
      // `Color` converts the hex value to the working colour space of three.js, which vertex
      // colours have to be in.
      const { r, g, b } = new Color(ROOM_COLOURS[part][id === active ? 'active' : tone]);
      for (const _ of points[i]!) colours.setXYZ(at++, r, g, b);
    }
    // Without this flag the graphics card would keep the colours it was given before.
    colours.needsUpdate = true;
  };
  // The colour array starts as zeros, which is black, so it is painted once before use.
  paint(undefined);
  return { geometry, paint };
}

function pushGround(parts: SceneParts, { min, max }: ModelSpan, material: SurfaceMaterial): void {
  const { around, thick, gap } = GROUND;
  // The slab lies below zero and below the object: a lowest point of -0.5 puts its top at -0.505,
  // one of 0.2 at -0.005. The gap keeps the two surfaces from flickering in one plane.
  const top = Math.min(0, min[2]) - gap;
  parts.box(
    'ground',
    material,
    [min[0] - around, min[1] - around, top - thick],
    [max[0] + around, max[1] + around, top],
    false,
  );
}

/** The plane beyond the ground, on which only the shadows are seen. */
function shadowCatcher({ min, max }: ModelSpan): Mesh {
  const width = 6 * (max[0] - min[0] + 2 * GROUND.around);
  const depth = 6 * (max[1] - min[1] + 2 * GROUND.around);
  const plane = new Mesh(new PlaneGeometry(width, depth), new ShadowMaterial({ opacity: 0.12 }));
  // `PlaneGeometry` already faces +z, which is up here, so no turn is needed. The plane ends up 5
  // mm under the slab: 0.12 + 0.01 below the base level against 0.005 + 0.12.
  plane.position.set((min[0] + max[0]) / 2, (min[1] + max[1]) / 2, Math.min(0, min[2]) - GROUND.thick - 0.01);
  plane.receiveShadow = true;
  return plane;
}
