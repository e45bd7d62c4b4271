// A frame as a 3D model, in the room's own plan (`frameGeometry.ts`).
import type { ModelElement, ModelPoint } from '../../plan/modelElement.ts';
import { roundMm } from '../../plan/rects.ts';
import type { WallId, WorkingChamber } from '../../records.ts';
import { pointsOf, type RoofGeometry, roofGeom, wallPolygon } from '../../room/roof.ts';
import { WALL_LETTERS, WALLS, wallLen } from '../../room/surfaces.ts';
import { numFixed, roundTo } from '../../text/numbers.ts';
import { PEDESTAL_COVER_M } from '../ground/footings.ts';
import { AXIS_END_M, axisBar, footingBoxes, member, plainMember } from '../steel/steelModel.ts';
import type { FrameDesign } from './frame.ts';
import {
  type ColumnSpot,
  type FrameGeometry,
  frameGeometry,
  isAt,
  type SupportSpot,
} from './frameGeometry.ts';

/** Axes, footings, columns, rafters, purlins, brackets, walls, roof and floor, in this order. */
export function frameElements(design: FrameDesign, chamber: WorkingChamber): ModelElement[] {
  const geometry = frameGeometry(design, chamber);
  const roof = roofGeom(chamber.input.room, chamber.input.roof);
  const model: Model = {
    design,
    geometry,
    roof,
    ground: design.ground.z,
    purlinM: design.purlin.h / 1000,
    panelM: design.panel.thicknessMm / 1000,
    at: (s, f, z) => [...geometry.P(s, f), z],
  };
  return [
    ...axes(model),
    ...geometry.columns.flatMap((spot) => columnElements(model, spot)),
    ...rafters(model),
    ...purlins(model),
    ...geometry.supports.map((spot) => bracket(model, spot)),
    ...WALLS.map((wall) => wallFace(model, wall)),
    ...roofFaces(model),
    floorBox(roof),
  ];
}

interface Model {
  design: FrameDesign;
  geometry: FrameGeometry;
  roof: RoofGeometry;
  /** Level of the ground. */
  ground: number;
  purlinM: number;
  /** Thickness of the roof panels. */
  panelM: number;
  at: (s: number, f: number, z: number) => ModelPoint;
}

function axes({ design, geometry, ground, at }: Model): ModelElement[] {
  const { S, F, frameNames, rowNames } = geometry;
  return [
    ...design.frames.map((frame, i) =>
      axisBar(frameNames[i]!, at(-AXIS_END_M, frame.at, ground), at(S + AXIS_END_M, frame.at, ground)),
    ),
    ...design.rows.map((row, i) =>
      axisBar(rowNames[i]!, at(row.at, -AXIS_END_M, ground), at(row.at, F + AXIS_END_M, ground)),
    ),
  ];
}

function columnElements({ design, geometry, ground }: Model, spot: ColumnSpot): ModelElement[] {
  const { x, y, frame, row, mark } = spot;
  const { column, foundations } = design;
  const axis = `${geometry.frameNames[frame]}/${geometry.rowNames[row]}`;
  const footing = foundations.find((one) => one.mark === mark) ?? foundations[0];
  const foot: ModelPoint = [x, y, ground - PEDESTAL_COVER_M - column.embed];
  const top: ModelPoint = [x, y, design.rows[row]!.colH];
  const bar = plainMember(column, foot, top, { layer: 'columns', title: `Колонна К1, ось ${axis}` });
  if (!footing) return [bar];
  const { B, hPlate, concreteM3 } = footing;
  const plate = `${numFixed(B, 1)}×${numFixed(B, 1)}×${numFixed(hPlate)}`;
  const texts = {
    plate: `подошва ${plate} м · бетон ${numFixed(concreteM3)} м³`,
    pedestal: `стакан под колонну ${column.name} на ${numFixed(column.embed)} м`,
  };
  return [...footingBoxes({ ...footing, mark }, [x, y, ground], axis, texts), bar];
}

function rafters(model: Model): ModelElement[] {
  return model.design.rafter.kind === 'truss' ? trusses(model) : beams(model);
}

function trusses({ design, geometry, at }: Model): ModelElement[] {
  return design.frames.flatMap((frame, i) =>
    (frame.kept ? geometry.trusses : []).flatMap(({ from, z, bars }) =>
      bars.map(({ mark, section, u1, z1, u2, z2 }) =>
        member(section, at(from + u1, frame.at, z + z1), at(from + u2, frame.at, z + z2), {
          layer: 'trusses',
          title: `Ригель рамы ${geometry.frameNames[i]} — ферма, ${mark}`,
          group: `r-${i}`,
        }),
      ),
    ),
  );
}

