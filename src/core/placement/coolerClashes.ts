// What coolers are in the way of, as the engineer reads it: each other, doors, and rooms inside the room.
import { findModel } from '../coolers/coolerCatalog.ts';
import { coolerDimensions } from '../coolers/dimensions.ts';
import { overlaps, type PlanRect, rectInside, TINY, widened } from '../plan/rects.ts';
import type { Equipment } from '../refrigeration/equipment.ts';
import { type Remark, type RemarkCode, remark } from '../remark.ts';
import { isAlongX } from '../room/surfaces.ts';
import { num } from '../text/numbers.ts';
import {
  blowsAtRoom,
  type CoolerSpot,
  type CoolerSurroundings,
  coolerLengthM,
  doorsUnder,
  isOverRoom,
} from './coolerSpots.ts';
import { wallSeg } from './wallRuns.ts';

/** A cooler this far below the ceiling hardly takes the warm air of a door under it, m. */
const OVER_DOOR_M = 1.7;

/** Coolers are drawn a little shorter than the place that is kept for them, m. */
const IN_WALL_M = 0.1;

export function coolerClashes(
  coolers: readonly CoolerSpot[],
  equipment: Equipment,
  around: CoolerSurroundings,
): Remark[] {
  const remarksOn = (
    code: RemarkCode,
    isFaulty: (spot: CoolerSpot) => boolean,
    textOf: (which: string) => string,
  ): Remark[] => {
    const which = coolers.flatMap((spot, i) => (isFaulty(spot) ? [`ВО${i + 1}`] : [])).join(', ');
    return which ? [remark(code, textOf(which))] : [];
  };
  const crowded = crowdedText(coolers, around.rect, equipment);
  const lengthM = lengthOf(coolers, equipment);
  const room = widened(around.rect, IN_WALL_M);
  return [
    ...(crowded
      ? [remark('coolersMeet', crowded)]
      : remarksOn(
          'coolerInWall',
          (spot) => !rectInside(bodyOf(spot, lengthM), room),
          (which) => `В стену заходит ${which}: передвиньте к середине стены или возьмите модель короче.`,
        )),
    ...remarksOn(
      'coolerOverDoor',
      (spot) => doorsUnder(spot, around).some(({ height }) => height > around.hangingAt(spot) - OVER_DOOR_M),
      (which) => `Над дверью висит ${which}: передвиньте воздухоохладитель или дверь.`,
    ),
    ...remarksOn(
      'coolerOverRoom',
      (spot) => isOverRoom(spot, around) || blowsAtRoom(spot, around),
      (which) => `Над помещением внутри камеры или вплотную к нему дует ${which}: передвиньте.`,
    ),
  ];
}

function lengthOf(coolers: readonly CoolerSpot[], { cooler }: Equipment): number {
  const model = findModel(cooler?.catalogModel);
  return model ? coolerDimensions(model).d.L / 1000 : coolerLengthM(coolers[0]?.across);
}

/** Coolers that reach into each other on their wall or in their row. */
function crowdedText(
  coolers: readonly CoolerSpot[],
  rect: CoolerSurroundings['rect'],
  equipment: Equipment,
): string | undefined {
  const model = findModel(equipment.cooler?.catalogModel);
  const lengthM = lengthOf(coolers, equipment);
  const rows = Map.groupBy(coolers, ({ wall, across }) => `${wall} ${across}`);
  const gaps = [...rows.values()].flatMap((row) => {
    const { len } = wallSeg(rect, row[0]!.wall);
    const along = row.map(({ pos }) => pos * len).sort((a, b) => a - b);
    return along.slice(1).map((at, i) => at - along[i]!);
  });
  const least = Math.min(...gaps);
  if (least < lengthM - TINY) {
    return `Воздухоохладители накладываются друг на друга: ${model ? `${model.model} длиной` : 'каждый длиной около'} ${num(lengthM, 2)} м, а между их серединами ${num(least, 2)} м. Возьмите меньше ВО или модель короче либо раздвиньте их на плане.`;
  }
  const bodies = [...rows.values()].map((row) => row.map((spot) => bodyOf(spot, lengthM)));
  const meet = bodies.some((row, i) =>
    bodies.slice(i + 1).some((other) => row.some((a) => other.some((b) => overlaps(a, b)))),
  );
  return meet ? 'Воздухоохладители накладываются друг на друга: раздвиньте их на плане.' : undefined;
}

/** The place of a cooler on the plan. */
export function bodyOf({ x, y, wall, mount, across }: CoolerSpot, lengthM = coolerLengthM(across)): PlanRect {
  const depth = DEPTH_M[mount ?? 'wall'];
  const [length, width] = isAlongX(wall) ? [lengthM, depth] : [depth, lengthM];
  return { x: x - length / 2, y: y - width / 2, length, width };
}

/** Size of a cooler across its wall or row, m. */
const DEPTH_M = { wall: 0.6, ceiling: 0.9 };
/** How far a cooler reaches down from what it hangs from, m. */
export const COOLER_TAKES_M = { wall: 0.65, ceiling: 0.45 };
