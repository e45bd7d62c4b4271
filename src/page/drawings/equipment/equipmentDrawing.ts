// The equipment plan of a proposal: what stands where in the whole warehouse, in millimetres. Here it all comes
// together, in the order in which one thing makes room for the next: equipment, texts, dimensions, axes, the edge.
import { memoByRef } from '../../../core/memo.ts';
import { planWarehouse } from '../../../core/placement/units.ts';
import { buildingAxes } from '../../../core/plan/building.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import { axisMarks } from '../axisMarks.ts';
import { boxAroundAll, boxBetween, type ScreenBox } from '../boxes.ts';
import type { BuildingAxes } from '../units/unitsPlanPicture.ts';
import { roomBox } from '../units/unitsPlanShapes.ts';
import { chainZones, type DimensionChain, dimensionChains } from './equipmentChains.ts';
import { type EquipmentLabels, equipmentLabels } from './equipmentLabels.ts';
import { type EquipmentPicture, equipmentPicture } from './equipmentPicture.ts';
import {
  type DoorSign,
  doorSigns,
  equipmentSigns,
  type Line,
  openBorders,
  type RoomSigns,
  unitBoxes,
} from './equipmentSigns.ts';
import { axesWithin } from './shownHall.ts';

export interface EquipmentDrawing {
  picture: EquipmentPicture;
  signs: readonly RoomSigns[];
  doors: readonly DoorSign[];
  borders: readonly Line[];
  labels: EquipmentLabels;
  chains: readonly DimensionChain[];
  axes?: BuildingAxes;
  bounds: ScreenBox;
}

export const AXIS_RADIUS = 7;
/** Distance from what is drawn to the middle of the bubbles. */
const TO_AXES = 27;

/**
 * The plan of the equipment with its texts and dimensions; nothing for a project without a room to build. `maxH`: units
 * of the picture that the plan may be high. `isTurned`: it stands on its left side on its sheet.
 */
export const equipmentDrawing = memoByRef(
  (chambers: readonly WorkingChamber[], maxH: number, isTurned: boolean): EquipmentDrawing | undefined => {
    const plan = planWarehouse(chambers);
    const picture = equipmentPicture(chambers, plan, maxH);
    if (!picture) return undefined;
    const signs = equipmentSigns(chambers, plan, picture);
    const doors = doorSigns(chambers, picture, plan.places);
    const drawn = boxAroundAll([
      ...picture.rooms.map(({ box }) => box),
      ...doors.map(({ box }) => box),
      ...signs.flatMap(unitBoxes),
      ...signs.flatMap(({ routes, machine }) =>
        [...routes, machine?.route ?? []].flat().map((point) => boxBetween(point, point)),
      ),
      ...(picture.hall ? [roomBox(picture, picture.hall)] : []),
    ]);
    const zones = chainZones(picture, drawn, isTurned);
    const labels = equipmentLabels(picture, signs, doors, zones);
    const texts = [...labels.rooms.values(), ...labels.units.values(), ...labels.doors].map(({ box }) => box);
    const chains = dimensionChains(picture, zones, texts, signs.flatMap(unitBoxes), isTurned);
    const lines = chains.map(({ box }) => box);
    const axes = axesBeyond(picture, [drawn, ...texts, ...lines]);
    return {
      picture,
      signs,
      doors,
      borders: openBorders(chambers, picture, plan.places),
      labels,
      chains,
      ...(axes && { axes }),
      bounds: boundsOf(picture, drawn, boxAroundAll([...texts, ...lines]), axes),
    };
  },
);

/** Rows of bubbles above and right of everything that lies in their way. */
function axesBeyond(picture: EquipmentPicture, boxes: readonly ScreenBox[]): BuildingAxes | undefined {
  const { x, y, building, hall } = picture;
  if (!building || !hall) return undefined;
  const { b, ox, oy } = building;
  const axes = buildingAxes(b);
  const xs = axesWithin(axes.xs, ox, hall.x, hall.length);
  const ys = axesWithin(axes.ys, oy, hall.y, hall.width);
  const shown = roomBox(picture, hall);
  const above = boxes.filter(
    (box) => box.x < shown.x + shown.w + AXIS_RADIUS && box.x + box.w > shown.x - AXIS_RADIUS,
  );
  const beside = boxes.filter(
    (box) => box.y < shown.y + shown.h + AXIS_RADIUS && box.y + box.h > shown.y - AXIS_RADIUS,
  );
  return {
    xs: axisMarks(xs, (at) => x(ox + at), AXIS_RADIUS),
    row: Math.min(...above.map((box) => box.y)) - TO_AXES,
    ys: axisMarks(ys, (at) => y(oy + at), AXIS_RADIUS),
    column: Math.max(...beside.map((box) => box.x + box.w)) + TO_AXES,
  };
}

function boundsOf(
  { width, height }: EquipmentPicture,
  drawn: ScreenBox,
  around: ScreenBox,
  axes: BuildingAxes | undefined,
): ScreenBox {
  const left = Math.min(0, drawn.x - 4, around.x - 4);
  const top = Math.min(0, drawn.y - 6, around.y - 6, ...(axes ? [axes.row - 13] : []));
  const right = Math.max(
    width,
    drawn.x + drawn.w + 6,
    around.x + around.w + 6,
    ...(axes ? [axes.column + 13] : []),
  );
  const bottom = Math.max(height, around.y + around.h + 2);
  return { x: left, y: top, w: right - left, h: bottom - top };
}
