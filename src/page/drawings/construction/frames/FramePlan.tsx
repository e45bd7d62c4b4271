import { frameStepText } from '../../../../core/construction/frames/frame.ts';
import type { WallId } from '../../../../core/records.ts';
import { isAlongX, OPPOSITE, WALL_LETTERS, WALLS } from '../../../../core/room/surfaces.ts';
import { num, numFixed } from '../../../../core/text/numbers.ts';
import { upperFirst } from '../../../../core/text/words.ts';
import { boxAround, boxBetween, type ScreenBox, widenedBox } from '../../boxes.ts';
import { AxisLines } from '../../sheet/AxisLines.tsx';
import { BoxLabel } from '../../sheet/BoxLabel.tsx';
import { DimChain } from '../../sheet/DimChain.tsx';
import { HatchedRect } from '../../sheet/HatchedRect.tsx';
import { Leaders } from '../../sheet/Leaders.tsx';
import { boxLabel, clearOf } from '../../sheet/labelInBox.ts';
import type { LeaderText } from '../../sheet/leaderPlaces.ts';
import { NotesBlock } from '../../sheet/NotesBlock.tsx';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../../sheet/paper.ts';
import { SheetTable } from '../../sheet/SheetTable.tsx';
import { SheetTitle } from '../../sheet/SheetTitle.tsx';
import { mmText } from '../../sheet/scale.ts';
import { BuildingsBeside, buildingNames } from '../BuildingsBeside.tsx';
import { footingAmounts, footingSizes, ifSized } from '../footingRows.ts';
import { FOOTING_NOTE, siteLoadsText } from '../generalData.ts';
import { frameSectionMarks, markBoxes, SectionMarks } from '../SectionMarks.tsx';
import { FrameMembers, footingMarks, ridgeBoxes, slopeBox } from './FrameMembers.tsx';
import {
  axesAt,
  type FramePlace,
  framePlace,
  innerFace,
  namedWall,
  OUTWARDS,
  wallBand,
} from './framePlace.ts';
import { type FrameView, frameStepM, restsOnWalls } from './frameView.ts';

/** So much of the buildings beside is shown, m. */
const BESIDE_M = 2;

