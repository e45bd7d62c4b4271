// Collects the thousands of parts of a scene: equal ones become one mesh, or the graphics card would spend its time
// on changing from one to the next.
import {
  BufferGeometry,
  CylinderGeometry,
  Float32BufferAttribute,
  Group,
  InstancedMesh,
  LineSegments,
  Matrix4,
  Mesh,
  Quaternion,
  SphereGeometry,
  TorusGeometry,
  Vector3,
} from 'three';
import type { ModelPoint } from '../../../core/plan/modelElement.ts';
import { boxCorners } from '../../../core/plan/modelSpan.ts';
import { BOX_FACES } from '../elementShapes.ts';
import type { SceneLayer } from './elementLayer.ts';
import { type LineMaterial, lineMaterial, type SurfaceMaterial, surfaceMaterial } from './materials.ts';

/**
 * The buffers of one future mesh. Positions and normals hold three numbers a corner and must grow
 * in step, since `index` counts corners, not numbers.
 */
interface Surfaces {
  layer: SceneLayer;
  material: SurfaceMaterial;
  casts: boolean;
  positions: number[];
  normals: number[];
  index: number[];
}

/** Round parts, drawn from one shape: 1 m high along z and in radius. */
const SHAPES = {
  // three.js stands a cylinder along y; the quarter turn lays it along z, the axis that
  // `roundMatrix` turns from. A pipe is open at both ends, a disc is closed.
  pipe: () => new CylinderGeometry(1, 1, 1, 16, 1, true).rotateX(Math.PI / 2),
  disc: () => new CylinderGeometry(1, 1, 1, 40).rotateX(Math.PI / 2),
  ball: () => new SphereGeometry(1, 12, 8),
  // The tube is 0.06 of the radius and is scaled with it: a ring of 0.5 m has a tube 0.03 m in
  // radius.
  ring: () => new TorusGeometry(1, 0.06, 8, 40),
};
type Shape = keyof typeof SHAPES;

interface Rounds {
  layer: SceneLayer;
  material: SurfaceMaterial;
  shape: Shape;
  matrices: Matrix4[];
}

interface Lines {
  layer: SceneLayer;
  material: LineMaterial;
  /**
   * Two points, six numbers, for each separate segment; nothing joins one segment to the next.
   */
  positions: number[];
}

/**
 * A collector: the drawing methods only append numbers or matrices to groups, and `build` turns
 * what has been gathered by then into three.js objects. Parts added after it do not show up in the
 * group it returned.
 */
export interface SceneParts {
  /** A flat convex polygon; its corners run counter-clockwise as one looks against the normal. */
  polygon(layer: SceneLayer, material: SurfaceMaterial, pts: readonly ModelPoint[], casts?: boolean): void;
  box(layer: SceneLayer, material: SurfaceMaterial, min: ModelPoint, max: ModelPoint, casts?: boolean): void;
  boxEdges(layer: SceneLayer, material: LineMaterial, min: ModelPoint, max: ModelPoint): void;
  /**
   * The last corner is joined to the first here, so the first must not be repeated at the end.
   */
  outline(layer: SceneLayer, material: LineMaterial, pts: readonly ModelPoint[]): void;
  line(layer: SceneLayer, material: LineMaterial, a: ModelPoint, b: ModelPoint): void;
  /** A part from `a` to `b`, round about the line between them. */
  round(
    layer: SceneLayer,
    material: SurfaceMaterial,
    shape: Shape,
    a: ModelPoint,
    b: ModelPoint,
    radius: number,
  ): void;
  /** A square beam around the line from `a` to `b`. */
  beam(layer: SceneLayer, material: SurfaceMaterial, a: ModelPoint, b: ModelPoint, half: number): void;
  /** All parts, each object with its layer in `userData`. */
  build(): Group;
}

/**
 * Least side of a box, m. Without it the opposite faces of a flat box would coincide and its
 * narrow sides would have no area and no normal.
 */
const LEAST_SIDE = 0.005;

