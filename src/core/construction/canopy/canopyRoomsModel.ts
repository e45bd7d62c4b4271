// What stands under the canopy in its 3D model: rooms with their floors, the plinth, the hangers of the ceilings.
import type { ModelBox, ModelElement, ModelPoint } from '../../plan/modelElement.ts';
import type { BuildSettings } from '../../records.ts';
import { numDisplay, numFixed, roundTo } from '../../text/numbers.ts';
import { type FloorLayer, floorInsideM, floorLayers } from '../ground/floorLayers.ts';
import { ANGLES } from '../steel/sections.ts';
import type { CanopyDesign } from './canopy.ts';
import type { RectOnGrid, RoomOnGrid, RoomPanels } from './canopyDrawing.ts';
import {
  canopyHangerLines,
  canopyPlanRects,
  groundRects,
  hasNeighbourAt,
  hungCeilingAt,
  type OuterWall,
  outerWallOutline,
} from './canopyGeometry.ts';

/** Each room with its floor, the blinding and the sand under it, and what fills the ground up to them. */
export function canopyRoomElements(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  return canopyPlanRects(canopy).flatMap((room, i) => {
    const panels = panelsOf(canopy, room, i);
    const layers = floorLayers(build, panels.floorMm, panels.heated);
    return [
      roomBox(room, panels, layers),
      floorBox(room, panels, layers),
      ...baseBoxes(canopy, build, i, room, panels, layers),
    ];
  });
}

function panelsOf({ design }: CanopyDesign, { id }: RoomOnGrid, i: number): RoomPanels {
  return design.chambers.find((chamber) => chamber.id === id) ?? design.chambers[i]!;
}

function box(rect: RectOnGrid, bottom: number, top: number): Pick<ModelBox, 'kind' | 'min' | 'max'> {
  const { x, y, l, w } = rect;
  return { kind: 'box', min: [x, y, bottom], max: [x + l, y + w, top] };
}

function roomBox(room: RoomOnGrid, panels: RoomPanels, layers: readonly FloorLayer[]): ModelElement {
  const { name, l, w, h } = room;
  const { tRoom, wallMm, ceilMm } = panels;
  const foot = -floorInsideM(layers);
  const size = [l, w, h].map((side) => numFixed(side)).join(' × ');
  return {
    ...box(room, foot, h),
    layer: 'chambers',
    tone: tRoom < 0 ? 'frozen' : 'chilled',
    title: `Камера «${name}»`,
    info: `${size} м по наружным граням · ${numDisplay(tRoom, 1)} °C · панели стен ${wallMm} мм стоят на подбетонке (низ ${numFixed(foot, 3)}), потолка ${ceilMm} мм`,
  };
}

function floorBox(room: RoomOnGrid, { wallMm }: RoomPanels, layers: readonly FloorLayer[]): ModelElement {
  const wall = wallMm / 1000;
  const inside = { x: room.x + wall, y: room.y + wall, l: room.l - 2 * wall, w: room.w - 2 * wall };
  return {
    ...box(inside, -floorInsideM(layers), 0),
    layer: 'floor',
    tone: 'floor',
    title: `Пол камеры «${room.name}» (внутри контура стен)`,
    info: layers
      .filter((layer) => layer.inside)
      .map(({ name, mm }) => `${briefName(name)} ${mm} мм`)
      .join(' · '),
  };
}

/** The short name of a layer: "Плита пола" for "Плита пола, бетон B25, …". */
function briefName(name: string): string {
  return name.split(',')[0]!.split(' — ')[0]!;
}

function baseBoxes(
  canopy: CanopyDesign,
  build: BuildSettings,
  index: number,
  room: RoomOnGrid,
  { heated }: RoomPanels,
  layers: readonly FloorLayer[],
): ModelElement[] {
  const { plinth, ground, base, earth } = canopy;
  const rects = groundRects(canopy);
  const inset = (side: OuterWall['side']) =>
    plinth && !hasNeighbourAt(rects, index, side) ? plinth.wallM : 0;
  const [left, right, near, far] = [inset('x-'), inset('x+'), inset('y-'), inset('y+')];
  const rect = { x: room.x + left, y: room.y + near, l: room.l - left - right, w: room.w - near - far };
  const [film, blinding, sand] = layers.filter((layer) => !layer.inside) as [
    FloorLayer,
    FloorLayer,
    FloorLayer,
  ];
  const top = -floorInsideM(layers) - film.mm / 1000;
  const blindingFoot = top - blinding.mm / 1000;
  const sandFoot = blindingFoot - sand.mm / 1000;
  const stripped = ground.z - build.topsoilMm / 1000;
  const under = `под камерой «${room.name}»`;
  const boxes: ModelElement[] = [
    {
      ...box(rect, blindingFoot, top),
      layer: 'curb',
      tone: heated ? 'heat' : 'concrete',
      title: `Подбетонка ${under}`,
      info: `${blinding.name} · в контуре цоколя · всего ${numFixed(base.m3, 1)} м³`,
    },
    {
      ...box(rect, sandFoot, blindingFoot),
      layer: 'curb',
      tone: 'sand',
      title: `Песчаная подушка ${under}`,
      info: `${sand.name} · всего ${numFixed(base.sandM3, 1)} м³`,
    },
  ];
  if (sandFoot > stripped + 0.01) {
    boxes.push({
      ...box(rect, stripped, sandFoot),
      layer: 'curb',
      tone: 'fill',
      title: `Обратная отсыпка ПГС ${under}`,
      info: `слоями 0,2–0,3 м с уплотнением, Kупл ≥ 0,95 · всего ${numFixed(earth.fillM3, 1)} м³`,
    });
  }
  return boxes;
}

