import { lengthText } from '../../../../core/construction/steel/steelTables.ts';
import { roundCm } from '../../../../core/plan/rects.ts';
import { num, numFixed, numShort } from '../../../../core/text/numbers.ts';
import { boxAround, boxesOverlap, largestFree, type ScreenBox } from '../../boxes.ts';
import { BoxLabel } from '../../sheet/BoxLabel.tsx';
import { Leaders } from '../../sheet/Leaders.tsx';
import { LevelColumn, type LevelColumnProps, levelBoxes } from '../../sheet/LevelColumn.tsx';
import { boxLabel, type LabelLine } from '../../sheet/labelInBox.ts';
import type { LeaderText } from '../../sheet/leaderPlaces.ts';
import type { Level, LevelSide } from '../../sheet/levels.ts';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetText } from '../../sheet/SheetText.tsx';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { sheetTextWidth } from '../../sheet/texts.ts';
import { besideLevels, TO_LEVELS_MM } from '../besideLevels.ts';
import { SectionAxes } from '../SectionAxes.tsx';
import type { SectionExtent, SectionPlace } from '../section.tsx';
import { shortened } from '../shortened.ts';
import { boxesAcross, FrameCut, frameEdges } from './FrameCut.tsx';
import type { FrameView } from './frameView.ts';

const SLOPE_SIZE = 2.5;

/** Section 1-1 of a building with its own frame, across its ridge. */
export function FrameSection({ view }: { view: FrameView }) {
  const { frame, geometry } = view;
  const extent = extentOf(view);
  const side = levelSide(view);
  const marks = { left: [], right: [], [side]: levelsOf(view) };
  const place = besideLevels(extent, { x: 64, y: 24, w: 306, h: 170 }, marks);
  const { x, y } = place;
  const under = y(extent.bottom);
  const levels: LevelColumnProps = {
    side,
    toSheet: y,
    levels: marks[side],
    x: side === 'left' ? x(extent.left) - TO_LEVELS_MM : x(extent.right) + TO_LEVELS_MM,
  };
  const names = namesOf(view, place);
  const slopes = slopesOf(view, place);
  return (
    <>
      <SheetTitle x={215} y={16} t="Разрез 1-1." scale={place.scale} />
      <FrameCut view={view} place={place} extent={extent} />
      <SectionAxes
        place={place}
        axes={frame.rows.map(({ at }, i) => ({ name: geometry.rowNames[i]!, at }))}
        under={under}
        end={y(extent.top) + 2}
      />
      <LevelColumn {...levels} />
      {names.map((name) => (
        <BoxLabel key={name.lines[0]!.text} {...name} ink="#8a94a0" />
      ))}
      {slopes.map(({ text, ...at }) => (
        <SheetText key={text} {...at} size={SLOPE_SIZE} anchor="middle" clear>
          {text}
        </SheetText>
      ))}
      <Leaders
        leaders={leadersOf(view, place)}
        taken={[
          { x: 20, y: 5, w: 395, h: 14 },
          { x: x(extent.left), y: under, w: (extent.right - extent.left) * place.perM, h: 30 },
          ...levelBoxes(levels),
          ...names.map(({ box, lines }) => boxLabel(box, lines).box),
          ...oldWallNames(view, place),
          ...slopes.map(({ text, ...at }) =>
            boxAround(at.x, at.y - 1, sheetTextWidth(text, SLOPE_SIZE) + 2, SLOPE_SIZE + 1),
          ),
        ]}
        {...linesOf(view, place)}
      />
      <SheetTable
        x={22}
        y={232}
        rowH={5}
        cols={[66, 60, 18, 12, 18]}
        align="llccc"
        head={['Элемент', 'Сечение', 'L, м', 'Кол.', 'Масса, кг']}
        rows={frame.members.map((row) => [
          shortened(row.role, 40),
          shortened(row.section, 38),
          lengthText(row),
          row.qty,
          num(row.massKg),
        ])}
      />
      <NotesBlock x={22} y={232 + (frame.members.length + 1) * 5 + 5} w={205} lines={notesOf(view)} />
    </>
  );
}

