// What cut materials are filled with: small tiles, repeated over the surface.
import type { FloorHatch } from '../../../core/construction/ground/floorLayers.ts';
import type { ScreenBox } from '../boxes.ts';
import { INK, shortMm } from './paper.ts';

/** A mark of a tile: where it begins, and its path from there. */
type Mark = readonly [x: number, y: number, path: string];

export interface Hatch {
  /** Size of a tile. */
  size: readonly [w: number, h: number];
  /** Degrees, clockwise about the corner of the sheet. */
  turn?: number;
  ground?: string;
  ink?: string;
  lines?: readonly Mark[];
  weight?: number;
  /** Filled marks. */
  dots?: readonly Mark[];
}

const circle = (cx: number, cy: number, r: number): Mark => {
  const arc = `a${r} ${r} 0 1 0`;
  return [cx - r, cy, `${arc} ${2 * r} 0${arc} ${-2 * r} 0`];
};

const HATCHES = {
  'h-concrete': {
    size: [4, 4],
    lines: [[2.6, 2.3, 'l.6 1h-1.2z']],
    weight: 0.12,
    dots: [circle(1, 1, 0.25)],
  },
  'h-rc': { size: [3, 3], turn: 45, lines: [[0, 0, 'v3']], dots: [circle(1.5, 1.5, 0.2)] },
  'h-soil': {
    size: [5, 5],
    turn: 45,
    lines: [
      [0, 0, 'v5'],
      [1.2, 0, 'v5'],
    ],
  },
  'h-xps': { size: [4, 2], lines: [[0, 1.6, 'l1 -1.2 1 1.2 1 -1.2 1 1.2']] },
  'h-gravel': { size: [4, 4], lines: [circle(1, 1.2, 0.6), circle(3, 3, 0.45)], weight: 0.12 },
  'h-sand': { size: [3, 3], dots: [circle(0.8, 0.9, 0.22), circle(2.2, 2.1, 0.18), circle(2.4, 0.5, 0.12)] },
  'h-steel': { size: [1.5, 1.5], turn: 45, lines: [[0, 0, 'v1.5']] },
  'h-panel': { size: [3, 3], turn: -45, ink: '#3884d6', lines: [[0, 0, 'v3']] },
  'h-heat': { size: [6, 3], ground: '#fbe3d6', ink: '#D55E00', dots: [circle(3, 1.5, 0.6)] },
} as const satisfies Record<string, Hatch>;

/** Reinforced concrete, lean concrete, ground, polystyrene and so on. */
export type HatchId = keyof typeof HATCHES;

/** Hatches, and plain colours for layers too thin for one. */
export const HATCH_FILLS: Readonly<Record<FloorHatch, HatchId | `#${string}`>> = {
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

export type Material = HatchId | FloorHatch;

/** Hatch of a material, or of a layer of a floor. */
export function hatchOf(material: Material): Hatch {
  const id = material in HATCH_FILLS ? HATCH_FILLS[material as FloorHatch] : (material as HatchId);
  return id in HATCHES ? HATCHES[id as HatchId] : { size: [1, 1], ground: id };
}

/** The marks of all tiles that touch a box, in the frame of the turned tiles. */
export function hatchPath({ size: [w, h], turn = 0 }: Hatch, marks: readonly Mark[], box: ScreenBox): string {
  const angle = (turn * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const corners = [0, 1, 2, 3].map((i) => {
    const [x, y] = [box.x + (i % 2) * box.w, box.y + (i >> 1) * box.h];
    return { x: x * cos + y * sin, y: y * cos - x * sin };
  });
  const range = (values: readonly number[], tile: number) => {
    const first = Math.floor(Math.min(...values) / tile);
    return Array.from(
      { length: Math.ceil(Math.max(...values) / tile) - first },
      (_, i) => (first + i) * tile,
    );
  };
  const reach = Math.hypot(w, h) / 2;
  const columns = range(
    corners.map(({ x }) => x),
    w,
  );
  const rows = range(
    corners.map(({ y }) => y),
    h,
  );
  let path = '';
  for (const left of columns) {
    for (const top of rows) {
      const [cx, cy] = [left + w / 2, top + h / 2];
      const [x, y] = [cx * cos - cy * sin, cx * sin + cy * cos];
      const touches =
        Math.abs(x - box.x - box.w / 2) < box.w / 2 + reach &&
        Math.abs(y - box.y - box.h / 2) < box.h / 2 + reach;
      if (!touches) continue;
      for (const [dx, dy, mark] of marks) path += `M${shortMm(left + dx)} ${shortMm(top + dy)}${mark}`;
    }
  }
  return path;
}
