import { numFixed, numShort } from '../../../../core/text/numbers.ts';
import {
  boxAround,
  boxBetween,
  boxesOverlap,
  largestFree,
  type ScreenBox,
  sidesOf,
  widenedBox,
} from '../../boxes.ts';
import { BoxLabel } from '../../sheet/BoxLabel.tsx';
import { DimChain } from '../../sheet/DimChain.tsx';
import { DimLine } from '../../sheet/DimLine.tsx';
import { Leaders } from '../../sheet/Leaders.tsx';
import { boxLabel, clearOf, type LabelLine } from '../../sheet/labelInBox.ts';
import type { LeaderText } from '../../sheet/leaderPlaces.ts';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetText } from '../../sheet/SheetText.tsx';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { mmText } from '../../sheet/scale.ts';
import { sheetTextWidth } from '../../sheet/texts.ts';
import { BuildingsBeside, buildingNames } from '../BuildingsBeside.tsx';
import { ColumnOnPlan } from '../ColumnOnPlan.tsx';
import { HANGER_INK } from '../colours.ts';
import { footingAmounts, footingSizes, ifSized } from '../footingRows.ts';
import { FOOTING_NOTE, siteLoadsText } from '../generalData.ts';
import { markBoxes, SectionMarks, sectionMarks } from '../SectionMarks.tsx';
import { aroundPlan, BESIDE_M, type PlanPlace, planPlace } from './canopyPlan.ts';
import type { CanopyRoom, CanopySheetProps, CanopyView } from './canopyView.ts';
import { PlanGrid } from './PlanGrid.tsx';
import { boxOnPlan, RoomsOnPlan, wallBoxes } from './RoomsOnPlan.tsx';

/** The plan of columns, footings and rooms under a canopy. */
export function ColumnPlan({ view, hasLongSection }: CanopySheetProps) {
  const { canopy, build, rooms, boxes, hangers, axes } = view;
  const place = planPlace(view);
  const { outline, edge, perM, x, y } = place;
  const labels = labelsOf(view, place);
  const names = labels.map(({ box, lines }) => boxLabel(box, lines).box);
  const marks = footingMarks(view, place);
  const sections = sectionMarks(view, place, hasLongSection);
  const hung = hangerPoints(view, place, names);
  const beside = {
    buildings: view.buildings.map((one) => ({ name: one.name, box: place.box(one.x, one.y, one.l, one.w) })),
    within: widenedBox(outline, BESIDE_M * perM),
    taken: [...rooms.map((room) => boxOnPlan(room, place)), ...markBoxes(sections)],
  };
  const besideNames = buildingNames(beside);
  const tableY = 238;
  return (
    <>
      <SheetTitle x={215} y={18} t="Схема расположения колонн, фундаментов и камер." scale={place.scale} />
      <BuildingsBeside {...beside} />
      <RoomsOnPlan rooms={rooms} place={place} />
      <RoomsOnPlan rooms={boxes} place={place} />
      <PlanGrid view={view} place={place} through />
      <path
        d={hangers.map((line) => `M${x(line.x1)} ${y(line.y1)}L${x(line.x2)} ${y(line.y2)}`).join('')}
        stroke={HANGER_INK}
        strokeWidth={0.35}
        strokeDasharray="2 1"
      />
      <Columns view={view} place={place} />
      {marks.map((mark) => (
        <SheetText key={`${mark.x} ${mark.y}`} {...mark} size={MARK_SIZE} clear>
          {mark.text}
        </SheetText>
      ))}
      <SectionMarks marks={sections} />
      <DimChain
        places={axes.x.map(({ at }) => at)}
        along="x"
        zero={x(0)}
        perM={perM}
        from={outline.y + outline.h}
        at={edge.bottom + 5}
        wholeAt={edge.bottom + 12}
      />
      <DimChain
        places={axes.y.map(({ at }) => at)}
        along="y"
        zero={y(0)}
        perM={perM}
        from={outline.x}
        at={edge.left - 5}
        wholeAt={edge.left - 12}
      />
      {/* After the dimensions, whose lines pass the names of what stands beside. */}
      {[...labels, ...besideNames].map((label) => (
        <BoxLabel key={label.id} {...label} />
      ))}
      {build.overhangM > 0 && (
        <DimLine
          x1={x(canopy.L)}
          y1={outline.y}
          x2={outline.x + outline.w}
          y2={outline.y}
          off={-6}
          size={2.2}
          text={mmText(build.overhangM)}
        />
      )}
      {hung.length > 0 && (
        <Leaders
          leaders={hung}
          taken={[
            ...aroundPlan(place),
            ...names,
            ...markBoxes(sections),
            ...besideNames.map(({ box, lines }) => boxLabel(box, lines).box),
            ...marks.map(({ text, anchor, ...at }) => {
              const w = sheetTextWidth(text, MARK_SIZE);
              return { x: at.x - (anchor === 'end' ? w : 0), y: at.y - MARK_SIZE, w, h: MARK_SIZE };
            }),
            { x: x(canopy.L) - 3, y: outline.y - 12, w: 30, h: 12 },
          ]}
          solid={[
            ...sidesOf(outline),
            ...[...rooms, ...boxes].flatMap((room) => wallBoxes(room, place)),
            ...hangerBoxes(hangers, place),
            ...columnBoxes(view, place),
          ]}
          busy={[outline]}
        />
      )}
      <SheetTable
        x={22}
        y={tableY}
        rowH={5.5}
        cols={[14, 46, 12, 18, 20, 20]}
        head={['Марка', 'Подошва × подколонник, м', 'Кол.', 'Бетон, м³', 'Арм., кг', 'Глубина, м']}
        rows={canopy.foundations.map((footing) => [
          footing.mark,
          ifSized(footing, footingSizes(footing).join(' / ')),
          ...footingAmounts(footing),
        ])}
      />
      <NotesBlock x={22} y={tableY + (canopy.foundations.length + 1) * 5.5 + 5} lines={notesOf(view)} />
    </>
  );
}

