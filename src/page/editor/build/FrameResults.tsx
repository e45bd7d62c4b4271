import { type FrameDesign, frameStepText } from '../../../core/construction/frames/frame.ts';
import { axisLabel } from '../../../core/plan/building.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { translate } from '../../kit/texts/translate.ts';
import { FigureCards } from '../FigureCards.tsx';
import styles from './BuildResults.module.css';
import { tonnesText } from './buildSummary.ts';
import { FootingTable } from './FootingTable.tsx';
import { LoadTable, MemberTable } from './SteelTables.tsx';

interface FrameResultsProps {
  frame: FrameDesign;
  /** The results have a title, because there are results of other objects too. */
  isTitled: boolean;
}

export function FrameResults({ frame, isTitled }: FrameResultsProps) {
  const { name, steelKg, members, loads, foundations, supports } = frame;
  const title = translate('build.frameOf', { name });
  return (
    <section aria-label={title}>
      {isTitled && <h4 className={styles.heading}>{title}</h4>}
      <FigureCards figures={figuresOf(frame)} />
      <details open>
        <summary>Каркас · {tonnesText(steelKg)}</summary>
        <MemberTable members={members} />
        <ul>
          <li>{panelLine(frame)}</li>
          <li>{rowsLine(frame)}</li>
          {supports.rafter + supports.purlin > 0 && (
            <li>
              Опорные столики на стене существующего здания: под ригели {supports.rafter} шт, под прогоны{' '}
              {supports.purlin} шт. Анкеры и закладные — по расчёту после обследования стены.
            </li>
          )}
        </ul>
      </details>
      <details>
        <summary>Нагрузки на каркас, кПа</summary>
        <LoadTable loads={loads} />
      </details>
      {foundations.length > 0 && (
        <details>
          <summary>Фундаменты стаканного типа под колонны каркаса</summary>
          <FootingTable footings={foundations} />
        </details>
      )}
    </section>
  );
}

function figuresOf(frame: FrameDesign) {
  const { geo, bays, spans, span, steelKg, columns, supports } = frame;
  const brackets = supports.rafter + supports.purlin;
  return [
    { title: 'по внутреннему контуру', value: `${numFixed(geo.L, 1)} × ${numFixed(geo.W, 1)} м` },
    { title: 'шаг рам', value: `${bays} × ${frameStepText(frame, numFixed)} м` },
    { title: 'пролёт ригеля', value: `${spans} × ${numFixed(span, 1)} м` },
    { title: `металл, ${numFixed(steelKg / (geo.L * geo.W), 1)} кг/м²`, value: tonnesText(steelKg) },
    {
      title: `низ кровли внизу / ${geo.kind === 'gable' ? 'в коньке' : 'вверху'}`,
      value: `${numFixed(geo.low)} / ${numFixed(geo.high)} м`,
    },
    {
      title: brackets > 0 ? `колонн, опор на стену — ${brackets}` : 'колонн и фундаментов',
      value: `${columns} шт`,
    },
  ];
}

function panelLine({ panel, purlinStep }: FrameDesign): string {
  const { filler, thicknessMm, kgM2, qKgf, allowKgf, twoSpan } = panel;
  const scheme = twoSpan ? 'неразрезная схема' : 'однопролётная схема';
  return `Кровельная панель ${filler} ${thicknessMm} мм ≈ ${numFixed(kgM2, 1)} кг/м²: расчётный снег ${qKgf} кгс/м², несущая способность при шаге прогонов ${numFixed(purlinStep)} м по скату (${scheme}) — ${allowKgf} кгс/м².`;
}

function rowsLine({ rows, rafter }: FrameDesign): string {
  // Beside the high end of a truss a column reaches above its bottom chord.
  const column = rafter.truss ? 'колонна до отметки' : 'колонна до низа ригеля';
  const texts = rows.map(({ wall, onWall, colH }, i) => {
    const place = wall ? `у стены ${WALL_LETTERS[wall]}` : 'средний';
    const rest = onWall ? 'опора на стену здания' : `${column} ${numFixed(colH)} м`;
    return `ось ${axisLabel(i)} — ${place}, ${rest}`;
  });
  return `Ряды колонн по скату: ${texts.join('; ')}.`;
}
