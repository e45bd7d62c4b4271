import { barSummary } from '../../../../core/construction/canopy/trussBars.ts';
import type { TrussBar } from '../../../../core/construction/steel/trussLattice.ts';
import { clamp, numFixed, numShort, roundTo, sumOf } from '../../../../core/text/numbers.ts';
import { boxesOverlap, type ScreenBox } from '../../boxes.ts';
import { AxisLines } from '../../sheet/AxisLines.tsx';
import { DimChain } from '../../sheet/DimChain.tsx';
import { DimLine } from '../../sheet/DimLine.tsx';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetText } from '../../sheet/SheetText.tsx';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { mmText, pickScale } from '../../sheet/scale.ts';
import { sheetTextWidth } from '../../sheet/texts.ts';
import type { SectionPlace } from '../section.tsx';
import type { CanopyView } from './canopyView.ts';

/** Level of the supports on the sheet. */
const SUPPORTS_Y = 108;
const MARK_INK = '#1f4e8c';

/** The truss Ф1 with its bars. */
export function TrussDrawing({ view }: { view: CanopyView }) {
  const { canopy, build, truss, axes } = view;
  const { span, middle, top, bottom, depthAt, consoleM: o } = truss;
  const highest = Math.max(...top.map(({ z }) => z));
  const length = span + 2 * o + 0.6;
  const scale = Math.max(pickScale(length, 360), pickScale(highest + 0.6, 70));
  const perM = 1000 / scale;
  const x0 = 30 + (360 - length * perM) / 2 + (o + 0.3) * perM;
  const place: SectionPlace = {
    scale,
    perM,
    x: (u) => x0 + u * perM,
    y: (z) => SUPPORTS_Y - z * perM,
  };
  const { x, y } = place;
  // Every span has its own truss; over middle columns one reaches across all.
  const supports = canopy.rows ? axes.y : axes.y.slice(0, 2);
  const console = (from: number, to: number) => `M${x(from)} ${y(depthAt(from))}L${x(to)} ${y(depthAt(to))}`;
  const slopeAt = (top[3]!.u + top[4]!.u) / 2;
  // A ridge that stands aside on a column leaves the ends of different heights.
  const isUneven = build.roof === 'gable' && mmText(depthAt(span)) !== mmText(depthAt(0));
  const chain = { along: 'x', zero: x(0), perM } as const;
  return (
    <>
      <SheetTitle x={215} y={16} t="Ферма Ф1." scale={scale} />
      <AxisLines
        axes={supports.map(({ name, at }) => ({ name, at: x(at) }))}
        lines="upright"
        bubblesAt={SUPPORTS_Y + 30}
        end={y(highest + 0.4)}
      />
      {o > 0 && (
        <path
          d={console(0, -o) + console(span, span + o)}
          stroke={INK}
          strokeWidth={0.35}
          strokeDasharray="2 1"
          fill="none"
        />
      )}
      {build.roof === 'gable' && (
        <path d={`M${x(middle)} ${y(highest)}H${x(span)}`} stroke={INK} strokeWidth={LINE_WEIGHTS.thin} />
      )}
      <DimLine
        x1={x(span)}
        y1={y(0)}
        x2={x(span)}
        y2={y(highest)}
        off={o * perM + 9}
        size={2.2}
        text={mmText(highest)}
      />
      {isUneven && (
        <DimLine
          x1={x(span)}
          y1={y(0)}
          x2={x(span)}
          y2={y(depthAt(span))}
          off={o * perM + 4.5}
          size={2.2}
          text={mmText(depthAt(span))}
        />
      )}
      <DimChain {...chain} places={top.map(({ u }) => u)} from={y(highest)} at={y(highest) - 6} size={2} />
      <Bars view={view} place={place} />
      {supports.map(({ name, at }) => (
        <path
          key={name}
          d={`M${x(at)} ${SUPPORTS_Y + 0.6}l-2 3h4z`}
          fill="#fff"
          stroke={INK}
          strokeWidth={LINE_WEIGHTS.thin}
        />
      ))}
      <DimChain
        {...chain}
        places={supports.map(({ at }) => at)}
        from={SUPPORTS_Y + 4}
        at={SUPPORTS_Y + 16}
        wholeAt={SUPPORTS_Y + 23}
      />
      <DimChain {...chain} places={bottom} from={SUPPORTS_Y + 4} at={SUPPORTS_Y + 9} size={2.2} />
      <DimLine
        x1={x(0)}
        y1={y(0)}
        x2={x(0)}
        y2={y(depthAt(0))}
        off={-(o * perM + 5)}
        size={2.2}
        text={mmText(depthAt(0))}
      />
      <SheetText x={x(slopeAt)} y={y(depthAt(slopeAt)) - 2.5} size={2.5} anchor="middle" clear>
        {`i = ${numShort(build.slopePct)} %`}
      </SheetText>
      <SheetTable
        x={22}
        y={160}
        cols={[16, 40, 18, 24, 24]}
        head={['Марка', 'Сечение (ГОСТ 30245)', 'Кол., шт', 'Длина, м', 'Масса, кг']}
        rows={scheduleOf(view)}
      />
      <NotesBlock x={150} y={166} lines={notesOf(view)} />
    </>
  );
}

