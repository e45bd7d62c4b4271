import { type CanopyDesign, spanList, trussStepText } from '../../../../core/construction/canopy/canopy.ts';
import { roofTopM } from '../../../../core/construction/canopy/canopyGeometry.ts';
import { constructionItems, listedQuantities } from '../../../../core/construction/construction.ts';
import { type FrameDesign, frameStepText } from '../../../../core/construction/frames/frame.ts';
import { leastFreeM } from '../../../../core/construction/frames/frameRafters.ts';
import type { LoadRow } from '../../../../core/construction/steel/steelTables.ts';
import { int, numFixed } from '../../../../core/text/numbers.ts';
import { roomInText } from '../../../../core/text/words.ts';
import { SIZING_NOTE } from '../../sheets/construction.ts';
import type { TkpContext } from '../context.ts';
import { noteOf, pairs, paragraphs, type TablePart, type TkpPart, table } from '../parts.ts';

/** Canopy, frames and what both are made of. */
export function buildSection(c: TkpContext): TkpPart[] {
  const { construction, m, project } = c;
  const { canopy, frames } = construction;
  const items = constructionItems(m.chambers, project.build);
  const quantities = listedQuantities(items);
  const isNamed = canopy !== undefined || frames.length > 1;
  return [
    ...paragraphs(SIZING_NOTE),
    ...(canopy
      ? [canopyTable(canopy, project.build?.city ?? ''), loads('Нагрузки на навес (расчётные)', canopy.loads)]
      : []),
    ...frames.flatMap((frame) => frameTables(frame, isNamed ? `: ${roomInText(frame.name)}` : '')),
    table(
      'Состав строительной части',
      [
        ['Позиция', 38],
        ['Характеристика', 44],
        ['Кол.', 18, 'r'],
      ],
      items.map(({ title, spec }, i) => [title, spec, quantities[i]!]),
    ),
    ...noteOf(c, 'canopy'),
  ];
}

function canopyTable(canopy: CanopyDesign, city: string): TablePart {
  const { L, B, coveredArea, columns, trusses, rows, span, H, roofArea, steelKg } = canopy;
  const spans = rows?.length
    ? `неразрезные, пролёты ${spanList(canopy).map(one).join(' + ')}`
    : `пролёт ${one(span)}`;
  return pairs('Каркас навеса', [
    ['Город', city],
    ['Габарит по осям, м', `${one(L)} × ${one(B)}`],
    ['Площадь под навесом, м²', int(coveredArea)],
    ['Колонны, шт', int(columns)],
    ['Фермы', `${trusses} шт, ${spans} м, шаг ${trussStepText(canopy, one)} м`],
    ['Высота до низа ферм / в коньке, м', `${one(H)} / ${one(roofTopM(canopy))}`],
    ['Кровля по скату, м²', int(roofArea)],
    ['Металл, т', one(steelKg / 1000)],
  ]);
}

function frameTables(frame: FrameDesign, about: string): TablePart[] {
  const { geo, panel, frames, rafter, columns, column, purlin, purlinStep, foundations, steelKg } = frame;
  const isGable = geo.kind === 'gable';
  const footings = foundations.filter(({ qty }) => qty > 0);
  return [
    pairs(`Каркас здания${about}`, [
      ['Габарит по внутреннему контуру, м', `${one(geo.L)} × ${one(geo.W)}`],
      [
        'Чистая высота, м',
        `${one(geo.low)} внизу, ${one(geo.high)} ${isGable ? 'в коньке' : 'вверху'}${rafter.truss ? `, до низа ферм ${one(leastFreeM(frame))}` : ''}`,
      ],
      [
        'Кровля',
        `${isGable ? 'двухскатная' : 'односкатная'}, сэндвич-панели ${panel.filler} ${panel.thicknessMm} мм, уклон ${one(geo.pct)} % (${one(geo.deg)}°)`,
      ],
      [
        'Рамы',
        `${frames.filter(({ kept }) => kept).length} шт, шаг ${frameStepText(frame, one)} м, ригель ${rafter.kind === 'truss' ? 'ферма ' : ''}${rafter.section}`,
      ],
      ['Колонны', columns > 0 ? `${columns} шт ${column.name}` : 'нет, опора на стены здания'],
      ['Прогоны', `${purlin.name}, шаг ${numFixed(purlinStep, 2)} м по скату`],
      [
        'Фундаменты',
        footings.map(({ mark, qty, B }) => `${mark}: ${qty} шт, ${one(B)} × ${one(B)} м`).join('; ') || 'нет',
      ],
      ['Металл, т', one(steelKg / 1000)],
    ]),
    loads(`Нагрузки${about} (расчётные)`, frame.loads, [
      'Кровельная панель',
      `${int(panel.qKgf)} кгс/м²`,
      `несущая способность при шаге прогонов ${numFixed(purlinStep, 2)} м: ${int(panel.allowKgf)} кгс/м²`,
    ]),
  ];
}

function loads(title: string, rows: readonly LoadRow[], ...more: readonly string[][]): TablePart {
  return table(
    title,
    [
      ['Нагрузка', 40],
      ['q, кПа', 15, 'r'],
      ['Примечание', 45],
    ],
    [...rows.map(({ name, design, note }) => [name, numFixed(design, 2), note]), ...more],
  );
}

function one(value: number): string {
  return numFixed(value, 1);
}
