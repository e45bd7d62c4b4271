// What was put in for one room, as the assistant reads it. People, light and air stand in the steps of its loads.
import { ADJ } from '../project/edits/fieldTable.ts';
import type { CalcMethod, ChamberInput, Door, ProductLoad, Surface } from '../records.ts';
import { doorsOf } from '../room/doorTypes.ts';

const METHOD: Readonly<Record<CalcMethod, string>> = {
  modern: 'современная (ASHRAE 2022, СП 50/109)',
  tbal: 'как TBAL 2.05',
};

const BEYOND = { ...ADJ, adjacentRoom: 'соседнее помещение' };

export function inputsOf(input: ChamberInput) {
  const { climate, method = 'modern', overrides = {} } = input;
  return {
    method: METHOD[method],
    climate: { region: climate.region, t_out_c: climate.tOutside, rh_out_pct: climate.rhOutside },
    surfaces: input.surfaces.map(surfaceDigest),
    doors: doorsOf(input).map(doorDigest),
    products: input.products.map(productDigest),
    run_hours: input.runHours,
    safety_factor: input.safetyFactor,
    disabled_loads: input.disabled,
    manual_loads_kw: overrides,
  };
}

function surfaceDigest({ id, adjacentName, adjacency, tOutside, layers, noPanels, bearing }: Surface) {
  return {
    id,
    behind: adjacentName ?? (adjacency ? BEYOND[adjacency] : null),
    t_behind_c: tOutside,
    layers: layers.map(({ material, thicknessMm }) => `${material} ${thicknessMm} мм`),
    ...(noPanels && { existing_building_wall: true, frame_bears_on_it: bearing !== false }),
  };
}

function doorDigest({ width, height, protection, passesPerDay, openMinutesPerDay }: Door) {
  return {
    size_m: `${width}×${height}`,
    protection,
    passes_per_day: passesPerDay,
    open_min_per_day: openMinutesPerDay,
  };
}

/** The masses are in kg, whatever their names say: the guide of the assistant explains them. */
function productDigest({ name, storedMass, mass, tIn, tOut }: ProductLoad) {
  return { name, stored_t: storedMass, inflow_t_per_day: mass, t_in_c: tIn, t_out_c: tOut };
}
