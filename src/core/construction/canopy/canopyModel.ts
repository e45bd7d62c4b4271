// The canopy as a 3D model, in its own directions (`canopyGeometry.ts`).
import type { ModelElement, ModelPoint } from '../../plan/modelElement.ts';
import type { BuildSettings } from '../../records.ts';
import { numFixed } from '../../text/numbers.ts';
import { usableBuild } from '../buildSettings.ts';
import { footingOfRow, PEDESTAL_COVER_M } from '../ground/footings.ts';
import type { SectionBrief } from '../steel/sections.ts';
import { AXIS_END_M, axisBar, barLength, footingBoxes, member } from '../steel/steelModel.ts';
import type { CanopyDesign } from './canopy.ts';
import {
  bracedBays,
  canopyAxes,
  canopyPurlins,
  canopyRoofPlanes,
  purlinOffset,
  roofLineAt,
  toCanopyAxes,
} from './canopyGeometry.ts';
import { canopyRoomElements, hangerElements, plinthElements } from './canopyRoomsModel.ts';
import { trussBars, trussLine } from './trussBars.ts';

/**
 * The canopy in 3D: axes, footings with their columns, trusses, purlins, roof, bracing, rooms, plinth and hangers, in
 * this order.
 */
export function canopyModel(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  const settings = usableBuild(build);
  return [
    ...axisLines(canopy, settings),
    ...columnsOnFootings(canopy),
    ...trusses(canopy, settings),
    ...purlins(canopy, settings),
    ...roofFaces(canopy, settings),
    ...bracing(canopy, settings),
    ...canopyRoomElements(canopy, settings),
    ...plinthElements(canopy, settings),
    ...hangerElements(canopy),
  ];
}

/** A point in plan metres as it lies in the model of the canopy. */
export function toCanopyPoint(
  canopy: CanopyDesign,
  build: BuildSettings,
  [px, py, z]: ModelPoint,
): ModelPoint {
  const { x0, y0 } = canopy.plan;
  const { offsetM } = usableBuild(build);
  const { x, y } = toCanopyAxes(canopy, px - x0 + offsetM, py - y0 + offsetM);
  return [x, y, z];
}

/** Elements in plan metres, such as coolers and units, as they stand in the model of the canopy. */
export function toCanopyElements(
  canopy: CanopyDesign,
  build: BuildSettings,
  elements: readonly ModelElement[],
): ModelElement[] {
  const turned = (point: ModelPoint) => toCanopyPoint(canopy, build, point);
  return elements.map((element): ModelElement => {
    if (element.kind === 'bar') return { ...element, a: turned(element.a), b: turned(element.b) };
    if (element.kind === 'face') return { ...element, pts: element.pts.map(turned) };
    const [a, b] = [turned(element.min), turned(element.max)];
    const corner = (pick: (...values: number[]) => number): ModelPoint => [
      pick(a[0], b[0]),
      pick(a[1], b[1]),
      pick(a[2], b[2]),
    ];
    return { ...element, min: corner(Math.min), max: corner(Math.max) };
  });
}

function axisLines(canopy: CanopyDesign, { overhangM }: BuildSettings): ModelElement[] {
  const { L, B, ground } = canopy;
  const out = overhangM + AXIS_END_M;
  const { x, y } = canopyAxes(canopy);
  const line = (name: string, [x1, y1]: number[], [x2, y2]: number[]) =>
    axisBar(name, [x1!, y1!, ground.z], [x2!, y2!, ground.z]);
  return [
    ...x.map(({ name, at }) => line(name, [at, -out], [at, B + out])),
    ...y.map(({ name, at }) => line(name, [-out, at], [L + out, at])),
  ];
}

function columnsOnFootings(canopy: CanopyDesign): ModelElement[] {
  const { H, ground, foundations, design } = canopy;
  const { column } = design;
  const axes = canopyAxes(canopy);
  return axes.x.flatMap(({ name: number, at: x }) =>
    axes.y.flatMap(({ name: letter, at: y }, row): ModelElement[] => {
      const axis = `${number}/${letter}`;
      const footing = footingOfRow(foundations, row, axes.y.length);
      const { B, hPlate, bColumn, concreteM3, rebarKg } = footing;
      const top = ground.z - PEDESTAL_COVER_M;
      const plate = `${numFixed(B, 1)}×${numFixed(B, 1)}×${numFixed(hPlate)}`;
      const pedestal = `${numFixed(bColumn, 1)}×${numFixed(bColumn, 1)}`;
      const embed = numFixed(column.embed);
      const bar = member(column, [x, y, top - column.embed], [x, y, H], {
        layer: 'columns',
        title: `Колонна К1, ось ${axis}`,
      });
      return [
        ...footingBoxes(footing, [x, y, ground.z], axis, {
          plate: `подошва ${plate} м · бетон ${numFixed(concreteM3)} м³ · арматура ${rebarKg} кг`,
          pedestal: `${pedestal} м, стакан под колонну ${column.name} на глубину ${embed} м`,
        }),
        { ...bar, info: `${bar.info} · заделка в стакан ${embed} м` },
      ];
    }),
  );
}

