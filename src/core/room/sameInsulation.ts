// One insulation thickness for all panel surfaces of a room: that of the first of them.
import type { ChamberInput, Surface } from '../records.ts';

/**
 * Whether one thickness can hold for the surface: for walls and ceiling of panels, not for the floor or the walls of an
 * existing building.
 */
function eligible(surface: Surface): boolean {
  return surface.id !== 'floor' && !surface.noPanels && surface.layers.length > 0;
}

/** The surface whose insulation the others take. */
export function sameInsulationSource(input: ChamberInput): Surface | undefined {
  return input.surfaces.find(eligible);
}

/** Whether another surface decides how thick this one's insulation is. */
export function followsSameInsulation(input: ChamberInput, surface: Surface): boolean {
  return input.sameInsulation === true && eligible(surface) && surface !== sameInsulationSource(input);
}

/** Changes `input`: the thickness goes over, the material of each surface stays. */
export function applySameInsulation(input: ChamberInput): void {
  const thicknessMm = sameInsulationSource(input)?.layers.at(-1)?.thicknessMm;
  if (!input.sameInsulation || thicknessMm === undefined) return;
  for (const surface of input.surfaces.filter(eligible)) {
    const insulation = surface.layers.at(-1)!;
    if (insulation.thicknessMm === thicknessMm) continue;
    surface.layers = [...surface.layers.slice(0, -1), { ...insulation, thicknessMm }];
  }
}