export function sceneParts(): SceneParts {
  const surfaces = new Map<string, Surfaces>();
  const rounds = new Map<string, Rounds>();
  const lines = new Map<string, Lines>();

  // Whether it casts a shadow belongs to the key because three.js sets that for a whole mesh:
  // parts that differ in it cannot share one.
  const surfaceOf = (layer: SceneLayer, material: SurfaceMaterial, casts: boolean) =>
    found(surfaces, `${layer} ${material} ${casts}`, () => ({
      layer,
      material,
      casts,
      positions: [],
      normals: [],
      index: [],
    }));
  const linesOf = (layer: SceneLayer, material: LineMaterial) =>
    found(lines, `${layer} ${material}`, () => ({ layer, material, positions: [] }));

  const parts: SceneParts = {
    polygon(layer, material, pts, casts = false) {
      pushPolygon(surfaceOf(layer, material, casts), pts);
    },
    box(layer, material, min, max, casts = true) {
      const target = surfaceOf(layer, material, casts);
      for (const face of boxFaces(min, atLeast(min, max))) pushPolygon(target, face);
    },
    boxEdges(layer, material, min, max) {
      const { positions } = linesOf(layer, material);
      const corners = boxCorners({ min, max });
      for (const [a, b] of BOX_EDGES) positions.push(...corners[a]!, ...corners[b]!);
    },
    outline(layer, material, pts) {
      const { positions } = linesOf(layer, material);
      for (const [i, point] of pts.entries()) positions.push(...point, ...pts[(i + 1) % pts.length]!);
    },
    line(layer, material, a, b) {
      linesOf(layer, material).positions.push(...a, ...b);
    },
    round(layer, material, shape, a, b, radius) {
      // Radius and length are not in the key; the matrix of each part carries them, so pipes of
      // all sizes share one shape.
      const { matrices } = found(rounds, `${layer} ${material} ${shape}`, () => ({
        layer,
        material,
        shape,
        matrices: [],
      }));
      matrices.push(roundMatrix(shape, a, b, radius));
    },
    beam(layer, material, a, b, half) {
      const target = surfaceOf(layer, material, true);
      for (const face of beamFaces(a, b, half)) pushPolygon(target, face);
    },
    build() {
      const group = new Group();
      const add = (object: Mesh | LineSegments, layer: SceneLayer) => {
        object.userData.layer = layer;
        group.add(object);
      };
      for (const { layer, material, casts, positions, normals, index } of surfaces.values()) {
        const geometry = new BufferGeometry();
        geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
        geometry.setAttribute('normal', new Float32BufferAttribute(normals, 3));
        geometry.setIndex(index);
        const mesh = new Mesh(geometry, surfaceMaterial(material));
        mesh.castShadow = casts;
        mesh.receiveShadow = true;
        add(mesh, layer);
      }
      for (const { layer, material, shape, matrices } of rounds.values()) {
        // The number of instances is fixed when the mesh is made, which is why matrices are
        // gathered first.
        const mesh = new InstancedMesh(SHAPES[shape](), surfaceMaterial(material), matrices.length);
        for (const [i, matrix] of matrices.entries()) mesh.setMatrixAt(i, matrix);
        mesh.castShadow = shape === 'pipe';
        mesh.receiveShadow = true;
        add(mesh, layer);
      }
      for (const { layer, material, positions } of lines.values()) {
        const geometry = new BufferGeometry();
        geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
        add(new LineSegments(geometry, lineMaterial(material)), layer);
      }
      return group;
    },
  };
  return parts;
}

/**
 * Callers append to the very object that is kept in the map, so it must be returned itself and not
 * a copy. `make` runs only for a new key.
 */
function found<Value>(map: Map<string, Value>, key: string, make: () => Value): Value {
  const known = map.get(key) ?? make();
  map.set(key, known);
  return known;
}

/**
 * Each polygon brings its own corners, even where it meets another, so that every corner has the
 * normal of its own face and edges stay sharp.
 */
function pushPolygon({ positions, normals, index }: Surfaces, pts: readonly ModelPoint[]): void {
  // Has to be read before the corners are added: it is the number the first of them gets.
  const first = positions.length / 3;
  const normal = normalOf(pts);
  for (const point of pts) {
    positions.push(...point);
    normals.push(...normal);
  }
  // A fan from the first corner, which is right only for convex outlines. Four corners starting at
  // number 8 give the triangles 8, 9, 10 and 8, 10, 11; fewer than three corners give none.
  for (let i = 2; i < pts.length; i++) index.push(first, first + i - 1, first + i);
}

