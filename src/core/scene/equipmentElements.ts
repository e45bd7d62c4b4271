// Air coolers, condensing units and the pipes between them as they stand in the rooms.
import { bodyOf, COOLER_TAKES_M } from '../placement/coolerClashes.ts';
import type { CoolerSpot } from '../placement/coolerSpots.ts';
import type { UnitSpot } from '../placement/unitSpots.ts';
import type { HungCooler, UnitPlan, WarehousePlan } from '../placement/units.ts';
import type { ModelBar, ModelBox, ModelElement, ModelPoint } from '../plan/modelElement.ts';
import type { ChamberRect } from '../plan/places.ts';
import { overlaps, rectInside, TOUCH, widened } from '../plan/rects.ts';
import type { AnyChamber, PlanPoint } from '../records.ts';
import { hasPanelRoof, roofGeom } from '../room/roof.ts';
import { WALL_LETTERS } from '../room/surfaces.ts';
import { numFixed } from '../text/numbers.ts';
import { roofOver } from './roofOver.ts';

/** Length of a cooler, m. */
const COOLER_LENGTHS = { wall: 1.4, ceiling: 1.8 };
/** Length, depth and height, m. */
const SIZES = {
  unit: [1.4, 0.8, 1.15],
  condenser: [1.2, 1, 1],
} as const;

/** Gap between a cooler and what it hangs from, between a unit and the roof under it, m. */
const UNDER_CEILING = 0.1;
const OVER_ROOF = 0.2;
/** Pipes run above the ceilings that they cross, or right under a roof or its trusses, m. */
const OVER_CEILING = 0.5;
const UNDER_ROOF = 0.05;
/** Height of the pipe to a remote condenser over its unit, m. */
const OVER_UNIT = 0.3;
/** A pipe this near the edge of a room runs along its wall, m. */
const BESIDE_WALL = 0.05;
const PIPE = { trunk: 0.08, branch: 0.06 };

const UNIT_PLACES: Readonly<Record<UnitSpot['kind'], string>> = {
  roof: 'на кровле',
  machine: 'в агрегатной',
  wall: 'у наружной стены',
  free: 'на площадке',
};

/** All equipment of one cooled room. */
export function equipmentElements(
  chambers: readonly AnyChamber[],
  { places }: WarehousePlan,
  plan: UnitPlan,
): ModelElement[] {
  const { chamberId: id, coolers, outdoor, route, routeM, machine } = plan;
  const rect = places.find((place) => place.id === id)!;
  const chamber = chambers.find((one) => one.id === id)!;
  const { room } = chamber.input;
  const underRoof = hasPanelRoof(chamber.input);
  const pipeZ = underRoof
    ? Math.min(room.height, ...coolers.map(({ hangsFrom }) => hangsFrom)) - UNDER_ROOF
    : highestOf(chambers, places, rect, route) + OVER_CEILING;
  const inRoom = `камера «${chamber.name}»`;
  const group = `u-${id}`;
  /** The height at which a block at this spot begins. */
  const floorOf = (spot: UnitSpot) =>
    spot.kind === 'roof' ? (roofOver(chambers, places, spot)?.height ?? room.height) + OVER_ROOF : 0;

  const coolerBoxes = coolers.map(
    (cooler, i): ModelBox => ({ ...coolerBox(cooler), ...coolerTexts(plan, cooler, i, inRoom), group }),
  );
  const unitZ = floorOf(outdoor);
  const unit: ModelBox = {
    ...standing(outdoor, SIZES.unit, unitZ),
    layer: 'units',
    tone: 'unit',
    title: `${machine ? 'Компрессорный' : 'Компрессорно-конденсаторный'} агрегат, ${inRoom}`,
    info: `${UNIT_PLACES[outdoor.kind]} · трасса ${metres(routeM)} до дальнего воздухоохладителя`,
    item: { kind: 'unit', id },
    group,
  };
  const unitTop = unit.max[2];

  const elements: ModelElement[] = [...coolerBoxes, unit];
  if (machine) {
    const base = floorOf(machine.condenser);
    elements.push(...condenserElements(machine, at(outdoor, unitTop), base, { id, inRoom, group }));
  }

  const title = `Трасса, ${inRoom}`;
  const whole = `всего ${metres(routeM)}`;
  if (outdoor.kind !== 'roof' || pipeZ > unitTop) {
    elements.push(
      ...pipe([at(outdoor, unitTop), at(outdoor, pipeZ)], PIPE.trunk, {
        title,
        info: `подъём от агрегата · ${whole}`,
        group,
      }),
    );
  }
  for (const path of route) {
    const info = `медь в изоляции, кабель · ${whole}`;
    const points = path.map((point) => at(point, pipeZ));
    elements.push(...pipe(points, PIPE.trunk, { title, info, group }));
  }
  const info = underRoof
    ? 'подвод к воздухоохладителю под кровлей'
    : 'опуск через потолок к воздухоохладителю';
  for (const [i, cooler] of coolers.entries()) {
    const top = coolerBoxes[i]!.max[2];
    elements.push(...pipe([at(cooler, pipeZ), at(cooler, top)], PIPE.branch, { title, info, group }));
  }
  return elements;
}

