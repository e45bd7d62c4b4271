// What cut materials are filled with.
import { createContext, type ReactNode, useContext } from 'react';
import type { FloorHatch } from '../../../core/construction/floorLayers.ts';
import { INK } from './paper.ts';

interface Hatch {
  /** Of the tile that fills the surface. */
  size: readonly [w: number, h: number];
  turn?: number;
  tile: ReactNode;
}

const line = (path: string, width = 0.15, ink = INK) => (
  <path d={path} fill="none" stroke={ink} strokeWidth={width} />
);
const dot = (cx: number, cy: number, r: number, ink = INK) => <circle cx={cx} cy={cy} r={r} fill={ink} />;
const ring = (cx: number, cy: number, r: number) => (
  <circle cx={cx} cy={cy} r={r} fill="none" stroke={INK} strokeWidth={0.12} />
);

const HATCHES = {
  'h-concrete': {
    size: [4, 4],
    tile: (
      <>
        {dot(1, 1, 0.25)}
        {line('M2.6 2.3l.6 1h-1.2z', 0.12)}
      </>
    ),
  },
  'h-rc': {
    size: [3, 3],
    turn: 45,
    tile: (
      <>
        {line('M0 0V3')}
        {dot(1.5, 1.5, 0.2)}
      </>
    ),
  },
  'h-soil': { size: [5, 5], turn: 45, tile: line('M0 0V5M1.2 0V5') },
  'h-xps': { size: [4, 2], tile: line('M0 1.6L1 .4 2 1.6 3 .4 4 1.6') },
  'h-gravel': {
    size: [4, 4],
    tile: (
      <>
        {ring(1, 1.2, 0.6)}
        {ring(3, 3, 0.45)}
      </>
    ),
  },
  'h-sand': {
    size: [3, 3],
    tile: (
      <>
        {dot(0.8, 0.9, 0.22)}
        {dot(2.2, 2.1, 0.18)}
        {dot(2.4, 0.5, 0.12)}
      </>
    ),
  },
  'h-steel': { size: [1.5, 1.5], turn: 45, tile: line('M0 0V1.5') },
  'h-panel': { size: [3, 3], turn: -45, tile: line('M0 0V3', 0.15, '#3884d6') },
  'h-heat': {
    size: [6, 3],
    tile: (
      <>
        <rect width={6} height={3} fill="#fbe3d6" />
        {dot(3, 1.5, 0.6, '#D55E00')}
      </>
    ),
  },
} as const satisfies Record<string, Hatch>;

/** Reinforced concrete, lean concrete, ground, polystyrene and so on. */
export type HatchId = keyof typeof HATCHES;

/** Patterns, and plain colours for layers too thin for one. */
const HATCH_FILLS: Readonly<Record<FloorHatch, HatchId | `#${string}`>> = {
  topping: '#d8d4cc',
  concrete: 'h-rc',
  film: INK,
  xps: 'h-xps',
  prep: 'h-concrete',
  gravel: 'h-gravel',
  sand: 'h-sand',
  heat: 'h-heat',
  soil: 'h-soil',
};

/**
 * Tells the patterns of one sheet from those of every other sheet and copy on the page: of equal ids a browser takes
 * the first, and draws nothing when that one is hidden.
 */
export const SheetCopy = createContext('');

/** All patterns, for everything drawn in the same copy of a sheet. */
export function HatchDefs() {
  const copy = useContext(SheetCopy);
  return (
    <defs>
      {(Object.entries(HATCHES) as [HatchId, Hatch][]).map(
        ([
          id,
          {
            size: [width, height],
            turn,
            tile,
          },
        ]) => (
          <pattern
            key={id}
            id={copy + id}
            width={width}
            height={height}
            patternUnits="userSpaceOnUse"
            {...(turn !== undefined && { patternTransform: `rotate(${turn})` })}
          >
            {tile}
          </pattern>
        ),
      )}
    </defs>
  );
}

/** The value of `fill` for a hatch, or for a layer of a floor, on the sheet around the caller. */
export function useHatch(): (material: HatchId | FloorHatch) => string {
  const copy = useContext(SheetCopy);
  return (material) => {
    const known = material in HATCHES ? material : HATCH_FILLS[material as FloorHatch];
    return known.startsWith('#') ? known : `url(#${copy}${known})`;
  };
}