/** The names of the rooms, clear of columns and boxes, and of footings and the lines of hangers if they can. */
function labelsOf(view: CanopyView, place: PlanPlace) {
  const { rooms, boxes, hangers, canopy } = view;
  const footings = columnBoxes(view, place);
  const columns = columnBoxes(view, place, canopy.design.column.h / 1000);
  const inTheWay = [[...footings, ...hangerBoxes(hangers, place)], footings, columns];
  const inRooms = boxes.map((room) => boxOnPlan(room, place));
  return [...rooms, ...boxes].map((room) => {
    const text = labelOf(room);
    const inside = boxOnPlan(room, place, room.panels.wallMm / 1000);
    const whole = boxes.includes(room) ? inside : largestFree(inside, inRooms);
    const clear = inTheWay.map((things) => clearOf(whole, text, things)).find((box) => box !== whole);
    return { id: room.id, lines: text, box: clear ?? whole };
  });
}

/** Every column with what is seen of its footing, or so wide, m. */
function columnBoxes({ axes }: CanopyView, { x, y, perM }: PlanPlace, sideM = 1.2): ScreenBox[] {
  return axes.x.flatMap((along) =>
    axes.y.map((across) => boxAround(x(along.at), y(across.at), sideM * perM, sideM * perM)),
  );
}

function hangerBoxes(hangers: CanopyView['hangers'], { x, y }: PlanPlace): ScreenBox[] {
  return hangers.map(({ x1, x2, y1, y2 }) => boxBetween({ x: x(x1), y: y(y1) }, { x: x(x2), y: y(y2) }));
}

function labelOf({ name, panels, inside: [length, width] }: CanopyRoom): LabelLine[] {
  return [
    { text: name, size: TEXT_SIZES.m },
    {
      text: `${numShort(panels.tRoom)} °C · ${numFixed(length, 1)}×${numFixed(width, 1)} м`.replaceAll(
        ' ',
        '\u00a0',
      ),
      size: TEXT_SIZES.s,
    },
  ];
}

/** For each beam a line of hangers that has it, near the top of the plan and not under a name. */
function hangerPoints(
  { hangers }: CanopyView,
  { x, y }: PlanPlace,
  names: readonly ScreenBox[],
): LeaderText[] {
  const isFree = (at: LeaderText) => !names.some((name) => boxesOverlap({ ...at, w: 0, h: 0 }, name, 1));
  const fromTop = hangers.toSorted((a, b) => Math.max(b.y1, b.y2) - Math.max(a.y1, a.y2));
  return [...Map.groupBy(fromTop, ({ beam }) => beam)].map(([beam, lines]) => {
    const points = lines.flatMap(({ x1, x2, y1, y2 }) => {
      const [low, high] = [Math.min(y1, y2), Math.max(y1, y2)];
      return [0.9, 0.7, 0.5, 0.3, 0.1].map((share) => ({
        x: x(x1 + share * (x2 - x1)),
        y: y(low + share * (high - low)),
        lines: ['Линия подвесов потолка', `2∟63×5, балка ${beam}`],
      }));
    });
    return points.find(isFree) ?? points[0]!;
  });
}

/** A column on its footing at every crossing. */
function Columns({ view: { axes, footingAt, canopy }, place }: { view: CanopyView; place: PlanPlace }) {
  const side = Math.max(1, (canopy.design.column.h / 1000) * place.perM);
  return axes.x.flatMap((along) =>
    axes.y.map((across, row) => (
      <ColumnOnPlan
        key={`${along.name}/${across.name}`}
        x={place.x(along.at)}
        y={place.y(across.at)}
        column={side}
        footing={footingAt(row).B * place.perM}
      />
    )),
  );
}

const MARK_SIZE = 2.2;

interface FootingMark {
  x: number;
  y: number;
  text: string;
  anchor: 'start' | 'end';
}

/** The marks beside the footings of the first and the last axis. */
function footingMarks({ axes, footingAt, canopy }: CanopyView, place: PlanPlace): FootingMark[] {
  const rows = [...new Set([0, ...(canopy.foundations.length > 1 ? [1] : []), axes.y.length - 1])];
  return rows.flatMap((row) => {
    const { B, mark: text } = footingAt(row);
    const out = (B * place.perM) / 2 + 0.6;
    const y = place.y(axes.y[row]!.at) - out;
    return [
      { x: place.x(0) - out, y, text, anchor: 'end' },
      { x: place.x(canopy.L) + out, y, text, anchor: 'start' },
    ];
  });
}

function notesOf({ canopy, build, rooms, stepMm }: CanopyView): string[] {
  const walls = rooms.map(({ panels }) => panels.wallMm);
  const thickness = [...new Set([Math.min(...walls), Math.max(...walls)])].join('–');
  return [
    `1. Колонны К1 ${canopy.design.column.name}, шаг ${stepMm} мм; фундаменты стаканного типа, подготовка B7,5 — 100 мм.`,
    `2. Наружный контур кровли (штрих) — вылет ${mmText(build.overhangM)} мм за оси колонн. Камеры — сэндвич-панели на подбетонке.`,
    `3. Нагрузки: ${siteLoadsText(canopy.site)}.`,
    `4. От крайних осей до наружных граней камер — ${mmText(build.offsetM)} мм; стены камер — ${thickness} мм, размеры камер — между стенами.`,
    `5. ${FOOTING_NOTE}`,
  ];
}
