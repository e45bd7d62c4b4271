// Walls, ceiling, floor, roof and doors of a room: each of these setters changes one thing with all that
// follows from it, or refuses with the text for the user before it changes anything.
//
// They change the input they are given: hand them a copy.
import { modernByName } from '../../data/insulation.ts';
import { splitLayers, wallBaseByName } from '../../data/wallBases.ts';
import { beyondOf } from '../../plan/beyond.ts';
import type {
  Adjacency,
  ChamberInput,
  Door,
  Layer,
  ManualBeyond,
  PlannedInput,
  RoofKind,
  Surface,
  SurfaceId,
  WallId,
} from '../../records.ts';
import { doorsOf } from '../../room/doorTypes.ts';
import { lambdaOf, layerOf } from '../../room/materials.ts';
import { outdoorT } from '../../room/outdoorAir.ts';
import { defaultRoof } from '../../room/roof.ts';
import { chamberPanelLayer, givePanelsBack } from '../../room/roomPanels.ts';
import { surfaceOf } from '../../room/surfaces.ts';

/** Temperature of the ground under a floor, °C. */
const GROUND_T = 16;
/** An indoor space gets no warmer than this in summer, °C. */
const INDOOR_MAX_T = 25;
const EXISTING_BUILDING = 'Существующее здание';
/** Thickness of a base that nothing else decides, mm. */
const USUAL_MM = 100;
/** Least thickness proposed for extra insulation, mm. */
const EXTRA_INSULATION_MM = 50;

/** Sets what lies beyond a surface; without an adjacency that is left open. */
export function setAdjacency(input: ChamberInput, index: number, adjacency?: Adjacency): void {
  const surface = input.surfaces[index]!;
  if (!adjacency) {
    delete surface.adjacency;
    return;
  }
  surface.adjacency = adjacency;
  surface.tOutside = beyondT(input, surface.id, adjacency, surface.tOutside);
}

/**
 * Sets by hand what lies beyond, over what the plan says; without a change the plan counts again. `shown` is
 * the surface as the user sees it.
 */
export function setManualBeyond(
  input: ChamberInput,
  index: number,
  change: Partial<ManualBeyond> | undefined,
  shown: Surface,
): void {
  const surface = input.surfaces[index]!;
  if (!change) {
    delete surface.manual;
    return;
  }
  const before = surface.manual ?? beyondOf(shown);
  const next = { ...before, ...change };
  if (change.adjacency && change.adjacency !== before.adjacency) {
    next.tOutside = change.tOutside ?? beyondT(input, surface.id, change.adjacency, before.tOutside);
    if (change.adjacentName === undefined) delete next.adjacentName;
  }
  if (!next.adjacentName) delete next.adjacentName;
  surface.manual = next;
}

/** The temperature beyond a surface as the balance uses it. */
export function beyondTOf({ climate }: ChamberInput, { id, adjacency, manual, tOutside }: Surface): number {
  if (manual) return manual.tOutside;
  return adjacency === 'outdoor' ? outdoorT(climate, id) : tOutside;
}

/**
 * Sets a typed temperature beyond a surface. It holds against the climate and the neighbours, without cutting the link
 * to them.
 */
export function setBeyondT(
  input: ChamberInput,
  index: number,
  tOutside: number,
  shown: Surface = input.surfaces[index]!,
): void {
  const surface = input.surfaces[index]!;
  const isDerived =
    shown.adjacency === 'outdoor' ||
    shown.adjacentChamberId !== undefined ||
    shown.byBuilding ||
    shown.parts ||
    shown.manual ||
    surface.manual;
  if (isDerived) setManualBeyond(input, index, { tOutside }, shown);
  else surface.tOutside = tOutside;
}

export function setRoofKind(input: ChamberInput, kind: RoofKind): void {
  if (kind === 'flat') {
    delete input.roof;
    return;
  }
  input.roof = input.roof ? { ...input.roof, kind } : defaultRoof(input.room, kind);
  const ceiling = input.surfaces.findIndex(({ id }) => id === 'ceiling');
  if (ceiling >= 0 && input.surfaces[ceiling]!.adjacency !== 'outdoor') {
    setAdjacency(input, ceiling, 'outdoor');
  }
  delete input.existingBuilding; // a room with a roof of its own stands in the open
}

