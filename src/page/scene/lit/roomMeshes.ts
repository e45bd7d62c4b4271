// The rooms to be built as the parts of a lit picture: walls of panels with coloured tops, ceilings, roofs.
import type { ModelPoint } from '../../../core/plan/modelElement.ts';
import type { SceneRoof, SceneRoom, SceneWall } from '../../../core/scene/sceneRooms.ts';
import type { SceneParts } from './sceneParts.ts';

const LAYER = 'chambers';
const WALL_THICKNESS_3D = 0.12;
/** Distance between a joint and the face that it lies on, m. */
const JOINT_OFF = { wall: 0.004, roof: 0.006 };
/** The coloured band along the top of a wall, m. */
const BAND = { depth: 0.22, over: 0.01, off: 0.012 };
/** Distance between the joints of a pitched roof, m. */
const ROOF_PANEL_M = 1;

/** Adds a room without its floor and its outlines, whose colours change with the open room. */
export function pushRoom(parts: SceneParts, { walls, roof, tone }: SceneRoom): void {
  for (const wall of walls) pushWall(parts, wall, tone);
  for (const one of roof) pushRoof(parts, one);
}

function pushWall(parts: SceneParts, { pts, n, top, seams }: SceneWall, tone: SceneRoom['tone']): void {
  const inside = (point: ModelPoint, by: number): ModelPoint => [
    point[0] + by * n[0],
    point[1] + by * n[1],
    point[2],
  ];
  const onFloor = ([x, y]: ModelPoint): ModelPoint => [x, y, 0];
  for (let i = 1; i < top.length; i++) {
    const [a, b] = [top[i - 1]!, top[i]!];
    if (Math.hypot(b[0] - a[0], b[1] - a[1]) < 1e-6) continue;
    const front = [onFloor(a), onFloor(b), b, a];
    parts.polygon(LAYER, 'wall', front, true);
    parts.polygon(LAYER, 'wall', front.map((point) => inside(point, WALL_THICKNESS_3D)).reverse(), true);
    parts.polygon(LAYER, 'wall', [a, b, inside(b, WALL_THICKNESS_3D), inside(a, WALL_THICKNESS_3D)], true);
    for (const by of [-BAND.off, WALL_THICKNESS_3D + BAND.off]) {
      const at = (point: ModelPoint, up: number): ModelPoint => {
        const [x, y, z] = inside(point, by);
        return [x, y, z + up];
      };
      parts.polygon(LAYER, tone, [
        at(a, BAND.over - BAND.depth),
        at(b, BAND.over - BAND.depth),
        at(b, BAND.over),
        at(a, BAND.over),
      ]);
    }
  }
  for (const [foot, end] of [
    [pts[0]!, top[0]!],
    [pts[1]!, top.at(-1)!],
  ] as const) {
    parts.polygon(
      LAYER,
      'wall',
      [foot, end, inside(end, WALL_THICKNESS_3D), inside(foot, WALL_THICKNESS_3D)],
      true,
    );
  }
  for (const [a, b] of seams) {
    for (const by of [-JOINT_OFF.wall, WALL_THICKNESS_3D + JOINT_OFF.wall])
      parts.line(LAYER, 'joint', inside(a, by), inside(b, by));
  }
}

/** Where the faces of a wall meet at an angle. */
export function wallEdges({ pts, n }: SceneWall): [ModelPoint, ModelPoint][] {
  const back = pts.map(
    ([x, y, z]): ModelPoint => [x + WALL_THICKNESS_3D * n[0], y + WALL_THICKNESS_3D * n[1], z],
  );
  return pts.flatMap((point, i): [ModelPoint, ModelPoint][] => {
    const next = (i + 1) % pts.length;
    return [
      [point, pts[next]!],
      [back[i]!, back[next]!],
      [point, back[i]!],
    ];
  });
}

function pushRoof(parts: SceneParts, { pts, seams, slope }: SceneRoof): void {
  parts.polygon(LAYER, slope ? 'slope' : 'ceiling', pts);
  const raised = ([x, y, z]: ModelPoint): ModelPoint => [x, y, z + JOINT_OFF.roof];
  for (const [a, b] of slope ? roofJoints(pts, ROOF_PANEL_M) : seams) {
    parts.line(LAYER, 'seam', raised(a), raised(b));
  }
}

/** Lines up a slope of four corners, a step apart along its level edge. */
function roofJoints(pts: readonly ModelPoint[], step: number): [ModelPoint, ModelPoint][] {
  if (pts.length !== 4) return [];
  const levelEdge = pts.findIndex((point, i) => Math.abs(point[2] - pts[(i + 1) % 4]![2]) < 0.001);
  const corner = (i: number) => pts[(Math.max(0, levelEdge) + i) % 4]!;
  const [a, b, c, d] = [corner(0), corner(1), corner(2), corner(3)];
  const length = Math.hypot(b[0] - a[0], b[1] - a[1], b[2] - a[2]);
  const between = (p: ModelPoint, q: ModelPoint, share: number) =>
    p.map((value, i) => value + (q[i]! - value) * share) as ModelPoint;
  const count = Math.max(0, Math.ceil((length - 0.1) / step - 1e-9) - 1);
  return Array.from({ length: count }, (_, i) => {
    const share = ((i + 1) * step) / length;
    return [between(a, b, share), between(d, c, share)];
  });
}
