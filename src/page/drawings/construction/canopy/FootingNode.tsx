import { PEDESTAL_COVER_M } from '../../../../core/construction/ground/footings.ts';
import { numFixed } from '../../../../core/text/numbers.ts';
import { DimLine } from '../../sheet/DimLine.tsx';
import { type Dim, dimLayout } from '../../sheet/dimensions.ts';
import { Leaders } from '../../sheet/Leaders.tsx';
import { LevelMark } from '../../sheet/LevelMark.tsx';
import { levelBox } from '../../sheet/levels.ts';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetText } from '../../sheet/SheetText.tsx';
import { mmText, pickScale } from '../../sheet/scale.ts';
import { STEEL_FILL } from '../colours.ts';
import { ifSized } from '../footingRows.ts';
import { Block, FootingCut, Ground, type SectionPlace } from '../section.tsx';
import type { CanopyView } from './canopyView.ts';

/** Where the node ends on the right, and the lowest line of its texts. */
const RIGHT = 168;

/** Node 1: a column in its footing. */
export function FootingNode({ view: { canopy, build } }: { view: CanopyView }) {
  const { ground, design, foundations } = canopy;
  const { column } = design;
  const footing = foundations[0]!;
  const { mark, B, bColumn, hPlate, depth, concreteM3, qty } = footing;
  const scale = Math.max(25, pickScale(Math.max(B + 1.4, depth + 1.3), 100));
  const perM = 1000 / scale;
  const centre = 36 + (B / 2 + 0.5) * perM;
  const place: SectionPlace = {
    scale,
    perM,
    x: (across) => centre + across * perM,
    y: (z) => 26 + perM - (z - ground.z) * perM,
  };
  const { x, y } = place;
  const g = ground.z;
  const bottom = g - depth;
  const columnM = column.h / 1000;
  const top = g + 0.9;
  const right = x(B / 2 + 0.5) + 2;
  const levels = [
    { z: g, note: 'земля' },
    { z: bottom, note: 'подошва' },
  ];
  const socket = g - PEDESTAL_COVER_M - column.embed;
  const upright = (across: number, from: number, to: number) => {
    return { x1: x(across), y1: y(from), x2: x(across), y2: y(to) };
  };
  const level = (width: number, at: number) => {
    return { x1: x(-width / 2), y1: y(at), x2: x(width / 2), y2: y(at) };
  };
  const pedestal = g - PEDESTAL_COVER_M;
  const dims: Dim[] = [
    { ...level(B, bottom), off: 9, text: mmText(B) },
    { ...level(bColumn, pedestal), off: -0.35 * perM, size: 2.2, text: mmText(bColumn) },
    { ...upright(-B / 2, bottom, bottom + hPlate), off: -6, size: 2.2, text: mmText(hPlate) },
    { ...upright(columnM / 2, socket, pedestal), off: 0.2 * perM, size: 2.2, text: mmText(column.embed) },
  ];
  return (
    <>
      <SheetText x={(22 + RIGHT) / 2} y={16} size={TEXT_SIZES.m} anchor="middle">
        {`Узел 1. Фундамент ${mark} М 1:${scale}`}
      </SheetText>
      {[-1, 1].map((side) => {
        const ends = [side * (bColumn / 2), side * (B / 2 + 0.5)].sort((a, b) => a - b);
        return <Ground key={side} place={place} from={ends[0]!} to={ends[1]!} level={g} />;
      })}
      <FootingCut place={place} footing={footing} columnM={columnM} at={0} ground={g} embedM={column.embed} />
      <Block
        place={place}
        from={-columnM / 2}
        to={columnM / 2}
        bottom={socket}
        top={top}
        fill={STEEL_FILL}
        weight={LINE_WEIGHTS.main}
      />
      <BreakLine x={x(0)} y={y(top)} half={(columnM / 2) * perM + 1.5} />
      {dims.map((dim) => (
        <DimLine key={`${dim.text} ${dim.off}`} {...dim} />
      ))}
      {levels.map((level) => (
        <LevelMark key={level.note} {...level} x={right} y={y(level.z)} />
      ))}
      <Leaders
        leaders={[
          { x: x(0), y: y(g + 0.6), lines: [`Колонна К1 ${column.name}`] },
          {
            x: x(columnM / 2 + 0.04),
            y: y(socket + 0.15),
            lines: ['Замоноличивание B25', 'на мелком щебне'],
          },
          { x: x(B / 2 - 0.1), y: y(bottom - 0.05), lines: ['Подготовка B7,5 — 100'] },
        ]}
        taken={[
          { x: 20, y: 5, w: 395, h: 14 },
          ...dims.map((dim) => dimLayout(dim).box),
          ...levels.map((level) => levelBox(level, right, y(level.z), 'right')),
        ]}
        solid={[
          { x: x(-B / 2), y: y(g), w: B * perM, h: depth * perM },
          ...dims.map((dim) => dimLayout(dim).line),
        ]}
        inside={{ x: 22, y: 20, w: RIGHT - 22, h: 200 }}
      />
      <SheetText x={30} y={y(bottom) + 18} size={2.3} width={RIGHT - 30}>
        {`${mark}: бетон B20 F150, арматура A500С ~${build.rebarKgM3} кг/м³; ${ifSized(footing, `${numFixed(concreteM3)} м³/шт`)} × ${qty} шт.`}
      </SheetText>
    </>
  );
}

/** A break line: what is drawn goes on beyond it. */
export function BreakLine({ x, y, half }: { x: number; y: number; half: number }) {
  return (
    <path
      d={`M${x - half} ${y}H${x - 1}l.7 -1.4 .6 2.8 .7 -1.4H${x + half}`}
      fill="none"
      stroke={INK}
      strokeWidth={LINE_WEIGHTS.thin}
    />
  );
}
