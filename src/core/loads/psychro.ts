// Moist air at sea-level pressure, and the heat that a person gives off in it.
import { interp } from '../data/interp.ts';
import { AIR_RH, airTable } from '../data/tbal/tables.ts';
import type { Psychrometrics } from '../records.ts';

/** Standard atmosphere, Pa. */
const P_ATM = 101_325;

/** Gas constant of dry air, J/(kg·K). */
const R_DA = 287.055;

/** Pa, over ice below 0 °C and over water from there on. Hyland and Wexler (1983). */
export function saturationPressure(t: number): number {
  const k = t + 273.15;
  if (t < 0) {
    const powers =
      6.3925247 + k * (-9.677843e-3 + k * (6.2215701e-7 + k * (2.0747825e-9 - k * 9.484024e-13)));
    return Math.exp(-5.6745359e3 / k + powers + 4.1635019 * Math.log(k));
  }
  const powers = 1.3914993 + k * (-4.8640239e-2 + k * (4.1764768e-5 - k * 1.4452093e-8));
  return Math.exp(-5.8002206e3 / k + powers + 6.5459673 * Math.log(k));
}

/** kg of water per kg of dry air. */
export function humidityRatio(t: number, rh: number, pressure = P_ATM): number {
  const vapour = vapourPressure(t, rh);
  return (0.621945 * vapour) / (pressure - vapour);
}

/** kJ per kg of dry air. */
export function enthalpy(t: number, rh: number, source: Psychrometrics = 'tbalTable'): number {
  if (source === 'ashrae') return 1.006 * t + humidityRatio(t, rh) * (2501 + 1.86 * t);
  // The table method takes the nearest column, halves upwards, and works out the temperature only.
  const column = Math.round((Math.min(100, Math.max(50, rh)) - AIR_RH[0]!) / 5);
  return interp(TABLE_T, TABLE_H[column]!, t);
}

/** Density of dry air, kg/m³: the humidity is left out. */
export function airDensity(t: number, pressure = P_ATM): number {
  return pressure / (R_DA * (t + 273.15));
}

/** Heat of one person by the table method, W. */
export function peopleHeatW(t: number): number {
  return interp(TABLE_T, TABLE_PEOPLE, t);
}

/** °C, not below −60. Takes sixty halvings: to compare, ask `isBelowDewPoint`. */
export function dewPoint(t: number, rh: number): number {
  const vapour = vapourPressure(t, rh);
  let low = -60;
  let high = t;
  for (let i = 0; i < 60; i++) {
    const middle = (low + high) / 2;
    if (saturationPressure(middle) > vapour) high = middle;
    else low = middle;
  }
  return (low + high) / 2;
}

/** Whether air of `t` and `rh` leaves water on a surface of `tSurface`. */
export function isBelowDewPoint(tSurface: number, t: number, rh: number): boolean {
  return saturationPressure(tSurface) < vapourPressure(t, rh);
}

function vapourPressure(t: number, rh: number): number {
  return (rh / 100) * saturationPressure(t);
}

// The table by columns, taken apart once.
const TABLE_T = airTable.map((row) => row.t);
const TABLE_H = AIR_RH.map((_, column) => airTable.map((row) => row.h[column]!));
const TABLE_PEOPLE = airTable.map((row) => row.peopleW);
