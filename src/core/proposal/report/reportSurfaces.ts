// The surfaces of a room with what they are made of and what lies behind them.
import { surfaceArea, uValue } from '../../loads/envelope.ts';
import type { CalcMethod, ChamberInput, Layer, Surface } from '../../records.ts';
import { ADJACENCY_TITLES } from '../../room/adjacency.ts';
import { isUnderHotRoof, ROOF_EXTRA_K } from '../../room/outdoorAir.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { SURFACE_TITLES } from '../../room/surfaces.ts';
import { decimalText, numDisplay, numFixed } from '../../text/numbers.ts';

export interface ReportSurface {
  title: string;
  beyond: string;
  layers: string;
  /** W/(m²·K), m² and °C. */
  k: string;
  area: string;
  t: string;
}

export function reportSurfaces(input: ChamberInput, method: CalcMethod): ReportSurface[] {
  const { surfaces, room, roof, climate } = input;
  return surfaces.map((surface) => {
    const layers = layersOf(surface);
    return {
      title: titleOf(surface, hasPanelRoof(input)),
      beyond: `${beyondText(surface)}${isUnderHotRoof(surface, climate) ? `, над кровлей +${ROOF_EXTRA_K} К` : ''}`,
      layers: layersText(layers),
      k: numFixed(uValue({ ...surface, layers }, method), 3),
      area: numFixed(surfaceArea(surface.id, room, roof), 1),
      t: numDisplay(surface.tOutside, 1),
    };
  });
}

/** The layers that the loads count with: a wall may have been there before the room. */
function layersOf({ layers, parts, existingLayers }: Surface): Layer[] {
  const [part] = parts ?? [];
  if (!part) return existingLayers ?? layers;
  return part.share > 0.999 ? (part.layers ?? layers) : layers;
}

function titleOf({ id, noPanels }: Surface, isPitched: boolean): string {
  const title = id === 'ceiling' && isPitched ? 'Кровля (по скату)' : SURFACE_TITLES[id];
  return noPanels ? `${title} — стена существующего здания` : title;
}

function beyondText({ adjacency, adjacentName }: Surface): string {
  const title = adjacency ? ADJACENCY_TITLES[adjacency] : '—';
  if (!adjacentName) return title;
  // "Улица (через стену здания)" says it all.
  return adjacentName.startsWith(title) ? adjacentName : `${title} (${adjacentName})`;
}

function layersText(layers: readonly Layer[]): string {
  const shown = layers.filter(({ thicknessMm }) => thicknessMm > 0);
  return (
    shown.map(({ material, thicknessMm }) => `${material} ${decimalText(thicknessMm)} мм`).join(' + ') || '—'
  );
}
