import { INK, LINE_WEIGHTS } from '../sheet/paper.ts';

export interface ColumnOnPlanProps {
  /** Middle of the column. */
  x: number;
  y: number;
  /** Sides of the column and of its footing on the sheet. */
  column: number;
  footing: number;
}

/** A column on its footing, seen from above. */
export function ColumnOnPlan({ x, y, column, footing }: ColumnOnPlanProps) {
  return (
    <>
      <rect
        x={x - footing / 2}
        y={y - footing / 2}
        width={footing}
        height={footing}
        fill="none"
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
        strokeDasharray="1.5 0.8"
      />
      <rect x={x - column / 2} y={y - column / 2} width={column} height={column} fill={INK} />
    </>
  );
}
