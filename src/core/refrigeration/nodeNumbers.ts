/**
 * The parts of a refrigeration system by their numbers in its specification. The numbers are fixed: schemes and
 * proposals show them, and project files keep the prices of the estimate under them.
 */
export const NODE = {
  unit: 1,
  oilSeparator: 2,
  highPressureSwitch: 3,
  condenser: 4,
  receiver: 5,
  shutOffValve: 6,
  filterDrier: 7,
  sightGlass: 8,
  solenoidValve: 9,
  expansionValve: 10,
  cooler: 11,
  accumulator: 12,
  lowPressureSwitch: 13,
  gauges: 14,
  crankcaseHeater: 15,
  controller: 16,
  vibrationDampers: 17,
  pipes: 18,
  condensingPressureRegulator: 19,
  frequencyConverter: 20,
  hotGasDefrost: 21,
  leakDetector: 22,
  remoteMonitoring: 23,
  heatRecovery: 24,
  // What only the estimate counts.
  condenserLine: 25,
  leakAlarm: 26,
  refrigerant: 27,
  panelCables: 28,
  lighting: 29,
  acousticHood: 30,
} as const;
