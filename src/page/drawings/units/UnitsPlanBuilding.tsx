import { memo } from 'react';
import { buildingColumns, buildingWallM } from '../../../core/plan/building.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { AxisRow } from '../AxisRow.tsx';
import { boxAround } from '../boxes.ts';
import styles from './UnitsPlan.module.css';
import {
  axesOf,
  BUBBLE_RADIUS,
  type PlacedBuilding,
  type SymbolSizes,
  type UnitsPlanPicture,
} from './unitsPlanPicture.ts';
import { rectOf } from './unitsPlanShapes.ts';

export interface UnitsPlanBuildingProps {
  building: PlacedBuilding;
  picture: UnitsPlanPicture;
  sizes: SymbolSizes;
}

/** The existing building around the rooms: its walls, its free columns and its axes. */
export const UnitsPlanBuilding = memo(({ building, picture, sizes }: UnitsPlanBuildingProps) => {
  const { b, ox, oy } = building;
  const { x, y, scale } = picture;
  const { xs, row, ys, column } = axesOf(building, picture, sizes);
  const side = Math.max(3, (b.columnMm / 1000) * scale);
  return (
    <g data-layer="building" className={styles.drawn}>
      <AxisRow marks={xs} lines="upright" bubblesAt={row} end={y(oy)} radius={BUBBLE_RADIUS} />
      <AxisRow marks={ys} lines="level" bubblesAt={column} end={x(ox)} radius={BUBBLE_RADIUS} />
      <rect
        className={styles.outline}
        x={x(ox)}
        y={y(oy + b.width)}
        width={b.length * scale}
        height={b.width * scale}
        strokeWidth={clamp(buildingWallM(b) * scale, 1.5, 3)}
      />
      {buildingColumns(b).map((at) => (
        <rect
          key={`${at.x} ${at.y}`}
          className={styles.column}
          {...rectOf(boxAround(x(ox + at.x), y(oy + at.y), side, side))}
        />
      ))}
    </g>
  );
});