/** The plan of columns, footings and brackets of a building with its own frame. */
export function FramePlan({ view }: { view: FrameView }) {
  const { frame, geometry } = view;
  const place = framePlace(view);
  const { frameNames, rowNames, sWalls, fWalls } = geometry;
  const named = { s: namedWall(view, sWalls), f: namedWall(view, fWalls) };
  const frames = axesAt(
    view,
    place,
    named.s,
    frame.frames.map(({ at }, i) => ({ at, name: frameNames[i]! })),
  );
  const rows = axesAt(
    view,
    place,
    named.f,
    frame.rows.map(({ at }, i) => ({ at, name: rowNames[i]! })),
  );
  const captions = WALLS.map((wall) => captionOf(view, place, wall, wall === named.s || wall === named.f));
  const slopes = view.roof.eaveWalls.map((wall) => slopeBox(view, place, wall));
  const boxes = boxesOn(view, place, slopes);
  const texts = [
    ...boxes.map(({ box, lines }) => boxLabel(box, lines).box),
    frames.box,
    rows.box,
    ...captions.map(({ box, lines }) => boxLabel(box, lines).box),
    ...slopes,
    ...ridgeBoxes(view, place),
  ];
  const beside = {
    buildings: view.buildings.map(({ name, x, y, length, width }) => ({
      name,
      box: boxBetween({ x: place.x(x), y: place.y(y) }, { x: place.x(x + length), y: place.y(y + width) }),
    })),
    within: widenedBox(place.inner, BESIDE_M * place.perM),
    taken: [place.inner, ...texts],
  };
  const besideNames = buildingNames(beside);
  texts.push(...besideNames.map(({ box, lines }) => boxLabel(box, lines).box));
  const leaders = leadersOf(view, place, { s: OPPOSITE[named.s], f: OPPOSITE[named.f] });
  const sections = frameSectionMarks(view, place, [...texts, ...waysOut(view, place, leaders)]);
  const written = [...texts, ...markBoxes(sections)];
  const marks = footingMarks(view, place, written);
  const tableY = 236;
  const table = rowsOf(view);
  return (
    <>
      <SheetTitle
        x={215}
        y={17}
        t={`Схема колонн${restsOnWalls(view) ? ', фундаментов и опорных узлов' : ' и фундаментов'}.`}
        scale={place.scale}
      />
      <BuildingsBeside {...beside} />
      <Walls view={view} place={place} />
      <g fill="none" stroke={INK} strokeWidth={LINE_WEIGHTS.main}>
        {boxes.map(({ id, whole: { x, y, w, h } }) => (
          <rect key={id} x={x} y={y} width={w} height={h} />
        ))}
      </g>
      <AxisLines {...frames.lines} />
      <AxisLines {...rows.lines} />
      <FrameMembers view={view} place={place} marks={marks} />
      <SectionMarks marks={sections} />
      <DimChain {...frames.dims} />
      <DimChain {...rows.dims} />
      {captions.map((caption) => (
        <BoxLabel key={caption.wall} {...caption} />
      ))}
      {[...boxes, ...besideNames].map(({ id, box, lines }) => (
        <BoxLabel key={id} box={box} lines={lines} />
      ))}
      <Leaders
        leaders={leaders}
        taken={[{ x: 20, y: 5, w: 395, h: 15 }, ...written, ...marks.map(({ box }) => box)]}
        {...linesOf(view, place)}
        inside={{ x: 22, y: 5, w: 391, h: 226 }}
      />
      <SheetTable
        x={22}
        y={tableY}
        rowH={5}
        cols={[14, 92, 12, 18, 18, 18]}
        head={['Марка', 'Наименование', 'Кол.', 'Бетон, м³', 'Арм., кг', 'Глубина, м']}
        rows={table}
      />
      <NotesBlock x={22} y={tableY + (table.length + 1) * 5 + 5} w={205} lines={notesOf(view)} />
    </>
  );
}

/** The rooms inside the building, with their names clear of rafters, and of the arrows of slopes if they can. */
function boxesOn(
  { boxes, frame, geometry: { P, S } }: FrameView,
  { x, y, perM }: FramePlace,
  slopes: readonly ScreenBox[],
) {
  const rafters = frame.frames.map(({ at }) => {
    const [from, to] = [P(0, at), P(S, at)].map(([px, py]) => ({ x: x(px), y: y(py) }));
    return boxBetween(from!, to!, 0.5);
  });
  return boxes.map((one) => {
    const whole = { x: x(one.x), y: y(one.y + one.width), w: one.length * perM, h: one.width * perM };
    const lines = [{ text: one.name, size: TEXT_SIZES.s }];
    const clear = clearOf(whole, lines, [...rafters, ...slopes]);
    return { id: one.id, whole, lines, box: clear === whole ? clearOf(whole, lines, rafters) : clear };
  });
}

/** Bands outside the room: hatched as steel where an old building stands. */
function Walls({ view, place }: { view: FrameView; place: FramePlace }) {
  const { geometry } = view;
  const { inner } = place;
  return (
    <g stroke={INK}>
      {WALLS.map((wall) => {
        const isOld = geometry.existing(wall);
        const { x, y, w, h } = wallOnPlan(view, place, wall);
        return (
          <HatchedRect
            key={wall}
            x={x}
            y={y}
            width={w}
            height={h}
            material={isOld ? 'h-steel' : 'h-panel'}
            weight={isOld ? LINE_WEIGHTS.thin : LINE_WEIGHTS.main}
          />
        );
      })}
      <rect
        x={inner.x}
        y={inner.y}
        width={inner.w}
        height={inner.h}
        fill="none"
        strokeWidth={LINE_WEIGHTS.thin}
      />
    </g>
  );
}

