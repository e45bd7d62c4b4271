// The panels that a room puts on its surfaces, and where an existing building's wall took their place.
import { isWallBase } from '../data/wallBases.ts';
import type { ChamberInput, Layer, Surface } from '../records.ts';
import { layerOf } from './materials.ts';
import { isWall } from './surfaces.ts';

const USUAL_PANEL = 'Сэндвич-панель PIR';
const USUAL_MM = 100;

/** The panel that the room's other walls have, for a surface that has none. */
export function chamberPanelLayer({ surfaces }: ChamberInput, surface: Surface): Layer {
  const panelWall = surfaces.find((other) => other !== surface && isWall(other.id) && !other.noPanels);
  const like = panelWall ?? surfaces.find(({ id }) => id === 'ceiling');
  return { ...(like?.layers.at(-1) ?? layerOf(USUAL_PANEL, USUAL_MM)) };
}

/** Changes `surface`: the room builds this wall itself again. */
export function givePanelsBack(input: ChamberInput, surface: Surface): void {
  if (!surface.noPanels) return;
  delete surface.noPanels;
  delete surface.bearing;
  if (isWallBase(surface.layers[0]?.material)) surface.layers = [chamberPanelLayer(input, surface)];
}