/** A beam bends over the ridge and over every row of columns. */
function beams({ design, geometry, purlinM, at }: Model): ModelElement[] {
  const { S, hAt, frameNames } = geometry;
  const { rafter, geo, rows, frames } = design;
  const breaks = [0, ...(geo.kind === 'gable' ? [S / 2] : []), ...rows.map((row) => row.at), S];
  const places = [...new Set(breaks.map(roundMm))].sort((a, b) => a - b);
  const middle = (s: number) => hAt(s) - purlinM - rafter.depth / 2;
  return frames.flatMap((frame, i) =>
    (frame.kept ? places.slice(1) : []).map((q, k): ModelElement => {
      const p = places[k]!;
      const [a, b] = [at(p, frame.at, middle(p)), at(q, frame.at, middle(q))];
      const length = Math.hypot(q - p, middle(q) - middle(p));
      return {
        kind: 'bar',
        a,
        b,
        w: rafter.depth,
        layer: 'trusses',
        title: `Ригель рамы ${frameNames[i]}`,
        info: `${rafter.section} · L = ${numFixed(length)} м`,
        mass: roundTo(rafter.mass / (places.length - 1), 1),
        group: `r-${i}`,
      };
    }),
  );
}

function purlins({ design, geometry, purlinM, at }: Model): ModelElement[] {
  const { F, hAt } = geometry;
  const { purlin, purlinAt } = design;
  return purlinAt.map((s, i) => {
    const z = hAt(s) - purlinM / 2;
    return plainMember(purlin, at(s, 0, z), at(s, F, z), { layer: 'purlins', title: `Прогон ${i + 1}` });
  });
}

/** A bracket stands out of its wall into the room. */
function bracket({ geometry, purlinM, at }: Model, spot: SupportSpot): ModelElement {
  const { S, F, hAt, freeAt } = geometry;
  const { s, f, kind, wall } = spot;
  const out = (from: number): [number, number] => (isAt(from, 0) ? [from, from + 0.25] : [from - 0.25, from]);
  const wide = (centre: number, width: number, end: number): [number, number] => [
    Math.max(0, centre - width / 2),
    Math.min(end, centre + width / 2),
  ];
  const rafter = kind === 'rafter';
  const top = rafter ? freeAt(s) : hAt(s) - purlinM;
  const [[s0, s1], [f0, f1]] = rafter ? [out(s), wide(f, 0.3, F)] : [wide(s, 0.2, S), out(f)];
  return {
    kind: 'box',
    min: at(s0, f0, top - (rafter ? 0.3 : 0.2)),
    max: at(s1, f1, top),
    layer: 'bracing',
    tone: 'concrete',
    title: rafter ? 'Опорный столик ОС1 под ригель' : 'Опорный столик ОС2 под прогон',
    info: `на стене здания ${WALL_LETTERS[wall]}; анкеры — по расчёту после обследования стены`,
  };
}

function wallFace({ geometry, roof, ground, panelM }: Model, wall: WallId): ModelElement {
  const letter = WALL_LETTERS[wall];
  if (!geometry.existing(wall)) {
    return {
      kind: 'face',
      pts: wallPolygon(roof, wall),
      layer: 'chambers',
      tone: 'chilled',
      title: `Стена ${letter}`,
      info: `сэндвич-панели ${numFixed(geometry.t(wall) * 1000, 0)} мм`,
    };
  }
  const pointAt = pointsOf(roof, wall);
  const corner = (along: number, z: number): ModelPoint => {
    const { x, y } = pointAt(along);
    return [x, y, z];
  };
  const [from, to] = [-1.5, wallLen(wall, { length: roof.L, width: roof.W }) + 1.5];
  const top = roof.maxH + panelM + 1.2;
  return {
    kind: 'face',
    pts: [corner(from, ground), corner(to, ground), corner(to, top), corner(from, top)],
    layer: 'chambers',
    tone: 'concrete',
    title: `Стена существующего здания ${letter}`,
    info: 'панели не ставятся; кровля примыкает без свеса',
  };
}

function roofFaces({ design, geometry, roof, panelM, at }: Model): ModelElement[] {
  const { S, F, hAt, sWalls, fWalls, t, overhang } = geometry;
  const beyond = (wall: WallId) => t(wall) + overhang(wall);
  const [s0, s1] = [-beyond(sWalls[0]), S + beyond(sWalls[1])];
  const [f0, f1] = [-beyond(fWalls[0]), F + beyond(fWalls[1])];
  const face = (title: string, a: number, b: number): ModelElement => {
    const corner = (s: number, f: number) => at(s, f, hAt(s) + panelM / roof.cos);
    return {
      kind: 'face',
      pts: [corner(a, f0), corner(b, f0), corner(b, f1), corner(a, f1)],
      layer: 'roof',
      tone: 'roof',
      title,
      info: `кровельные сэндвич-панели ${design.panel.thicknessMm} мм, уклон ${numFixed(roof.pct, 1)} % (${numFixed(roof.deg, 1)}°)`,
    };
  };
  if (roof.kind !== 'gable') return [face('Кровля', s0, s1)];
  return [face('Скат кровли 1', s0, S / 2), face('Скат кровли 2', S / 2, s1)];
}

function floorBox({ L, W }: RoofGeometry): ModelElement {
  return {
    kind: 'box',
    min: [0, 0, -0.2],
    max: [L, W, 0],
    layer: 'floor',
    tone: 'floor',
    title: 'Пол',
    info: `${numFixed(L * W, 1)} м²`,
  };
}
