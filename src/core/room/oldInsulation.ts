// Insulation of old cold stores, which today's market does not sell any more, and what takes its place.
import { insulation } from '../data/tbal/tables.ts';
import { splitLayers } from '../data/wallBases.ts';
import type { ChamberInput, Layer, Surface } from '../records.ts';
import { lambdaOf } from './materials.ts';

const OLD: ReadonlySet<string> = new Set(insulation.map(({ name }) => name));

export function hasOldInsulation({ surfaces }: ChamberInput): boolean {
  return surfaces.some((surface) => oldLayer(surface) !== undefined);
}

/** Changes `input`: old insulation gets a material of today. Thicknesses and the walls of an existing building stay. */
export function renewInsulation({ surfaces }: ChamberInput): void {
  for (const surface of surfaces) {
    const layer = oldLayer(surface);
    if (!layer) continue;
    layer.material = materialFor(surface);
    layer.lambda = lambdaOf(layer.material);
  }
}

/**
 * The layer of old insulation, if there is one. On the wall of an existing building only what was added to it counts.
 */
function oldLayer(surface: Surface): Layer | undefined {
  const { ins } = splitLayers(surface);
  return ins && OLD.has(ins.material) ? ins : undefined;
}

function materialFor({ id, noPanels }: Surface): string {
  if (id === 'floor') return 'XPS (экструдированный пенополистирол)';
  return noPanels ? 'PIR плита' : 'Сэндвич-панель PIR';
}