function trusses(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  const { B, H, spans, rows, design } = canopy;
  const { bars, span, consoleM } = trussBars(canopy, build);
  const { x: xAxes, y: yAxes } = canopyAxes(canopy);
  const chordAt = (y: number) => roofLineAt(canopy, build, y);
  // The trusses of all axes are alike: one is worked out and stands on each.
  const one = Array.from({ length: spans }, (_, k) => {
    const bar = (section: SectionBrief, mark: string, [y1, z1]: number[], [y2, z2]: number[]) =>
      member(section, [0, y1!, z1!], [0, y2!, z2!], { layer: 'trusses', title: mark });
    const start = k * span;
    const parts = bars.map(({ mark, section, u1, z1, u2, z2 }) =>
      bar(section, mark, [start + u1, H + z1], [start + u2, H + z2]),
    );
    const console = (y1: number, y2: number) =>
      bar(design.truss.top, 'консоль В1', [y1, chordAt(y1)], [y2, chordAt(y2)]);
    if (consoleM > 0 && k === 0) parts.push(console(-consoleM, 0));
    if (consoleM > 0 && k === spans - 1) parts.push(console(B, B + consoleM));
    return parts;
  });
  return xAxes.flatMap(({ name, at: x }, i) =>
    one.flatMap((parts, k) => {
      const [from, to] = rows ? [yAxes[0]!, yAxes.at(-1)!] : [yAxes[k]!, yAxes[k + 1]!];
      const truss = `Ферма Ф1, ось ${name}, пролёт ${from.name}–${to.name} — `;
      const onAxis = ([, y, z]: ModelPoint): ModelPoint => [x, y, z];
      return parts.map((bar) => ({
        ...bar,
        a: onAxis(bar.a),
        b: onAxis(bar.b),
        title: truss + bar.title,
        group: `t-${i}-${k}`,
      }));
    }),
  );
}

function purlins(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  const { purlin } = canopy.design;
  const [from, to] = [-build.overhangM, canopy.L + build.overhangM];
  const rise = purlinOffset(canopy) - purlin.h / 2000;
  return canopyPurlins(canopy, build).map((y, i) => {
    const z = roofLineAt(canopy, build, y) + rise;
    return member(purlin, [from, y, z], [to, y, z], { layer: 'purlins', title: `Прогон П1, ряд ${i + 1}` });
  });
}

function roofFaces(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  const { L, B, roofArea } = canopy;
  const { overhangM: o } = build;
  const offset = purlinOffset(canopy);
  const planes = canopyRoofPlanes(canopy, build);
  return planes.map((plane, i): ModelElement => {
    const from = i === 0 ? -o : plane.from;
    const to = i === planes.length - 1 ? B + o : plane.to;
    const low = (i === 0 ? roofLineAt(canopy, build, from) : plane.zFrom) + offset;
    const high = (to > B ? roofLineAt(canopy, build, to) : plane.zTo) + offset;
    const slopeM = Math.hypot(to - from, high - low);
    return {
      kind: 'face',
      pts: [
        [-o, from, low],
        [L + o, from, low],
        [L + o, to, high],
        [-o, to, high],
      ],
      layer: 'roof',
      tone: 'roof',
      title: 'Кровля — профлист',
      info: `скат ${numFixed(L + 2 * o, 1)} × ${numFixed(slopeM)} м · всего ${numFixed(roofArea, 0)} м²`,
    };
  });
}

const STRUT = '□80×4';
const CROSS = '∟90×7';
/** The crosses between columns begin so far above the ground. */
const CROSS_FOOT_M = 0.3;

function bracing(canopy: CanopyDesign, build: BuildSettings): ModelElement[] {
  const { L, B, H, crossed, spans, ground } = canopy;
  const xAt = canopyAxes(canopy).x.map(({ at }) => at);
  const bar = (title: string, section: string, a: ModelPoint, b: ModelPoint): ModelElement => ({
    kind: 'bar',
    a,
    b,
    w: 0.08,
    layer: 'bracing',
    title,
    info: `${section} · L = ${numFixed(barLength(a, b))} м`,
  });
  const roof = bracedBays(canopy).flatMap((bay) => {
    const [x1, x2] = [xAt[bay]!, xAt[bay + 1]!];
    return canopyRoofPlanes(canopy, build).flatMap(({ from, to, zFrom, zTo }) => [
      bar('Связь по верхним поясам СГ1', CROSS, [x1, from, zFrom], [x2, to, zTo]),
      bar('Связь по верхним поясам СГ1', CROSS, [x1, to, zTo], [x2, from, zFrom]),
    ]);
  });
  const low = ground.z + CROSS_FOOT_M;
  const columns = [0, B].flatMap((y, i) => {
    const [x1, x2] = [xAt[crossed[i]!]!, xAt[crossed[i]! + 1]!];
    return [
      bar('Вертикальная связь по колоннам СВ1', CROSS, [x1, y, low], [x2, y, H]),
      bar('Вертикальная связь по колоннам СВ1', CROSS, [x2, y, low], [x1, y, H]),
    ];
  });
  const { span, middle: underRidge } = trussLine(canopy, build);
  const struts = Array.from({ length: spans }, (_, k) => {
    const y = k * span + underRidge;
    return bar('Распорка по нижним поясам ферм', STRUT, [0, y, H], [L, y, H]);
  });
  return [...roof, ...columns, ...struts];
}
