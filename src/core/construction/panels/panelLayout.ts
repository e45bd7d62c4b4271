// The panels of one room: its walls, its ceiling or roof, and on request its floor.
import type { WallOwnership } from '../../plan/wallOwnership.ts';
import type { ChamberInput, WallId } from '../../records.ts';
import { roofGeom } from '../../room/roof.ts';
import { SURFACE_TITLES, surfaceOf, WALLS } from '../../room/surfaces.ts';
import { roundTo } from '../../text/numbers.ts';
import { areaM2, CEILING_GAP_MM, inMm, type PanelSurface, panelSettings, splitPanels } from './panelCut.ts';
import { type PanelLayout, panelSpec } from './panelSpec.ts';
import { type RoofEdge, roofPanels } from './roofPanels.ts';
import { panelFiller, panelMm } from './surfacePanels.ts';
import { panelsOverRooms, type RoomToLay, wallPanels } from './wallPanels.ts';
import { panelsAlong } from './wallThickness.ts';

const ALONE: WallOwnership = { skip: [], walls: {}, raise: {}, thicker: {} };

/**
 * The panels of a room as it stands among its neighbours; without them, as if it stood alone. `commonCeiling` takes the
 * place of its own: all of it, or nothing where another room carries it.
 */
export function panelLayout(
  input: ChamberInput,
  { skip, walls: shares, raise, thicker }: WallOwnership = ALONE,
  floorBuildUpMm = 0,
  commonCeiling?: readonly PanelSurface[],
): PanelLayout {
  const settings = panelSettings(input);
  const off = input.panelsOff ?? [];
  const walls = byWall((wall) => (skip.includes(wall) ? [] : panelsAlong(input, wall, thicker[wall])));
  const room: RoomToLay = {
    input,
    g: roofGeom(input.room, input.roof),
    panelWidthMm: settings.widthMm,
    baseMm: roundTo(settings.floorPanels ? panelMm(input, 'floor') : floorBuildUpMm, 1),
    walls,
  };
  const built = WALLS.filter((wall) => !surfaceOf(input, wall)?.noPanels && !skip.includes(wall));
  const surfaces = built
    .filter((wall) => !off.includes(wall))
    .flatMap((wall) => wallPanels(room, wall, shares[wall], raise[wall]));
  for (const wall of WALLS) {
    const spans = off.includes(wall) ? undefined : shares[wall];
    if (spans) surfaces.push(...panelsOverRooms(room, wall, spans));
  }
  if (!commonCeiling && !off.includes('ceiling')) {
    const edges = byWall((wall): RoofEdge => {
      const raised = raise[wall] !== undefined;
      const wallMm = Math.max(0, ...walls[wall].map(({ thicknessMm }) => thicknessMm));
      return { wallMm: raised ? 0 : wallMm, abuts: raised || !built.includes(wall) };
    });
    surfaces.push(...ceilingPanels(room, edges));
  }
  if (settings.floorPanels && !off.includes('floor')) surfaces.push(floorPanels(room));
  return panelSpec([...surfaces, ...(commonCeiling ?? [])], settings.widthMm);
}

function byWall<T>(of: (wall: WallId) => T): Record<WallId, T> {
  const [wallA, wallB, wallC, wallD] = WALLS.map(of) as [T, T, T, T];
  return { wallA, wallB, wallC, wallD };
}

/** A pitched roof, or a flat ceiling that lies on the walls and spans the shorter way. */
function ceilingPanels(
  { input, g, panelWidthMm }: RoomToLay,
  edges: Readonly<Record<WallId, RoofEdge>>,
): PanelSurface[] {
  if (g.kind !== 'flat') return roofPanels(input, g, edges);
  const alongX = roundTo(inMm(g.L) + edges.wallA.wallMm + edges.wallC.wallMm, 1);
  const alongY = roundTo(inMm(g.W) + edges.wallB.wallMm + edges.wallD.wallMm, 1);
  const from = alongX >= alongY ? 'wallA' : 'wallB';
  const [runMm, spanMm] = from === 'wallA' ? [alongX, alongY] : [alongY, alongX];
  return [
    levelSurface(input, 'ceiling', {
      runMm,
      lengthMm: Math.max(0, spanMm - CEILING_GAP_MM),
      startMm: roundTo(-edges[from].wallMm, 1),
      from,
      pieces: splitPanels(runMm, panelWidthMm),
    }),
  ];
}

/** The floor panels between the walls, side by side along the length of the room. */
function floorPanels({ input, g, panelWidthMm }: RoomToLay): PanelSurface {
  const runMm = inMm(g.L);
  return levelSurface(input, 'floor', {
    runMm,
    lengthMm: inMm(g.W),
    startMm: 0,
    from: 'wallA',
    pieces: splitPanels(runMm, panelWidthMm),
  });
}

function levelSurface(
  input: ChamberInput,
  id: 'ceiling' | 'floor',
  run: Pick<PanelSurface, 'runMm' | 'lengthMm' | 'startMm' | 'from' | 'pieces'>,
): PanelSurface {
  const area = areaM2(run.runMm, run.lengthMm);
  return {
    id,
    title: SURFACE_TITLES[id],
    thicknessMm: panelMm(input, id),
    filler: panelFiller(input, id),
    ...run,
    grossAreaM2: area,
    netAreaM2: area,
  };
}