interface MarkedBar extends TrussBar {
  path: string;
  /** Place where its mark begins; bars in a row share some. */
  label?: { x: number; y: number };
}

const MARK_SIZE = 2.3;

/** Bars as thick as they are, with their marks where there is room. */
function Bars({ view, place }: { view: CanopyView; place: SectionPlace }) {
  const bars = view.truss.bars.map((bar, i) => markedBar(bar, i, place));
  const occupied: ScreenBox[] = [];
  const labels = bars.flatMap(({ path, mark, label }) => {
    if (!label) return [];
    const box = {
      x: label.x,
      y: label.y - 0.8 * MARK_SIZE,
      w: sheetTextWidth(mark, MARK_SIZE),
      h: MARK_SIZE,
    };
    if (occupied.some((other) => boxesOverlap(box, other, 0.3))) return [];
    occupied.push(box);
    return [{ path, mark, ...label }];
  });
  return (
    <>
      <g fill="none" stroke={INK}>
        {bars.map(({ path, section }) => (
          <path
            key={path}
            d={path}
            strokeWidth={clamp((section.h / 1000) * place.perM, 0.35, 2.2)}
            strokeOpacity={0.25}
          />
        ))}
        <path d={bars.map(({ path }) => path).join('')} strokeWidth={0.35} />
      </g>
      {labels.map(({ path, mark, ...at }) => (
        <SheetText key={path} {...at} size={MARK_SIZE} ink={MARK_INK} clear>
          {mark}
        </SheetText>
      ))}
    </>
  );
}

function markedBar(bar: TrussBar, i: number, { x, y }: SectionPlace): MarkedBar {
  const path = `M${x(bar.u1)} ${y(bar.z1)}L${x(bar.u2)} ${y(bar.z2)}`;
  const cx = x((bar.u1 + bar.u2) / 2) - sheetTextWidth(bar.mark, MARK_SIZE) / 2;
  const cy = y((bar.z1 + bar.z2) / 2);
  const marked = { ...bar, path };
  // Beside a bar shorter than its mark stand others.
  if (Math.hypot(x(bar.u2) - x(bar.u1), y(bar.z2) - y(bar.z1)) < sheetTextWidth(bar.mark, MARK_SIZE))
    return marked;
  if (bar.mark === 'В1') return i % 4 === 1 ? { ...marked, label: { x: cx, y: cy - 1.8 } } : marked;
  if (bar.mark === 'Н1') return i % 3 === 0 ? { ...marked, label: { x: cx, y: cy + 3.5 } } : marked;
  return { ...marked, label: { x: bar.mark === 'С1' ? x(bar.u1) + 1.2 : cx, y: cy + 0.8 } };
}

/** What the bars weigh adds up to the truss: gussets take the rounding. */
function scheduleOf({ truss, canopy }: CanopyView): (string | number)[][] {
  const { mass } = canopy.design.truss;
  const bars = barSummary(truss).map((row) => ({ ...row, kg: roundTo(row.massKg, 1) }));
  return [
    ...bars.map(({ mark, section, count, lengthM, kg }) => [
      mark,
      section.name,
      count,
      numFixed(lengthM),
      kg,
    ]),
    ['', 'Фасонки, фланцы, узлы 12 %', '', '', mass - sumOf(bars.map(({ kg }) => kg))],
    ['Ф1', 'Итого на одну ферму', '', '', mass],
  ];
}

function notesOf({ canopy, build, purlinStep }: CanopyView): string[] {
  const joint = build.roof === 'gable' ? 'в коньке' : 'в середине';
  const { forces } = canopy.design.truss;
  return [
    `1. Ферма Ф1 — ${canopy.trusses} шт. Пояса и решётка — гнутосварные замкнутые профили ГОСТ 30245, сталь С255 (ГОСТ 27772).`,
    `2. Усилия по расчёту: верхний пояс ${forces.top}, нижний пояс ${forces.bot}, опорный раскос ${forces.dE}.`,
    `3. Узлы — бесфасоночные на сварке, монтажный стык ${joint} на фланцах (высокопрочные болты).`,
    '4. Опирание на колонны шарнирное; связи по верхним поясам — в крайних шагах, распорки по нижним поясам.',
    `5. Узлы верхнего пояса — под прогоны с шагом ${purlinStep} мм по горизонтали.`,
    '6. Окраска: грунт ГФ-021 + эмаль ПФ-115 в 2 слоя.',
  ];
}
