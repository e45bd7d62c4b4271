import { memo } from 'react';
import { buildingColumns, buildingWallM } from '../../core/plan/building.ts';
import { boxAround } from '../kit/labels.ts';
import styles from './UnitsPlan.module.css';
import {
  axisMarks,
  BUBBLE_RADIUS,
  type PlacedBuilding,
  type PlanPicture,
  type SymbolSizes,
} from './unitsPlanPicture.ts';
import { rectOf } from './unitsPlanShapes.ts';

export interface UnitsPlanBuildingProps {
  building: PlacedBuilding;
  picture: PlanPicture;
  sizes: SymbolSizes;
}

/** The existing building around the rooms: its walls, its free columns and its axes. */
export const UnitsPlanBuilding = memo(({ building, picture, sizes }: UnitsPlanBuildingProps) => {
  const { b, ox, oy } = building;
  const { x, y, scale } = picture;
  const { xs, row, ys, column } = axisMarks(building, picture, sizes);
  const side = Math.max(3, (b.columnMm / 1000) * scale);
  return (
    <g data-layer="building" className={styles.drawn}>
      {xs.map(({ label, place }) => (
        <line key={label} className={styles.axis} x1={place} y1={row} x2={place} y2={y(oy)} />
      ))}
      {ys.map(({ label, place }) => (
        <line key={label} className={styles.axis} x1={x(ox)} y1={place} x2={column} y2={place} />
      ))}
      <rect
        className={styles.outline}
        x={x(ox)}
        y={y(oy + b.width)}
        width={b.length * scale}
        height={b.width * scale}
        strokeWidth={Math.min(Math.max(1.5, buildingWallM(b) * scale), 3)}
      />
      {buildingColumns(b).map((at) => (
        <rect
          key={`${at.x} ${at.y}`}
          className={styles.column}
          {...rectOf(boxAround(x(ox + at.x), y(oy + at.y), side, side))}
        />
      ))}
      {xs.map(({ label, place, bare }) => !bare && <Bubble key={label} x={place} y={row} label={label} />)}
      {ys.map(({ label, place, bare }) => !bare && <Bubble key={label} x={column} y={place} label={label} />)}
    </g>
  );
});

function Bubble({ x, y, label }: { x: number; y: number; label: string }) {
  return (
    <g data-keep-size>
      <circle className={styles.bubble} cx={x} cy={y} r={BUBBLE_RADIUS} />
      <text className={styles.bubbleText} x={x} y={y} textAnchor="middle">
        {label}
      </text>
    </g>
  );
}
