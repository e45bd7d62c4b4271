import { buildingColumns, buildingWallM } from '../../../core/plan/building.ts';
import { AxisRow } from '../AxisRow.tsx';
import { boxAround, widenedBox } from '../labels/labels.ts';
import { rectOf } from '../units/unitsPlanShapes.ts';
import styles from './EquipmentPlan.module.css';
import { AXIS_RADIUS, buildingBox, type EquipmentDrawing } from './equipmentDrawing.ts';

/** The existing building around the rooms, with its axes. */
export function EquipmentPlanBuilding({ picture, axes }: EquipmentDrawing) {
  const { building, scale, x, y } = picture;
  if (!building || !axes) return null;
  const { b, ox, oy } = building;
  const wall = buildingWallM(b) * scale;
  const side = Math.max(3, (b.columnMm / 1000) * scale);
  return (
    <>
      <AxisRow marks={axes.xs} lines="upright" bubblesAt={axes.row} end={y(oy)} radius={AXIS_RADIUS} />
      <AxisRow marks={axes.ys} lines="level" bubblesAt={axes.column} end={x(ox)} radius={AXIS_RADIUS} />
      <rect
        className={styles.building}
        strokeWidth={Math.max(1.5, wall)}
        {...rectOf(widenedBox(buildingBox(picture, building), -wall / 2))}
      />
      {buildingColumns(b).map((at) => (
        <rect
          key={`${at.x} ${at.y}`}
          className={styles.column}
          {...rectOf(boxAround(x(ox + at.x), y(oy + at.y), side, side))}
        />
      ))}
    </>
  );
}
