// Canopy and frames in a few lines, as the construction sheet and its customer read them.
import { type CanopyDesign, spanList, trussStepText } from '../../../core/construction/canopy/canopy.ts';
import { roofTopM } from '../../../core/construction/canopy/canopyGeometry.ts';
import { type FrameDesign, frameStepText } from '../../../core/construction/frames/frame.ts';
import { leastFreeM } from '../../../core/construction/frames/frameRafters.ts';
import type { FrameSupportDelta } from '../../../core/construction/frames/frames.ts';
import type { LoadRow } from '../../../core/construction/steel/steelTables.ts';
import type { WallId } from '../../../core/records.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { int, numFixed } from '../../../core/text/numbers.ts';
import { plural } from '../../../core/text/words.ts';

export type TextRow = readonly [title: string, text: string];

export function canopyRows(canopy: CanopyDesign): TextRow[] {
  const { L, B, coveredArea, columns, trusses, rows, span, H, roofArea, steelKg } = canopy;
  const spans = rows?.length
    ? ` на средних колоннах, пролёты ${spanList(canopy).map(one).join(' + ')}`
    : ` пролётом ${one(span)}`;
  return [
    ['Габарит по осям', `${one(L)} × ${one(B)} м, площадь под навесом ${int(coveredArea)} м²`],
    [
      'Колонны и фермы',
      `${columnsText(columns)}, ${trusses} ${plural(trusses, 'ферма', 'фермы', 'ферм')}${spans} м с шагом ${trussStepText(canopy, one)} м`,
    ],
    ['Высота', `до низа ферм ${one(H)} м, в коньке ${one(roofTopM(canopy))} м`],
    ['Кровля', `${int(roofArea)} м² по скату`],
    ['Металл', tonnes(steelKg)],
  ];
}

export function frameRows(frame: FrameDesign, saved: FrameSupportDelta | undefined): TextRow[] {
  const { geo, panel, rafter, column, columns, purlin, purlinStep, foundations, steelKg } = frame;
  const isGable = geo.kind === 'gable';
  const kept = frame.frames.filter((line) => line.kept).length;
  const framesLeftOut = wallsText(frame.frames.filter((line) => !line.kept).map(({ wall }) => wall));
  const columnsLeftOut = wallsText(frame.rows.filter(({ onWall }) => onWall).map(({ wall }) => wall));
  const footings = foundations.filter(({ qty }) => qty > 0);
  return [
    [
      'Габарит',
      `${one(geo.L)} × ${one(geo.W)} м по внутреннему контуру, чистая высота ${one(geo.low)} м внизу и ${one(geo.high)} м ${isGable ? 'в коньке' : 'вверху'}${rafter.truss ? `, до низа ферм ${one(leastFreeM(frame))} м` : ''}`,
    ],
    [
      'Кровля',
      `${isGable ? 'двухскатная' : 'односкатная'} из сэндвич-панелей ${panel.filler} ${panel.thicknessMm} мм, уклон ${one(geo.pct)} % (${one(geo.deg)}°)`,
    ],
    [
      'Рамы',
      `${kept} ${plural(kept, 'рама', 'рамы', 'рам')} с шагом ${frameStepText(frame, one)} м, ригель ${rafter.kind === 'truss' ? 'ферма ' : ''}${rafter.section}${framesLeftOut && `; у стены ${framesLeftOut} рамы нет, прогоны на опорных столиках`}`,
    ],
    [
      'Колонны',
      columns > 0
        ? `${columnsText(columns)} ${column.name} в стаканных фундаментах${columnsLeftOut && `; у стены ${columnsLeftOut} колонн нет, ригели на опорных столиках`}`
        : 'нет: каркас опирается на стены здания',
    ],
    ['Прогоны', `${purlin.name} с шагом ${numFixed(purlinStep, 2)} м по скату`],
    [
      'Фундаменты',
      footings.map(({ mark, qty, B }) => `${mark}: ${qty} шт, ${one(B)} × ${one(B)} м`).join('; ') || 'нет',
    ],
    ['Металл', tonnes(steelKg)],
    ...(saved ? [['Опора на здание', savedText(saved)] as const] : []),
  ];
}

export function loadTextRows(loads: readonly LoadRow[]): TextRow[] {
  return loads.map(({ name, design, note }) => [
    name,
    `${numFixed(design, 2)} кПа${note ? `: ${note}` : ''}`,
  ]);
}

export function roofPanelRow({ panel, purlinStep }: FrameDesign): TextRow {
  return [
    'Кровельная панель',
    `расчётная нагрузка ${int(panel.qKgf)} кгс/м², несущая способность при шаге прогонов ${numFixed(purlinStep, 2)} м: ${int(panel.allowKgf)} кгс/м²`,
  ];
}

function savedText({ supports, columns, foundations, steelKg, concreteM3 }: FrameSupportDelta): string {
  const brackets = plural(supports, 'опорный узел', 'опорных узла', 'опорных узлов');
  const instead = `${columns} ${plural(columns, 'колонны', 'колонн', 'колонн')} и ${foundations} ${plural(foundations, 'фундамента', 'фундаментов', 'фундаментов')}`;
  return `${supports} ${brackets} на анкерах вместо ${instead}: меньше на ${tonnes(steelKg)} металла и ${one(concreteM3)} м³ бетона. Несущую способность стены подтверждает обследование.`;
}

function columnsText(n: number): string {
  return `${n} ${plural(n, 'колонна', 'колонны', 'колонн')}`;
}

function wallsText(walls: readonly (WallId | undefined)[]): string {
  return walls.flatMap((wall) => (wall ? WALL_LETTERS[wall] : [])).join(' и ');
}

function tonnes(kg: number): string {
  return `${one(kg / 1000)} т`;
}

function one(value: number): string {
  return numFixed(value, 1);
}