/** Top of the highest room that pipes cross, m. A hall around their own room is none of them. */
function highestOf(
  chambers: readonly AnyChamber[],
  places: readonly ChamberRect[],
  own: ChamberRect,
  route: readonly (readonly PlanPoint[])[],
): number {
  const isCrossed = (rect: ChamberRect) =>
    route.some((path) =>
      path.slice(1).some((b, i) => {
        const a = path[i]!;
        const [x, y] = [Math.min(a.x, b.x), Math.min(a.y, b.y)];
        const stretch = { x, y, length: Math.abs(a.x - b.x), width: Math.abs(a.y - b.y) };
        return overlaps(stretch, widened(rect, -BESIDE_WALL), -TOUCH);
      }),
    );
  const crossed = places.filter((rect) => rect === own || (!rectInside(own, rect) && isCrossed(rect)));
  return Math.max(
    ...crossed.map(({ id }) => {
      const { room, roof } = chambers.find((chamber) => chamber.id === id)!.input;
      return roofGeom(room, roof).maxH;
    }),
  );
}

/** The condenser that stands apart from its unit, and the pipes to it from the top of the unit. */
function condenserElements(
  { condenser, route, routeM }: NonNullable<UnitPlan['machine']>,
  unitTop: ModelPoint,
  base: number,
  { id, inRoom, group }: { id: string; inRoom: string; group: string },
): ModelElement[] {
  const box: ModelBox = {
    ...standing(condenser, SIZES.condenser, base),
    layer: 'units',
    tone: 'unit',
    title: `Выносной конденсатор, ${inRoom}`,
    info: `${condenser.kind === 'roof' ? 'на кровле над агрегатной' : 'снаружи у стены'} · трасса от агрегата ${metres(routeM)}`,
    item: { kind: 'condenser', id },
    group,
  };
  // Up from the unit, across, and to the nearer end of the condenser.
  const z = unitTop[2] + OVER_UNIT;
  const end = box.min[2] > z ? box.min[2] : box.max[2];
  const points = [unitTop, ...route.map((point) => at(point, z)), at(condenser, z), at(condenser, end)];
  const title = `Трасса к конденсатору, ${inRoom}`;
  const info = `нагнетание и жидкость · ${metres(routeM)}`;
  return [box, ...pipe(points, PIPE.branch, { title, info, group })];
}

type Block = Pick<ModelBox, 'kind' | 'min' | 'max'>;

function coolerBox(cooler: HungCooler): Block {
  const { mount = 'wall', hangsFrom } = cooler;
  const { x, y, length, width } = bodyOf(cooler, COOLER_LENGTHS[mount]);
  return {
    kind: 'box',
    min: [x, y, hangsFrom - COOLER_TAKES_M[mount]],
    max: [x + length, y + width, hangsFrom - UNDER_CEILING],
  };
}

function coolerTexts(
  { chamberId: id, throwM }: UnitPlan,
  { wall, mount }: CoolerSpot,
  i: number,
  inRoom: string,
): Pick<ModelBox, 'layer' | 'tone' | 'title' | 'info' | 'item'> {
  const reach = `продув ${metres(throwM)}`;
  return {
    layer: 'coolers',
    tone: 'cooler',
    title: `Воздухоохладитель ${i + 1}, ${inRoom}`,
    info:
      mount === 'ceiling'
        ? `двухпоточный под потолком, дует в обе стороны · ${reach} в каждую сторону`
        : `у стены ${WALL_LETTERS[wall]}, дует к противоположной стене · ${reach}`,
    item: { kind: 'cooler', id, i },
  };
}

function standing(
  { x, y }: PlanPoint,
  [length, depth, height]: readonly [number, number, number],
  z: number,
): Block {
  return {
    kind: 'box',
    min: [x - length / 2, y - depth / 2, z],
    max: [x + length / 2, y + depth / 2, z + height],
  };
}

function at({ x, y }: PlanPoint, z: number): ModelPoint {
  return [x, y, z];
}

/** A pipe through these points, `w` thick. */
function pipe(
  points: readonly ModelPoint[],
  w: number,
  texts: Pick<ModelBar, 'title' | 'info' | 'group'>,
): ModelBar[] {
  return points.slice(1).flatMap((b, i): ModelBar[] => {
    const a = points[i]!;
    return isSamePoint(a, b) ? [] : [{ kind: 'bar', a, b, w, layer: 'route', ...texts }];
  });
}

function isSamePoint(a: ModelPoint, b: ModelPoint): boolean {
  return Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]) < 1e-6;
}

function metres(value: number): string {
  return `${numFixed(value, 1)} м`;
}