function extentOf(view: FrameView): SectionExtent {
  const { frame, geometry, roof } = view;
  const { ground, foundations } = frame;
  const edges = frameEdges(view);
  const footingM = Math.max(0.6, ground.depth, ...foundations.map(({ depth }) => depth));
  const oldTop = geometry.sWalls.some(geometry.existing) ? edges.oldTop : 0;
  return {
    left: edges.left - 1.2,
    right: edges.right + 1.2,
    bottom: ground.z - footingM - 0.15,
    top: Math.max(roof.maxH + edges.panelM, oldTop) + 0.5,
  };
}

/** The levels stand at the side of a wall of panels, if there is one. */
function levelSide({ geometry: { sWalls, existing } }: FrameView): LevelSide {
  return !existing(sWalls[0]) || existing(sWalls[1]) ? 'left' : 'right';
}

/** The room's name, in the first span: columns may stand in the middle. */
function namesOf(view: FrameView, { x, y, perM }: SectionPlace) {
  const { frame, geometry, roof, chamber } = view;
  const spanM = frame.rows.length > 1 ? frame.rows[1]!.at : geometry.S;
  const text = `${chamber.name}, ${numShort(chamber.input.room.tRoom)}\u00a0°C`;
  const boxes: { box: ScreenBox; lines: LabelLine[] }[] = [];
  for (const { name, from, to, height } of boxesAcross(view)) {
    const box = { x: x(from), y: y(height), w: (to - from) * perM, h: height * perM };
    const lines = [{ text: name, size: TEXT_SIZES.s }];
    // Boxes that stand one behind the other share a place for their names.
    const before = boxes.find((one) => boxesOverlap(one.box, box));
    if (before) before.lines.push(...lines);
    else boxes.push({ box, lines });
  }
  const high = boxes.length > 0 ? 0.9 : 0.7;
  const top = Math.min(roof.low * high, geometry.freeAt(0, spanM));
  const whole = {
    x: x(0.5),
    y: y(top),
    w: (spanM - 1) * perM,
    h: (top - roof.low * (1 - high)) * perM,
  };
  const free = largestFree(
    whole,
    boxes.map(({ box }) => box),
  );
  return [{ box: free, lines: [{ text, size: TEXT_SIZES.m }] }, ...boxes];
}

function slopesOf(view: FrameView, { x, y }: SectionPlace) {
  const { frame, geometry, roof } = view;
  const { S, sWalls, hAt } = geometry;
  const { panelM } = frameEdges(view);
  const slope = `i = ${numFixed(frame.geo.pct, 1)} % (${numFixed(frame.geo.deg, 1)}°)`;
  return roof.eaveWalls.map((wall) => {
    const isLeft = wall === sWalls[0];
    const s = roof.kind === 'gable' ? (isLeft ? S / 4 : (3 * S) / 4) : S / 2;
    return { text: isLeft ? `← ${slope}` : `${slope} →`, x: x(s), y: y(hAt(s) + panelM + 0.25) - 1 };
  });
}

function leadersOf(view: FrameView, { x, y }: SectionPlace): LeaderText[] {
  const { frame, geometry, roof } = view;
  const { S, hAt, freeAt } = geometry;
  const { panel, purlin, rafter } = frame;
  const onRoof = 0.62 * (roof.kind === 'gable' ? S / 2 : S);
  return [
    {
      x: x(onRoof),
      y: y(hAt(onRoof) + frameEdges(view).panelM / 2),
      lines: [
        `Кровельная сэндвич-панель ${panel.filler} ${num(panel.thicknessMm)} мм`,
        `по прогонам П1 ${purlin.name}, ригель Р1 ${rafter.section}`,
      ],
    },
    ...frame.rows
      .filter(({ onWall }) => onWall)
      .map(({ at }) => ({
        x: x(at === 0 ? 0.12 : at - 0.12),
        y: y(freeAt(at) - 0.1),
        lines: ['ОС1 — опорный столик на анкерах', 'по расчёту после обследования стены'],
      })),
  ];
}

