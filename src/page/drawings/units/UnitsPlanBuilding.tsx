/*
 * Draws the outline of the existing building and its two rows of axes behind the rooms. `axesOf`
 * supplies the marks and where their bubbles stand, and the axes run to the building's edges at
 * `ox` and `oy`.
 */
import { memo } from 'react';
import { buildingWallM } from '../../../core/plan/building.ts';
import { clamp } from '../../../core/text/numbers.ts';
import { AxisRow } from '../AxisRow.tsx';
import styles from './UnitsPlan.module.css';
import {
  axesOf,
  BUBBLE_RADIUS,
  type PlacedBuilding,
  type SymbolSizes,
  type UnitsPlanPicture,
} from './unitsPlanPicture.ts';

export interface UnitsPlanBuildingProps {
  building: PlacedBuilding;
  picture: UnitsPlanPicture;
  sizes: SymbolSizes;
}

/** The existing building around the rooms: its walls and its axes. */
export const UnitsPlanBuilding = memo(({ building, picture, sizes }: UnitsPlanBuildingProps) => {
  const { b, ox, oy } = building;
  const { x, y, scale } = picture;
  const { xs, row, ys, column } = axesOf(building, picture, sizes);
  // An SVG rectangle starts at its upper edge, which on the plan is the largest y, `oy + b.width`.
  // The wall is drawn to scale within limits: 0.4 m at 5 units per metre gives 2, at 20 it would
  // give 8 and is held at 3.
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
    </g>
  );
});