function wallOnPlan(view: FrameView, place: FramePlace, wall: WallId): ScreenBox {
  const { geometry, wallM } = view;
  // An old wall goes on. Panels of B and D reach over the ends of A and C, but not into an old wall.
  const beyond = Math.min(1.5, 10 / place.perM);
  const ends = geometry.existing(wall)
    ? ([beyond, beyond] as const)
    : isAlongX(wall)
      ? ([geometry.t('wallA'), geometry.t('wallC')] as const)
      : ([0, 0] as const);
  return wallBand(view, place, wall, wallM(wall), ends);
}

/** What a wall is made of: outside it, or inside where dimensions run outside. */
function captionOf(view: FrameView, place: FramePlace, wall: WallId, isInside: boolean) {
  const { geometry, wallM, frame } = view;
  const isOld = geometry.existing(wall);
  const letter = WALL_LETTERS[wall];
  const text = isOld
    ? `Стена существующего здания (${letter}) — панели не ставятся`
    : `Стена ${letter}, панели\u00a0${num(geometry.t(wall) * 1000)}\u00a0мм`;
  const out = OUTWARDS[wall];
  const face = innerFace(place, wall);
  const across = isInside ? face - out * 4 : face + out * (wallM(wall) * place.perM + 3);
  // Between two axes, where no column stands.
  const places = (geometry.sWalls.includes(wall) ? frame.frames : frame.rows).map(({ at }) => at);
  const middle = Math.floor((places.length - 1) / 2);
  const between = (places[middle]! + (places[middle + 1] ?? places[middle]!)) / 2;
  const along = isAlongX(wall) ? place.x(between) : place.y(between);
  const bay = ((places[middle + 1] ?? places[middle]!) - places[middle]!) * place.perM - 3;
  // A text longer than its wall takes two lines: leaders pass beside it.
  const { w, h } = place.inner;
  const length = isInside ? bay : Math.max(SHORTEST_MM, isAlongX(wall) ? w : h);
  const lines = [{ text, size: isOld ? 2.4 : 2.2 }];
  return isAlongX(wall)
    ? { wall, lines, box: boxAround(along, across, length, CAPTION_MM) }
    : { wall, lines, box: boxAround(across, along, CAPTION_MM, length) };
}

/** Least width for a text outside a wall. */
const SHORTEST_MM = 36;
/** Room for two lines beside a wall. */
const CAPTION_MM = 6.5;

/** Walls and rafters on the sheet, and the dashed lines of purlins. */
function linesOf(view: FrameView, place: FramePlace): { solid: ScreenBox[]; busy: ScreenBox[] } {
  const { frame, geometry } = view;
  const { S, F, P } = geometry;
  const box = (from: readonly [number, number], to: readonly [number, number]): ScreenBox => {
    const [left, top] = [place.x(from[0]), place.y(to[1])];
    return { x: left, y: top, w: place.x(to[0]) - left + 0.5, h: place.y(from[1]) - top + 0.5 };
  };
  return {
    solid: [
      ...frame.frames.map(({ at }) => box(P(0, at), P(S, at))),
      ...WALLS.map((wall) => wallOnPlan(view, place, wall)),
    ],
    busy: frame.purlinAt.map((s) => box(P(s, 0), P(s, F))),
  };
}

/** The bands from what leaders name to the eaves, where a mark of the section would stand in their way. */
function waysOut(
  { geometry }: FrameView,
  { inner }: FramePlace,
  leaders: readonly LeaderText[],
): ScreenBox[] {
  const [around, band] = [10, 8];
  return leaders.map(({ x, y }) =>
    geometry.axis === 'x'
      ? { x: inner.x - around, y: y - band / 2, w: inner.w + 2 * around, h: band }
      : { x: x - band / 2, y: inner.y - around, w: band, h: inner.h + 2 * around },
  );
}

