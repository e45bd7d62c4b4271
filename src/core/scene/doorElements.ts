import { planWarehouse } from '../placement/units.ts';
import { pointBeside, wallSeg } from '../placement/wallRuns.ts';
import type { ModelBox } from '../plan/modelElement.ts';
import { pointInRooms } from '../plan/rects.ts';
import { doorsInWalls } from '../plan/wallOwnership.ts';
import type { AnyChamber } from '../records.ts';
import { isOpening } from '../room/doorTypes.ts';
import { isAlongX } from '../room/surfaces.ts';

/** How far a door reaches from the line of its wall, m: through the panels of a neighbour, too. */
const REACH = { inside: 0.15, outside: 0.06 };
/** Distance of a point outside the wall that shows whose room lies there, m. */
const BEYOND = 0.3;
const UNDER_CEILING = 0.2;

/** The doors and openings of the rooms to be built, as boxes in their walls. */
export function doorElements(chambers: readonly AnyChamber[]): ModelBox[] {
  const { places } = planWarehouse(chambers);
  return places.flatMap((rect) => {
    const room = chambers.find((chamber) => chamber.id === rect.id)!;
    const { id, input } = room;
    if (input.existingRoom) return [];
    return doorsInWalls(chambers, room).map((door): ModelBox => {
      const { wall = 'wallA', position = 0.5, width, height } = door;
      const run = wallSeg(rect, wall);
      const others = places.filter((other) => other !== rect);
      const probe = pointBeside(run, position * run.len, BEYOND);
      const isInside = pointInRooms(probe, others, 0);
      const inner = pointBeside(run, position * run.len, -REACH.inside);
      const outer = pointBeside(run, position * run.len, isInside ? REACH.inside : REACH.outside);
      const [dx, dy] = isAlongX(wall) ? [width / 2, 0] : [0, width / 2];
      return {
        kind: 'box',
        layer: 'chambers',
        min: [Math.min(inner.x, outer.x) - dx, Math.min(inner.y, outer.y) - dy, 0],
        max: [
          Math.max(inner.x, outer.x) + dx,
          Math.max(inner.y, outer.y) + dy,
          Math.min(height, rect.height - UNDER_CEILING),
        ],
        title: isOpening(door) ? 'Проём' : 'Дверь',
        info: '',
        tone: isOpening(door) ? 'opening' : 'door',
        group: `d-${id}`,
      };
    });
  });
}
