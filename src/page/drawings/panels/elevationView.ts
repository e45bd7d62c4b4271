import type { ElevationPoint } from '../../../core/construction/panels/panelElevation.ts';

/** Puts an elevation into a picture: millimetres from its lower left corner become units, y downwards. */
export interface ElevationView {
  /** Units per millimetre. */
  scale: number;
  x: (mm: number) => number;
  y: (mm: number) => number;
  /** A closed contour as a path. */
  outline: (points: readonly ElevationPoint[]) => string;
}

export function elevationView(scale: number, left: number, bottom: number): ElevationView {
  const x = (mm: number) => toTenth(left + mm * scale);
  const y = (mm: number) => toTenth(bottom - mm * scale);
  return {
    scale,
    x,
    y,
    outline: (points) => `M${points.map(([across, up]) => `${x(across)} ${y(up)}`).join('L')}Z`,
  };
}

/** A number to the tenth: finer than anyone sees, and short. */
export function toTenth(units: number): number {
  return Math.round(units * 10) / 10;
}