/** What the names of old walls take of the sheet. */
function oldWallNames(view: FrameView, { x, y }: SectionPlace): ScreenBox[] {
  const { sWalls, existing } = view.geometry;
  const { wallLeft, wallRight, oldTop } = frameEdges(view);
  return sWalls.flatMap((wall, i) =>
    existing(wall) ? [{ x: i === 0 ? x(wallLeft) - 5 : x(wallRight), y: y(oldTop), w: 5, h: 200 }] : [],
  );
}

/** What leaders should not cross, and the floor and ground full of lines. */
function linesOf(view: FrameView, place: SectionPlace): { solid: ScreenBox[]; busy: ScreenBox[] } {
  const { geometry, roof } = view;
  const { S, columns } = geometry;
  const { x, y, perM } = place;
  const { wallLeft, wallRight, oldTop, panelM } = frameEdges(view);
  return {
    solid: [
      { x: x(wallLeft), y: y(oldTop), w: -wallLeft * perM, h: 300 },
      { x: x(S), y: y(oldTop), w: (wallRight - S) * perM, h: 300 },
      ...columns.map(({ s }) => ({ x: x(s) - 1.5, y: y(roof.maxH), w: 3, h: 300 })),
      ...roofBoxes(view, place, panelM),
    ],
    busy: [{ x: x(0), y: y(0), w: S * perM, h: 100 }],
  };
}

/** The roof with its rafters in steps, from the eaves to the ridge. */
function roofBoxes(
  { geometry: { S, hAt, freeAt } }: FrameView,
  { x, y, perM }: SectionPlace,
  panelM: number,
) {
  const step = S / 24;
  return Array.from({ length: 24 }, (_, i) => {
    const [from, to] = [i * step, (i + 1) * step];
    const top = y(Math.max(hAt(from), hAt(to)) + panelM);
    const bottom = y(freeAt(from, to));
    return { x: x(i * step), y: top, w: step * perM, h: bottom - top };
  });
}

function levelsOf({ frame, roof, geometry: { trusses } }: FrameView): Level[] {
  const { ground, foundations } = frame;
  const footing = ground.z - Math.max(0, ...foundations.map(({ depth }) => depth));
  const isLevel = foundations.length === 0 || Math.abs(footing - ground.bottom) < 0.01;
  return [
    { z: 0, note: 'чистый пол' },
    { z: ground.z, note: 'земля' },
    ...(isLevel
      ? [{ z: ground.bottom, note: 'подошва фундаментов и цоколя' }]
      : [
          { z: footing, note: 'подошва фундаментов' },
          { z: ground.bottom, note: 'подошва цоколя' },
        ]),
    ...[...new Set(trusses.map(({ z }) => roundCm(z)))].map((z) => ({ z, note: 'низ ферм' })),
    { z: roof.low, note: 'низ кровли у карниза' },
    { z: roof.high, note: roof.kind === 'gable' ? 'низ кровли в коньке' : 'низ кровли вверху' },
  ];
}

function notesOf({ frame, roof }: FrameView): string[] {
  const { steelKg, panel } = frame;
  return [
    `Металл ${numFixed(steelKg / 1000)} т (${numFixed(steelKg / (roof.L * roof.W), 1)} кг/м² плана). Кровельная панель ${num(panel.thicknessMm)} мм: снег ${num(panel.qKgf)} кгс/м², несёт ${num(panel.allowKgf)} кгс/м².`,
    'Нагрузки — СП 20.13330.2016 (ветер без пульсаций: их добавляет рабочий проект), проверки — СП 16.13330.2017 упрощённо. Не рабочий проект КМ/КЖ.',
  ];
}