/**
 * The leaders of the plan. `free`: the walls that neither names nor dimensions stand at. All is named near their corner,
 * where texts have room outside.
 */
function leadersOf(view: FrameView, place: FramePlace, free: { s: WallId; f: WallId }): LeaderText[] {
  const { frame, geometry } = view;
  const { S, F, P, supports, sWalls, fWalls } = geometry;
  const at = (s: number, f: number, ...lines: string[]): LeaderText => {
    const [x, y] = P(s, f);
    return { x: place.x(x), y: place.y(y), lines };
  };
  const corner = { s: free.s === sWalls[0] ? 0 : S, f: free.f === fWalls[0] ? 0 : F };
  const purlins = corner.s === 0 ? frame.purlinAt : frame.purlinAt.toReversed();
  const [edge = 0, purlin = edge] = purlins;
  const next = frame.frames.at(corner.f === 0 ? 1 : -2)!;
  // The first one stands at a wall, as both do in a single bay.
  const [first, second = first] = frame.frames
    .filter((line) => line.kept)
    .sort((a, b) => Math.abs(a.at - corner.f) - Math.abs(b.at - corner.f));
  const kept = frame.bays > 1 ? second : first;
  const bracket = (kind: 'rafter' | 'purlin', ...lines: string[]) => {
    const fromCorner = ({ s, f }: { s: number; f: number }) => Math.hypot(s - corner.s, f - corner.f);
    const [spot] = supports.filter((one) => one.kind === kind).sort((a, b) => fromCorner(a) - fromCorner(b));
    return spot ? [at(spot.s, spot.f, ...lines)] : [];
  };
  return [
    ...(frame.purlinAt.length > 1
      ? [
          at(
            purlin,
            0.7 * corner.f + 0.3 * next.at,
            `Прогоны П1 ${frame.purlin.name},`,
            `шаг ${numFixed(frame.purlinStep)} м по скату`,
          ),
        ]
      : []),
    ...(kept ? [at((edge + purlin) / 2, kept.at, `Ригель Р1 ${frame.rafter.section}`)] : []),
    ...bracket('rafter', 'ОС1 — опорный столик', 'ригеля на стене здания'),
    ...bracket('purlin', 'ОС2 — опорный столик', 'прогона на стене здания'),
  ];
}

function rowsOf({ frame }: FrameView): (string | number)[][] {
  const bracket = (mark: string, what: string, count: number) =>
    count > 0
      ? [[mark, `Опорный столик ${what} на стене здания, анкеры по расчёту`, count, '—', '—', '—']]
      : [];
  return [
    ...frame.foundations.map((footing) => [
      footing.mark,
      `Фундамент стаканного типа ${ifSized(footing, `${footingSizes(footing).join(', подколонник ')} м`)}`,
      ...footingAmounts(footing),
    ]),
    ...bracket('ОС1', 'ригеля', frame.supports.rafter),
    ...bracket('ОС2', 'прогона', frame.supports.purlin),
  ];
}

function notesOf(view: FrameView): string[] {
  const { frame } = view;
  const { column, columns, rafter, site } = frame;
  const standing = columns > 0 ? `, ${columns} шт, заделка в стакан ${mmText(column.embed)} мм` : ' — нет';
  const notes = [
    `Колонны К1 ${column.name}${standing}; ригели Р1 ${rafter.section}; шаг рам ${frameStepText(frame, mmText, frameStepM(view))} мм.`,
    'Каркас внутри камеры: стеновые панели крепятся к колоннам снаружи, кровельные — к прогонам.',
    ...(restsOnWalls(view)
      ? ['У стены здания ряда колонн и фундаментов нет: опоры ОС1/ОС2. До монтажа — обследование стены.']
      : []),
    `${upperFirst(siteLoadsText(site))}.`,
    ...(columns > 0 ? [FOOTING_NOTE] : []),
  ];
  return notes.map((note, i) => `${i + 1}. ${note}`);
}