/** The plinth under the outer walls: it stands inside their outer face. */
export function plinthElements(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  const { plinth, ground } = canopy;
  if (!plinth) return [];
  const { wallM, footM, footH, retaining, concreteM3 } = plinth;
  const rooms = canopyPlanRects(canopy);
  const footTop = ground.bottom + footH;
  const mm = (metres: number) => numFixed(metres * 1000, 0);
  return outerWallOutline(groundRects(canopy)).flatMap((wall): ModelElement[] => {
    const room = rooms[wall.chamber];
    if (!room) return []; // one beside the canopy has its own
    const { floorMm, heated } = panelsOf(canopy, room, wall.chamber);
    const top = -floorInsideM(floorLayers(build, floorMm, heated));
    const spread = (footM - wallM) / 2;
    return [
      {
        ...box(stripAlong(wall, 0, wallM), footTop, top),
        layer: 'foundations',
        tone: 'concrete',
        title: `Цоколь${retaining ? ' (подпорная стенка засыпки)' : ''}`,
        info: `стенка ${mm(wallM)} мм · верх ${numFixed(top, 3)} — низ стеновых панелей · земля ${numFixed(ground.z, 3)} · всего ${numFixed(concreteM3, 1)} м³ бетона`,
      },
      {
        ...box(stripAlong(wall, -spread, wallM + spread), ground.bottom, footTop),
        layer: 'foundations',
        tone: 'concrete',
        title: 'Подошва цоколя',
        info: `${mm(footM)}×${mm(footH)} мм · низ ${numFixed(ground.bottom, 3)}`,
      },
    ];
  });
}

/** A strip along an outer wall, between two distances from its face into the room. */
function stripAlong({ a, b, side }: OuterWall, from: number, to: number): RectOnGrid {
  const width = to - from;
  const start = side.endsWith('-') ? from : -to;
  if (side.startsWith('y')) return { x: a.x, y: a.y + start, l: b.x - a.x, w: width };
  return { x: a.x + start, y: a.y, l: width, w: b.y - a.y };
}

const ANGLE = ANGLES['63×5'];

/** The beams that ceilings lie on, and what they hang on. */
export function hangerElements(canopy: CanopyDesign): ModelElement[] {
  return canopyHangerLines(canopy).flatMap((line): ModelElement[] => {
    const { chamber, contour, x1, y1, x2, y2, at, beam } = line;
    const level = hungCeilingAt(canopy, line);
    const hangerM = canopy.H - level;
    const length = Math.hypot(x2 - x1, y2 - y1);
    const hangerTitle = contour
      ? 'Подвес общего потолка 2∟63×5 из узла нижнего пояса'
      : `Подвес 2∟63×5, камера «${chamber}»`;
    return [
      {
        kind: 'bar',
        a: [x1, y1, level],
        b: [x2, y2, level],
        w: 0.12,
        layer: 'hangers',
        title: contour
          ? 'Общий потолок: спаренный уголок 2∟63×5 под нижним поясом фермы'
          : `Балка подвесного потолка, камера «${chamber}»`,
        info: `${beam} · L = ${numFixed(length)} м`,
      },
      ...at.map((share): ModelElement => {
        const [x, y] = [x1 + share * (x2 - x1), y1 + share * (y2 - y1)];
        const foot: ModelPoint = [x, y, level];
        return {
          kind: 'bar',
          a: foot,
          b: [x, y, canopy.H],
          w: 0.063,
          layer: 'hangers',
          title: hangerTitle,
          info: `L = ${numFixed(hangerM)} м · ${roundTo(hangerM * 2 * ANGLE.mass, 1)} кг`,
        };
      }),
    ];
  });
}