/** A vector of length 1, from the whole outline, so that two corners in one place do no harm. */
export function normalOf(pts: readonly ModelPoint[]): ModelPoint {
  // Sums over all edges, which yields twice the area along the normal. The unit square (0,0),
  // (1,0), (1,1), (0,1) at z = 0 sums to [0, 0, 2], so its normal is [0, 0, 1]; the reverse order
  // would point down.
  const n: ModelPoint = [0, 0, 0];
  for (const [i, a] of pts.entries()) {
    const b = pts[(i + 1) % pts.length]!;
    n[0] += (a[1] - b[1]) * (a[2] + b[2]);
    n[1] += (a[2] - b[2]) * (a[0] + b[0]);
    n[2] += (a[0] - b[0]) * (a[1] + b[1]);
  }
  // An outline without area gives a zero vector instead of a division by zero.
  const length = Math.hypot(...n) || 1;
  return [n[0] / length, n[1] / length, n[2] / length];
}

function atLeast(min: ModelPoint, max: ModelPoint): ModelPoint {
  // The box grows away from `min`: a side from 2 to 2 ends at 2.005.
  return max.map((value, i) => Math.max(value, min[i]! + LEAST_SIDE)) as ModelPoint;
}

/**
 * Pairs of corner numbers in the order of `boxCorners`: a loop of four, the opposite loop, then
 * the four edges between them. A change of that order would turn edges into diagonals.
 */
const BOX_EDGES = [
  [0, 4],
  [4, 6],
  [6, 2],
  [2, 0],
  [1, 5],
  [5, 7],
  [7, 3],
  [3, 1],
  [0, 1],
  [4, 5],
  [6, 7],
  [2, 3],
] as const;

function boxFaces(min: ModelPoint, max: ModelPoint): ModelPoint[][] {
  const corners = boxCorners({ min, max });
  return BOX_FACES.map((face) => face.corners.map((corner) => corners[corner]!));
}

/** The sides of a beam that lies or stands as its line does. */
function beamFaces(a: ModelPoint, b: ModelPoint, half: number): ModelPoint[][] {
  const along = new Vector3(...b).sub(new Vector3(...a)).normalize();
  // The cross product of two nearly parallel vectors is close to zero and has no steady direction,
  // so an almost upright beam is measured against x instead of z.
  const aside = new Vector3()
    .crossVectors(Math.abs(along.z) > 0.99 ? new Vector3(1, 0, 0) : UP, along)
    .normalize();
  const up = new Vector3().crossVectors(along, aside);
  const corner = (at: ModelPoint, i: number): ModelPoint => {
    // Corners 0 to 3 run counter-clockwise as seen from beyond `b` looking back to `a`.
    const [s, u] = [i === 1 || i === 2 ? half : -half, i >= 2 ? half : -half];
    return [at[0] + s * aside.x + u * up.x, at[1] + s * aside.y + u * up.y, at[2] + s * aside.z + u * up.z];
  };
  const ring = [0, 1, 2, 3];
  // Four sides, then the two ends. The end at `a` takes its corners backwards, so that its normal,
  // like the others, points out of the beam.
  return [
    ...ring.map((i) => [corner(a, i), corner(a, (i + 1) % 4), corner(b, (i + 1) % 4), corner(b, i)]),
    ring.map((i) => corner(a, 3 - i)),
    ring.map((i) => corner(b, i)),
  ];
}

/**
 * Shared by all calls, so it must never be changed in place, as many methods of `Vector3` do.
 */
const UP = new Vector3(0, 0, 1);

function roundMatrix(shape: Shape, a: ModelPoint, b: ModelPoint, radius: number): Matrix4 {
  const [from, to] = [new Vector3(...a), new Vector3(...b)];
  const along = to.clone().sub(from);
  // Taken before `normalize`, which changes `along` itself to length 1.
  const length = along.length();
  // Where both points are the same there is no direction, and the shape stays upright.
  const turn = new Quaternion().setFromUnitVectors(UP, length > 0 ? along.normalize() : UP);
  // Balls and rings keep their proportions, and the distance between the points does not count;
  // pipes and discs are stretched to it. A pipe of radius 0.1 from z = 0 to z = 3 is scaled by
  // (0.1, 0.1, 3) and centred at z = 1.5.
  const thick = shape === 'ball' || shape === 'ring' ? radius : length;
  return new Matrix4().compose(from.add(to).multiplyScalar(0.5), turn, new Vector3(radius, radius, thick));
}
