// What lets the open room stand out: a frame around it, and its equipment with the pipes in the same colour.
import type { Group } from 'three';
import type { ModelPoint } from '../../../core/plan/modelElement.ts';
import type { SceneDescription } from '../../../core/scene/sceneDescription.ts';
import type { SceneRoom } from '../../../core/scene/sceneRooms.ts';
import { layerOf } from './elementLayer.ts';
import { type SceneParts, sceneParts } from './sceneParts.ts';

/** Thickness of the frame, and how much thicker its pipes get, m. */
const FRAME = 0.07;
const PIPE = 0.07;
/** Distance of the colour over the faces of a block, but under its fans, m. */
const COAT = 0.006;

export function roomMark({ rooms, els }: SceneDescription, id: string): Group {
  const parts = sceneParts();
  const room = rooms.find((one) => one.id === id);
  if (room) pushFrame(parts, room.floor, ...roofEdges(room));
  for (const element of els) {
    const layer = layerOf(element);
    if (element.kind === 'box' && element.item?.kind === 'chamber' && element.item.id === id) {
      pushFrame(parts, [element.min, element.max], element.max[2]);
    }
    if (element.group !== `u-${id}`) continue;
    if (element.kind === 'bar') parts.round(layer, 'mark', 'pipe', element.a, element.b, PIPE);
    else if (element.kind === 'box') {
      const coat = (point: ModelPoint, by: number) => point.map((value) => value + by) as ModelPoint;
      parts.box(layer, 'mark', coat(element.min, -COAT), coat(element.max, COAT), false);
    }
  }
  const mark = parts.build();
  for (const part of mark.children) part.castShadow = false;
  return mark;
}

/** How high its walls are all around, and the slopes of a roof of its own. */
function roofEdges({ walls, roof }: SceneRoom): [top: number, slopes: ModelPoint[][]] {
  const edges = [...walls.map(({ top }) => top), ...roof.map(({ pts }) => pts)].flat();
  return [Math.min(...edges.map(([, , z]) => z)), roof.filter(({ slope }) => slope).map(({ pts }) => pts)];
}

/** Adds the frame of a room: along the edges of the roof, and down at the corners. */
function pushFrame(
  parts: SceneParts,
  [a, b]: readonly [ModelPoint, ModelPoint],
  top: number,
  slopes: ModelPoint[][] = [],
): void {
  const ceiling: ModelPoint[] = [
    [a[0], a[1], top],
    [b[0], a[1], top],
    [b[0], b[1], top],
    [a[0], b[1], top],
  ];
  const line = (from: ModelPoint, to: ModelPoint) => parts.round('chambers', 'mark', 'pipe', from, to, FRAME);
  for (const pts of slopes.length > 0 ? slopes : [ceiling]) {
    for (const [i, point] of pts.entries()) line(point, pts[(i + 1) % pts.length]!);
  }
  for (const [x, y] of ceiling) line([x, y, 0], [x, y, top]);
}
