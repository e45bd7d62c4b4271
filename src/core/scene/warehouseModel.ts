// What stands where in the whole object, as boxes, bars and faces in plan metres from the corner of the first room.
import { canopyChambers } from '../construction/buildItems.ts';
import { projectLoads } from '../loads/projectLoads.ts';
import { memoByRef } from '../memo.ts';
import { planWarehouse } from '../placement/units.ts';
import { buildingBoxes } from '../plan/building.ts';
import type { ModelElement, ModelPoint, ModelSpan } from '../plan/modelElement.ts';
import { endsOf, spanOf } from '../plan/modelSpan.ts';
import type { ChamberRect } from '../plan/places.ts';
import type { AnyChamber } from '../records.ts';
import { isCooled } from '../room/purpose.ts';
import {
  dimensionsText,
  hasPanelRoof,
  type Point3,
  roofGeom,
  roofPlanes,
  wallPolygon,
} from '../room/roof.ts';
import { WALLS } from '../room/surfaces.ts';
import { numDisplay, numFixed } from '../text/numbers.ts';
import { equipmentElements } from './equipmentElements.ts';
import { storageElements } from './storageElements.ts';

export interface WarehouseModel {
  els: ModelElement[];
  /** Span of all elements with some room around them. */
  box: ModelSpan;
}

/** Space around the model and above it, m. */
const AROUND = 1.5;
const ABOVE = 0.5;

/** The whole warehouse. `selectedId` is the open room, which stands out; without one none does. */
export const warehouseModel = memoByRef(
  (chambers: readonly AnyChamber[], selectedId: string): WarehouseModel => {
    const { building, content } = surroundings(chambers);
    const els = [...building, ...roomElements(chambers, selectedId), ...content];
    return { els, box: withSpaceAround(els) };
  },
);

/**
 * The elements of the warehouse without the volumes of the rooms to be built, for a picture that draws these in its own
 * way.
 */
export function warehouseExtraElements(chambers: readonly AnyChamber[]): ModelElement[] {
  return warehouseModel(chambers, '').els.filter(
    ({ layer, tone }) => layer !== 'chambers' || tone === 'existing',
  );
}

/** The elements of the warehouse without the volumes of the rooms that a model of its canopy shows. */
export function besideCanopyElements(chambers: readonly AnyChamber[]): ModelElement[] {
  const underCanopy = new Set(canopyChambers(chambers).map(({ id }) => id));
  return warehouseModel(chambers, '').els.filter(
    ({ layer, item }) => layer !== 'chambers' || item?.kind !== 'chamber' || !underCanopy.has(item.id),
  );
}

/** The volume of every room. */
function roomElements(chambers: readonly AnyChamber[], selectedId: string): ModelElement[] {
  const { rows } = projectLoads(chambers);
  return planWarehouse(chambers).places.flatMap((rect) => {
    const i = chambers.findIndex(({ id }) => id === rect.id);
    return roomVolume(chambers[i]!, rect, rows[i]!.result.q0, rect.id === selectedId);
  });
}

function roomVolume(
  { id, name, input }: AnyChamber,
  { x, y, length, width, height }: ChamberRect,
  q0: number,
  isSelected: boolean,
): ModelElement[] {
  const { tRoom } = input.room;
  const item = { kind: 'chamber', id } as const;
  const size = `${[length, width, height].map((side) => numFixed(side, 1)).join(' × ')} м`;
  const temperature = `${numDisplay(tRoom, 1)} °C`;
  const box = {
    kind: 'box',
    layer: 'chambers',
    min: [x, y, 0] as ModelPoint,
    max: [x + length, y + width, height] as ModelPoint,
    group: `c-${id}`,
    item,
  } as const;
  if (input.existingRoom) {
    const info = `${size} · ${temperature} · существующее помещение, не в поставке`;
    return [{ ...box, title: `«${name}» — существующее`, info, tone: 'existing' }];
  }
  const title = `Камера «${name}»${isSelected ? ' (выбрана)' : ''}`;
  const cold = isCooled(input) ? `Q0 = ${numFixed(q0)} кВт` : 'без холода';
  const tone = isSelected ? 'active' : tRoom < 0 ? 'frozen' : 'chilled';
  if (!hasPanelRoof(input)) return [{ ...box, title, info: `${size} · ${temperature} · ${cold}`, tone }];

  const geometry = roofGeom(input.room, input.roof);
  const info = `${dimensionsText(input)} · кровля из сэндвич-панелей · ${temperature} · ${cold}`;
  const placed = (outline: readonly Point3[]): ModelElement => ({
    kind: 'face',
    layer: 'chambers',
    pts: outline.map(([px, py, z]) => [x + px, y + py, z]),
    title,
    info,
    tone,
    item,
  });
  return [...WALLS.map((wall) => wallPolygon(geometry, wall)), ...roofPlanes(geometry)].map(placed);
}

/** What stays the same whichever room is open. */
const surroundings = memoByRef((chambers: readonly AnyChamber[]) => {
  const plan = planWarehouse(chambers);
  const stored = plan.places.flatMap(({ id, x, y }) => {
    const chamber = chambers.find((one) => one.id === id)!;
    return chamber.input.existingRoom ? [] : storageElements(chamber, x, y);
  });
  const equipment = plan.plans.flatMap((unitPlan) => equipmentElements(chambers, plan, unitPlan));
  return { building: buildingBoxes(chambers), content: [...stored, ...equipment] };
});

function withSpaceAround(elements: readonly ModelElement[]): ModelSpan {
  const span = spanOf(elements.flatMap(endsOf));
  if (!span) return { min: [0, 0, 0], max: [0, 0, 0] };
  const { min, max } = span;
  return {
    min: [min[0] - AROUND, min[1] - AROUND, 0],
    max: [max[0] + AROUND, max[1] + AROUND, Math.max(0, max[2]) + ABOVE],
  };
}
