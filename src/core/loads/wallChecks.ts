// What is wrong with the walls, the ceiling and the floor of a room: what lies beyond them, and how they are insulated.
import { isChamberPanel } from '../data/insulation.ts';
import { isEqualRecord } from '../plainRecords.ts';
import type { CalcMethod, ChamberInput, Surface } from '../records.ts';
import { type Remark, remark } from '../remark.ts';
import { isCooled } from '../room/purpose.ts';
import { isWall, SURFACE_TITLES, surfaceText } from '../room/surfaces.ts';
import { decimalText, fixed, num, TOLERANCE } from '../text/numbers.ts';
import { type HeatFlow, heatFlows, rSe, surfaceTitle, uValue } from './envelope.ts';
import { dewPoint, isBelowDewPoint } from './psychro.ts';

/** Twice the heat that usual insulation lets into a cold store. */
const MOST_W_PER_M2 = 20;

export function checkWalls(input: ChamberInput): Remark[] {
  return [...input.surfaces.flatMap((surface) => checkSurface(surface, input)), ...checkInsulation(input)];
}

function checkSurface(surface: Surface, input: ChamberInput): Remark[] {
  const { id, adjacency, adjacentChamberId, tOutside } = surface;
  const climateT = input.climate.tOutside;
  const title = SURFACE_TITLES[id];
  const found: Remark[] = [];
  if (adjacency === 'outdoor' && tOutside < climateT - 0.5 - TOLERANCE) {
    const text = `${title} наружная, но за ней ${decimalText(tOutside)} °C — ниже расчётной наружной ${decimalText(climateT)} °C.`;
    found.push(remark('colderThanStreet', text));
  }
  // A room of the project may well be as warm as the street.
  if (adjacency === 'adjacentRoom' && !adjacentChamberId && tOutside === climateT) {
    const text = `${title}: за ней смежная камера, а температура равна наружной — проверьте.`;
    found.push(remark('asWarmAsStreet', text));
  }
  if (adjacency === 'ground' && id !== 'floor') {
    found.push(remark('groundBeyondWall', `${title}: «грунт» допустим только для пола.`));
  }
  if (surface.noPanels && isWall(id) && hasPanelLayers(surface, input)) {
    const text = `${title} — стена существующего здания, но её конструкция не задана: слои те же, что у сэндвич-панелей камеры. Выберите в колонке «Основа» фактическую стену здания (сэндвич-панели здания ПИР, ППУ, минвата, ППС, кирпич, газобетон, бетон) и толщину: теплоприток через неё считается по этой конструкции.`;
    found.push(remark('oldWallLikePanels', text));
  }
  return found;
}

/** A new room has the layers of the one that it is made like, whatever it is for. */
function checkInsulation(input: ChamberInput): Remark[] {
  if (!isCooled(input)) return [];
  const { room, surfaces } = input;
  const { tRoom } = room;
  // The walls of an old building may well do for a room above zero.
  const poor = surfaces
    .filter(({ id }) => tRoom < 0 || id === 'floor')
    .map((surface) => {
      const { id, manual, existingLayers: layers = surface.layers } = surface;
      const { tOutside } = manual ?? surface;
      const u = uValue({ ...surface, layers }, 'modern');
      return { id, wPerM2: u * (tOutside - tRoom) };
    })
    .filter(({ wPerM2 }) => wPerM2 > MOST_W_PER_M2);
  if (poor.length === 0) return [];
  const most = Math.max(...poor.map(({ wPerM2 }) => wPerM2));
  const text = `Мало утепления для ${decimalText(tRoom)} °C: ${poor.map(({ id }) => surfaceText(id)).join(', ')}. Через 1 м² входит до ${num(most)} Вт, а обычно около 10. Увеличьте изоляцию.`;
  return [remark('littleInsulation', text)];
}

/** Whether a wall of the building still has the construction of the room's own panels. */
function hasPanelLayers({ layers }: Surface, { surfaces }: ChamberInput): boolean {
  if (isChamberPanel(layers[0]?.material)) return true;
  return surfaces.some(
    (other) => other.id !== 'floor' && !other.noPanels && isEqualRecord(other.layers, layers),
  );
}

// ---------------------------------------------------------------- dew and frost

/** Where heat comes in, its way cools what it leaves: the outer face below its dew point, the ground below zero. */
export function checkDew(input: ChamberInput, method: CalcMethod): Remark[] {
  return heatFlows(input, method)
    .filter(({ deltaT }) => deltaT > 0)
    .flatMap((flow) =>
      flow.piece.s.id === 'floor' ? checkGround(flow, input, method) : checkFace(flow, input, method),
    );
}

function checkGround({ piece }: HeatFlow, input: ChamberInput, method: CalcMethod): Remark[] {
  const { adjacency, baseHeating = input.heatedFloor } = piece.s;
  if (method === 'tbal' || adjacency !== 'ground' || input.room.tRoom >= 0 || baseHeating) return [];
  const text =
    'Пол по грунту под камерой с отрицательной температурой без обогрева основания: риск промерзания и пучения грунта (СП 109.13330).';
  return [remark('frostUnderFloor', text)];
}

/** Water on the warm face: the insulation is too thin. */
function checkFace({ piece, u, deltaT }: HeatFlow, input: ChamberInput, method: CalcMethod): Remark[] {
  const { id, tOutside } = piece.s;
  const { rhOutside } = input.climate;
  const tSurface = tOutside - u * deltaT * rSe(piece.s, method);
  if (!isBelowDewPoint(tSurface, tOutside, rhOutside)) return [];
  const dew = fixed(dewPoint(tOutside, rhOutside), 1);
  const text = `${surfaceTitle(id, input)}: поверхность ${fixed(tSurface, 1)} °C ниже точки росы ${dew} °C — увеличьте изоляцию.`;
  return [remark('dewOutside', text)];
}
