import { buildingWallM } from '../../../core/plan/building.ts';
import { AxisRow } from '../AxisRow.tsx';
import { boxBetween, widenedBox } from '../boxes.ts';
import { rectOf, roomBox } from '../units/unitsPlanShapes.ts';
import styles from './EquipmentPlan.module.css';
import { AXIS_RADIUS, type EquipmentDrawing } from './equipmentDrawing.ts';

/** The existing building around the rooms, with its axes. */
export function EquipmentPlanBuilding({ picture, axes }: EquipmentDrawing) {
  const { building, hall, scale, x, y } = picture;
  if (!building || !hall || !axes) return null;
  const { b, ox, oy } = building;
  const wall = buildingWallM(b) * scale;
  const inside = boxBetween({ x: x(ox), y: y(oy) }, { x: x(ox + b.length), y: y(oy + b.width) });
  const shown = widenedBox(roomBox(picture, hall), 1);
  return (
    <>
      <AxisRow
        marks={axes.xs}
        lines="upright"
        bubblesAt={axes.row}
        end={Math.min(y(oy), shown.y + shown.h)}
        radius={AXIS_RADIUS}
      />
      <AxisRow
        marks={axes.ys}
        lines="level"
        bubblesAt={axes.column}
        end={Math.max(x(ox), shown.x)}
        radius={AXIS_RADIUS}
      />
      {/* A picture of its own, which cuts off what is not shown of a large hall. */}
      <svg aria-hidden {...rectOf(shown)} viewBox={`${shown.x} ${shown.y} ${shown.w} ${shown.h}`}>
        <rect
          className={styles.building}
          strokeWidth={Math.max(1.5, wall)}
          {...rectOf(widenedBox(inside, wall / 2))}
        />
      </svg>
    </>
  );
}