/** Lets a wall of an existing building take the place of the room's own panels, or gives the panels back. */
export function setExistingWall(input: PlannedInput, id: WallId, on: boolean): void {
  const surface = surfaceOf(input, id);
  if (!surface) return;
  if (!on) {
    givePanelsBack(input, surface);
    return;
  }
  if (surface.adjacentChamberId) {
    throw new Error('За этой стеной камера проекта: стеной существующего здания она быть не может.');
  }
  surface.noPanels = true;
  if (surface.inHost) {
    // The plan no longer follows the hall around the room here: what was known of it stays.
    delete surface.inHost;
    surface.adjacency = 'corridor';
  }
  if (surface.adjacency && surface.adjacency !== 'outdoor') return;
  surface.adjacency = 'corridor';
  surface.adjacentName ||= EXISTING_BUILDING;
  surface.tOutside = beyondT(input, id, 'corridor', surface.tOutside);
}

/** Whether the roof frame rests on a wall of an existing building; it does unless told otherwise. */
export function setWallBearing(input: ChamberInput, id: WallId, on: boolean): void {
  const surface = surfaceOf(input, id);
  if (!surface?.noPanels) return;
  if (on) delete surface.bearing;
  else surface.bearing = false;
}

/** The construction under the panels, or that of an existing building's wall; an empty name takes it away. */
export function setWallBase(input: ChamberInput, index: number, name: string, thicknessMm?: number): void {
  const surface = input.surfaces[index]!;
  const { base, ins } = splitLayers(surface);
  if (surface.noPanels && !name) {
    throw new Error('У стены существующего здания должна быть конструкция: выберите материал стены здания.');
  }
  const own = name ? [layerOf(name, baseMm(name, base, thicknessMm))] : [];
  const insulation = ins ?? (surface.noPanels ? undefined : chamberPanelLayer(input, surface));
  surface.layers = insulation ? [...own, insulation] : own;
}

/** How thick a base of the material is: as asked, else as before where that is usual. */
export function baseMm(name: string, previous: Layer | undefined, thicknessMm?: number): number {
  const before = previous?.thicknessMm;
  const base = wallBaseByName.get(name);
  if (thicknessMm !== undefined) return thicknessMm;
  if (!base) return before ?? USUAL_MM;
  return before !== undefined && base.thicknesses.includes(before) ? before : base.defaultMm;
}

export function setWallBaseMm(input: ChamberInput, index: number, thicknessMm: number): void {
  const { base } = splitLayers(input.surfaces[index]!);
  if (!base) throw new Error('У этого ограждения нет основы: сначала выберите её материал.');
  base.thicknessMm = thicknessMm;
}

/** The panels of the room; on an existing building's wall the extra insulation, which may be left out. */
export function setInsulationMaterial(input: ChamberInput, index: number, name: string): void {
  const surface = input.surfaces[index]!;
  const { layers, noPanels } = surface;
  if (!name) {
    if (!noPanels) throw new Error('Без изоляции ограждение камеры не бывает: выберите материал.');
    surface.layers = layers.slice(0, 1);
    return;
  }
  const { ins } = splitLayers(surface);
  if (ins) {
    Object.assign(ins, { material: name, lambda: lambdaOf(name) });
    return;
  }
  const usual = modernByName.get(name)?.thicknesses.find((mm) => mm >= EXTRA_INSULATION_MM);
  surface.layers = [...layers, layerOf(name, usual ?? EXTRA_INSULATION_MM)];
}

export function setInsulationMm(input: ChamberInput, index: number, thicknessMm: number): void {
  const { ins } = splitLayers(input.surfaces[index]!);
  if (!ins) throw new Error('У стены здания нет дополнительного утепления: сначала выберите его материал.');
  ins.thicknessMm = thicknessMm;
}

/** Changes one of the room's own doors: 0 is the first, then the further ones. */
export function editDoor(input: ChamberInput, index: number, change: (door: Door) => void): void {
  const door = doorsOf(input)[index];
  if (!door) return;
  const { wall, position } = door;
  change(door);
  if (door.wall !== wall || door.position !== position) delete door.home;
}

/**
 * The temperature beyond a surface outdoors, on the ground or towards a corridor; anything else leaves the previous
 * one.
 */
function beyondT(
  { climate }: ChamberInput,
  id: SurfaceId,
  adjacency: Adjacency | undefined,
  previous: number,
): number {
  if (adjacency === 'outdoor') return outdoorT(climate, id);
  if (adjacency === 'ground') return GROUND_T;
  return adjacency === 'corridor' ? Math.min(climate.tOutside, INDOOR_MAX_T) : previous;
}
