// What is drawn on the plan of units and had better not be written over.
import type { WarehousePlan } from '../../../core/placement/units.ts';
import { doorPoint } from '../../../core/placement/wallRuns.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import type { LayerId } from '../../../core/project/workspace.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { doorsOf } from '../../../core/room/doorTypes.ts';
import { boxAround, boxBetween, type ScreenBox, widenedBox } from '../boxes.ts';
import { type SymbolSizes, type UnitsPlanPicture, unitSpots } from './unitsPlanPicture.ts';
import {
  COOLER_NAME,
  coolerBlock,
  doorBlock,
  readableNames,
  throwLines,
  unitBox,
} from './unitsPlanShapes.ts';

/** The plan of units as it is shown. */
export interface DrawnPlan {
  chambers: readonly WorkingChamber[];
  plan: WarehousePlan;
  /**
   * When this matches no plan, no cooler counts as being in hand, and neither door names nor air
   * arrows join the obstacles.
   */
  activeId: string | undefined;
  picture: UnitsPlanPicture;
  /**
   * Lengths in units of the picture. Margins and text sizes below are given in screen pixels and
   * become units by `px`: a margin of 3 at `px` 2 is 6 units.
   */
  sizes: SymbolSizes;
  /** The layers that are not shown. */
  hidden: readonly string[];
}

/**
 * A hidden layer gives an empty list, so callers can map over the result without asking again, and
 * nothing invisible keeps its place occupied.
 */
export function ifShown<T>({ hidden }: DrawnPlan, layer: LayerId, things: readonly T[]): readonly T[] {
  return hidden.includes(layer) ? [] : things;
}

/** The coolers of the active room, which can be dragged, and their names. */
export function coolersInHand(drawn: DrawnPlan): ScreenBox[] {
  const { plan, activeId, picture, sizes } = drawn;
  const active = plan.plans.find(({ chamberId }) => chamberId === activeId);
  const blocks = ifShown(drawn, 'coolers', active?.coolers ?? []).map((cooler) =>
    coolerBlock(picture, sizes, cooler),
  );
  // `labels` and `shown` keep the order of `blocks`, since the filter below looks up by index
  // whether a name is shown. Where two names collide, the earlier one stays.
  const labels = blocks.map(({ label }) => label);
  const { width, height } = COOLER_NAME;
  const shown = readableNames(labels, sizes.px);
  return [
    ...blocks.map(({ box }) => box),
    ...labels
      .filter((_, i) => shown[i])
      .map(({ x, y }) => boxAround(x, y, width * sizes.px, height * sizes.px)),
  ];
}

/** Doors, equipment and pipes, with some room around them. */
export function drawnThings(drawn: DrawnPlan): ScreenBox[] {
  const { chambers, activeId, picture, sizes } = drawn;
  const { places, plans } = drawn.plan;
  const { px } = sizes;
  const toPicture = ({ x, y }: PlanPoint) => ({ x: picture.x(x), y: picture.y(y) });
  const around = (box: ScreenBox, margin: number) => widenedBox(box, margin * px);
  const between = (p: PlanPoint, q: PlanPoint, margin: number) => boxBetween(p, q, margin * px);
  const text = ({ x, y }: PlanPoint, w: number, h: number) => boxAround(x, y, w * px, h * px);

  const rects = new Map<string, ChamberRect>(places.map((rect) => [rect.id, rect]));
  const doors = ifShown(drawn, 'doors', chambers).flatMap(({ id, input }) => {
    // A chamber without a rectangle among the places has no walls to put doors on and is skipped.
    const rect = rects.get(id);
    if (!rect) return [];
    return doorsOf(input).flatMap((door) => {
      const at = doorPoint(rect, door);
      // A door 1 m wide at 35 units a metre takes a square of 35 by 35 before the margin, as deep
      // as the door is wide.
      const width = door.width * picture.scale;
      const { x, y } = toPicture(at);
      // `doorBlock` converts to the picture itself, so it takes the point in metres and not the
      // converted `x` and `y`.
      const { label } = doorBlock(picture, sizes, at, door.wall ?? 'wallA', door.width);
      return [around(boxAround(x, y, width, width), 3), ...(id === activeId ? [text(label, 20, 14)] : [])];
    });
  });
  const equipment = plans.flatMap((plan) => [
    ...plan.coolers.flatMap((cooler) => {
      // Only coolers of the active room get a rectangle, and without one they add no arrows.
      const rect = plan.chamberId === activeId ? rects.get(plan.chamberId) : undefined;
      const { box, label } = coolerBlock(picture, sizes, cooler);
      const throws = rect ? throwLines(picture, cooler, plan.throwM, rect) : [];
      // Coolers and jets are separate layers: with the coolers hidden, arrows that are still shown
      // go on taking up space.
      return [
        ...ifShown(drawn, 'coolers', [around(box, 2), text(label, COOLER_NAME.width, COOLER_NAME.height)]),
        ...ifShown(drawn, 'jets', throws).map(([p, q]) => between(p, q, 3)),
      ];
    }),
    ...ifShown(drawn, 'units', unitSpots(plan)).map((at) => around(unitBox(picture, sizes, at), 2)),
    ...ifShown(drawn, 'routes', plan.route).flatMap((path) =>
      path.slice(1).map((point, i) => between(toPicture(path[i]!), toPicture(point), 1)),
    ),
  ]);
  return [...doors, ...equipment];
}
