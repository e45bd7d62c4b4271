import { LevelMark } from './LevelMark.tsx';
import { type Level, type LevelSide, levelBox, placeLevels } from './levels.ts';
import { INK, LINE_WEIGHTS } from './paper.ts';

export interface LevelColumnProps {
  levels: readonly Level[];
  /** Where the tips of the marks stand. */
  x: number;
  side?: LevelSide;
  toSheet: (z: number) => number;
}

/** The levels beside a section, each with a short line towards what lies at it. */
export function LevelColumn({ levels, x, side = 'right', toSheet }: LevelColumnProps) {
  const out = side === 'right' ? 1 : -1;
  return placeLevels(levels, toSheet).map(({ aside, y, ...level }) => (
    <g key={`${level.z} ${level.note}`}>
      <path
        d={`M${x - 4 * out} ${y}H${x + out * (aside + 2)}`}
        stroke={INK}
        strokeWidth={LINE_WEIGHTS.thin}
      />
      <LevelMark {...level} x={x + out * aside} y={y} side={side} />
    </g>
  ));
}

/** What the column takes of the sheet. */
export function levelBoxes({ levels, x, side = 'right', toSheet }: LevelColumnProps) {
  const out = side === 'right' ? 1 : -1;
  return placeLevels(levels, toSheet).map((level) => levelBox(level, x + out * level.aside, level.y, side));
}
