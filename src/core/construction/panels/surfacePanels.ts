// The panel of a surface: its last layer.
import { modernByName } from '../../data/insulation.ts';
import type { ChamberInput, SurfaceId } from '../../records.ts';
import { surfaceOf } from '../../room/surfaces.ts';

/** Thickness of a surface's panel, mm: 0 for a wall of an existing building. Of a floor, its insulation. */
export function panelMm(input: ChamberInput, id: SurfaceId): number {
  const surface = surfaceOf(input, id);
  return surface?.noPanels ? 0 : (surface?.layers.at(-1)?.thicknessMm ?? 0);
}

/** What fills the panels of a surface, as specifications name it. */
export function panelFiller(input: ChamberInput, id: SurfaceId): string {
  return fillerOf(surfaceOf(input, id)?.layers.at(-1)?.material ?? '');
}

/** What fills panels of this material; the material itself where no table knows it. */
export function fillerOf(material: string): string {
  return modernByName.get(material)?.filler ?? material;
}
