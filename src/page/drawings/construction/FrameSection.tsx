import { floorInsideM, floorLayers } from '../../../core/construction/floorLayers.ts';
import { PEDESTAL_COVER_M } from '../../../core/construction/footings.ts';
import { plinthSizes } from '../../../core/construction/groundworks.ts';
import { panelMm } from '../../../core/construction/surfacePanels.ts';
import type { WallId } from '../../../core/records.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { num, numFixed, numShort } from '../../../core/text/numbers.ts';
import { boxAround } from '../../kit/labels.ts';
import { AxisLines } from '../sheet/AxisLines.tsx';
import { BoxLabel } from '../sheet/BoxLabel.tsx';
import { DimChain } from '../sheet/DimChain.tsx';
import { Leaders } from '../sheet/Leaders.tsx';
import { LevelColumn, levelBoxes } from '../sheet/LevelColumn.tsx';
import { boxLabel } from '../sheet/labelInBox.ts';
import type { LevelSide } from '../sheet/levels.ts';
import { NotesBlock } from '../sheet/NotesBlock.tsx';
import { INK, LINE_WEIGHTS, TEXT_SIZES } from '../sheet/paper.ts';
import { SheetTable } from '../sheet/SheetTable.tsx';
import { SheetText } from '../sheet/SheetText.tsx';
import { SheetTitle } from '../sheet/SheetTitle.tsx';
import { sheetTextWidth } from '../sheet/texts.ts';
import { PANEL_FILL, STEEL_FILL } from './colours.ts';
import type { FrameView } from './frameView.ts';
import {
  Block,
  FloorCut,
  FootingCut,
  Ground,
  PlinthCut,
  type SectionPlace,
  sectionPlace,
} from './section.tsx';
import { shortened } from './shortened.ts';

const SLOPE_SIZE = 2.5;

/** Section 1-1 of a building with its own frame, across its ridge. */
export function FrameSection({ view }: { view: FrameView }) {
  const { frame, geometry, roof, build, chamber } = view;
  const { S, sWalls, hAt, existing } = geometry;
  const { ground } = frame;
  const edges = edgesOf(view);
  const footingM = Math.max(0.6, ground.depth, ...frame.foundations.map(({ depth }) => depth));
  const extent = {
    ...{ left: edges.left - 1.2, right: edges.right + 1.2 },
    bottom: ground.z - footingM - 0.15,
    top: Math.max(roof.maxH + edges.panelM, sWalls.some(existing) ? edges.oldTop : 0) + 0.5,
  };
  const place = sectionPlace(extent, { x: 64, y: 24, w: 306, h: 170 });
  const { x, y, perM } = place;
  const under = y(extent.bottom);
  const floorMm = panelMm(chamber.input, 'floor');
  const { tRoom } = chamber.input.room;
  const layers = floorLayers(build, floorMm, tRoom < build.heatBelowC);
  const foot = -floorInsideM(layers);
  const { wallM } = plinthSizes(ground);
  // The layers under the walls end at the plinth.
  const plinthInside = (wall: WallId) => (existing(wall) ? 0 : geometry.t(wall) - wallM);
  const side: LevelSide = !existing(sWalls[0]) || existing(sWalls[1]) ? 'left' : 'right';
  const column = {
    ...{ side, toSheet: y, levels: levelsOf(view) },
    x: side === 'left' ? x(extent.left) - 3 : x(extent.right) + 3,
  };
  const rows = frame.rows.map(({ at }, i) => ({ name: geometry.rowNames[i]!, at }));
  // In the first span: columns may stand in the middle.
  const spanM = rows.length > 1 ? rows[1]!.at : S;
  const name = {
    box: { x: x(0.5), y: y(roof.low * 0.7), w: (spanM - 1) * perM, h: 0.4 * roof.low * perM },
    lines: [{ text: `${chamber.name}, ${numShort(tRoom)}\u00a0°C`, size: TEXT_SIZES.m }],
  };
  const toRidge = roof.kind === 'gable' ? S / 2 : S;
  const slopes = roof.eaveWalls.map((wall) => {
    const isLeft = wall === sWalls[0];
    const s = roof.kind === 'gable' ? (isLeft ? S / 4 : (3 * S) / 4) : S / 2;
    const slope = `i = ${numFixed(frame.geo.pct, 1)} % (${numFixed(frame.geo.deg, 1)}°)`;
    return {
      text: isLeft ? `← ${slope}` : `${slope} →`,
      x: x(s),
      y: y(hAt(s) + edges.panelM + 0.25) - 1,
    };
  });
  return (
    <>
      <SheetTitle x={215} y={16} t="Разрез 1-1." scale={place.scale} />
      <Ground place={place} from={extent.left} to={edges.wallLeft} level={ground.z} />
      <Ground place={place} from={edges.wallRight} to={extent.right} level={ground.z} />
      {sWalls.map(
        (wall, i) =>
          !existing(wall) && (
            <PlinthCut
              key={wall}
              place={place}
              at={i === 0 ? wallM / 2 - geometry.t(wall) : S + geometry.t(wall) - wallM / 2}
              bottom={ground.bottom}
              top={foot}
              sizes={plinthSizes(ground)}
            />
          ),
      )}
      <Columns view={view} place={place} part="footings" />
      <FloorCut
        {...{ place, layers }}
        inside={[0, S]}
        under={[-plinthInside(sWalls[0]), S + plinthInside(sWalls[1])]}
        stripped={ground.z - build.topsoilMm / 1000}
      />
      <Columns view={view} place={place} part="columns" />
      {sWalls.map((wall, i) => (
        <CutWall
          key={wall}
          view={view}
          place={place}
          wall={wall}
          isLeft={i === 0}
          foot={foot}
          top={edges.oldTop}
        />
      ))}
      <RoofCut view={view} place={place} panelM={edges.panelM} edges={edges.roof} />
      <AxisLines
        axes={rows.map((row) => ({ name: row.name, at: x(row.at) }))}
        lines="upright"
        bubblesAt={under + (rows.length > 2 ? 18 : 10)}
        end={y(extent.top) + 2}
      />
      <DimChain
        places={rows.map(({ at }) => at)}
        along="x"
        zero={x(0)}
        perM={perM}
        from={under}
        at={under + 6}
        wholeAt={under + 12.5}
      />
      <LevelColumn {...column} />
      <BoxLabel {...name} ink="#8a94a0" />
      {slopes.map(({ text, ...at }) => (
        <SheetText key={text} {...at} size={SLOPE_SIZE} anchor="middle" clear>
          {text}
        </SheetText>
      ))}
      <Leaders
        leaders={[
          {
            x: x(0.62 * toRidge),
            y: y(hAt(0.62 * toRidge) + edges.panelM / 2),
            lines: [
              `Кровельная сэндвич-панель ${frame.panel.filler} ${num(frame.panel.thicknessMm)} мм`,
              `по прогонам П1 ${frame.purlin.name}, ригель Р1 ${frame.rafter.section}`,
            ],
          },
          ...frame.rows
            .filter(({ onWall }) => onWall)
            .map(({ at }) => ({
              x: x(at === 0 ? 0.12 : at - 0.12),
              y: y(hAt(at) - frame.purlin.h / 1000 - frame.rafter.depth - 0.1),
              lines: ['ОС1 — опорный столик на анкерах', 'по расчёту после обследования стены'],
            })),
        ]}
        taken={[
          { x: 20, y: 5, w: 395, h: 14 },
          { x: x(extent.left), y: under, w: (extent.right - extent.left) * perM, h: 30 },
          ...levelBoxes(column),
          boxLabel(name.box, name.lines).box,
          ...sWalls.flatMap((wall, i) =>
            existing(wall)
              ? [
                  {
                    x: i === 0 ? x(edges.wallLeft) - 5 : x(edges.wallRight),
                    y: y(edges.oldTop),
                    w: 5,
                    h: 200,
                  },
                ]
              : [],
          ),
          ...slopes.map(({ text, ...at }) =>
            boxAround(at.x, at.y - 1, sheetTextWidth(text, SLOPE_SIZE), SLOPE_SIZE),
          ),
        ]}
        solid={[
          { x: x(edges.wallLeft), y: y(edges.oldTop), w: -edges.wallLeft * perM, h: 300 },
          { x: x(S), y: y(edges.oldTop), w: (edges.wallRight - S) * perM, h: 300 },
          ...geometry.columns.map(({ s }) => ({ x: x(s) - 1.5, y: y(roof.maxH), w: 3, h: 300 })),
          ...roofBoxes(view, place, edges.panelM),
        ]}
        busy={[{ x: x(0), y: y(0), w: S * perM, h: 100 }]}
      />
      <SheetTable
        x={22}
        y={232}
        rowH={5}
        cols={[66, 64, 14, 12, 18]}
        align="llccc"
        head={['Элемент', 'Сечение', 'L, м', 'Кол.', 'Масса, кг']}
        rows={frame.members.map(({ role, section, length, qty, massKg }) => [
          shortened(role, 40),
          shortened(section, 38),
          length > 0 ? numFixed(length) : '',
          qty,
          num(massKg),
        ])}
      />
      <NotesBlock x={22} y={232 + (frame.members.length + 1) * 5 + 5} w={205} lines={notesOf(view)} />
    </>
  );
}

/** The roof with its rafters in steps, from the eaves to the ridge. */
function roofBoxes({ geometry: { S, hAt }, frame }: FrameView, { x, y, perM }: SectionPlace, panelM: number) {
  const step = S / 24;
  return Array.from({ length: 24 }, (_, i) => {
    const heights = [hAt(i * step), hAt((i + 1) * step)];
    const top = y(Math.max(...heights) + panelM);
    const bottom = y(Math.min(...heights) - frame.purlin.h / 1000 - frame.rafter.depth);
    return { x: x(i * step), y: top, w: step * perM, h: bottom - top };
  });
}

/** Metres across the building: its outermost edges, and the outer faces of its walls. */
function edgesOf({ geometry, wallM, frame, roof }: FrameView) {
  const { S, sWalls, overhang, existing } = geometry;
  const [left, right] = sWalls.map((wall) => wallM(wall)) as [number, number];
  const panelM = frame.panel.thicknessMm / 1000 / roof.cos;
  return {
    left: -left - overhang(sWalls[0]),
    right: S + right + overhang(sWalls[1]),
    /** The roof ends at an old wall. */
    roof: [
      existing(sWalls[0]) ? 0 : -left - overhang(sWalls[0]),
      existing(sWalls[1]) ? S : S + right + overhang(sWalls[1]),
    ] as const,
    wallLeft: -left,
    wallRight: S + right,
    panelM,
    /** Where an old wall is cut off. */
    oldTop: roof.maxH + frame.panel.thicknessMm / 1000 + 1.2,
  };
}

/** Rows with columns; one at a wall stands inside it. */
function Columns({
  view,
  place,
  part,
}: {
  view: FrameView;
  place: SectionPlace;
  part: 'footings' | 'columns';
}) {
  const { frame, geometry } = view;
  const { column, ground, foundations } = frame;
  const columnM = column.h / 1000;
  const standing = frame.rows.flatMap((row, i) => {
    const spot = geometry.columns.find((one) => one.row === i);
    return spot ? [{ ...spot, colH: row.colH }] : [];
  });
  return standing.map(({ s, mark, colH }) => {
    const footing = foundations.find((one) => one.mark === mark);
    if (part === 'footings') {
      return (
        footing && (
          <FootingCut
            key={s}
            {...{ place, at: s, footing, columnM }}
            ground={ground.z}
            embedM={column.embed}
          />
        )
      );
    }
    return (
      <Block
        key={s}
        place={place}
        from={s - columnM / 2}
        to={s + columnM / 2}
        bottom={ground.z - PEDESTAL_COVER_M - column.embed}
        top={colH}
        fill={STEEL_FILL}
        weight={LINE_WEIGHTS.main}
        least={0.6}
      />
    );
  });
}

interface CutWallProps {
  view: FrameView;
  place: SectionPlace;
  wall: WallId;
  isLeft: boolean;
  /** Of the wall panels, and of an old wall the top. */
  foot: number;
  top: number;
}

/** A wall of panels on its plinth, or one of the old building. */
function CutWall({ view, place, wall, isLeft, foot, top }: CutWallProps) {
  const { geometry, frame, wallM } = view;
  const { S, hAt } = geometry;
  const { ground } = frame;
  const inner = isLeft ? 0 : S;
  const out = isLeft ? -1 : 1;
  const outer = inner + out * wallM(wall);
  const [from, to] = isLeft ? [outer, inner] : [inner, outer];
  if (!geometry.existing(wall)) {
    return (
      <Block
        {...{ place, from, to }}
        bottom={foot}
        top={hAt(inner)}
        fill={PANEL_FILL}
        weight={LINE_WEIGHTS.main}
      />
    );
  }
  return (
    <>
      <Block
        {...{ place, from, to, top }}
        bottom={ground.z - 0.6}
        hatch="h-steel"
        weight={LINE_WEIGHTS.main}
      />
      <SheetText
        x={place.x(outer) + (isLeft ? -1.8 : 3.6)}
        y={place.y((top + ground.z) / 2)}
        turn={-90}
        size={2.4}
        anchor="middle"
      >
        {`Стена существующего здания (${WALL_LETTERS[wall]})`}
      </SheetText>
    </>
  );
}

/** Rafter, purlins and roof panels, and the brackets that carry them at a wall. */
function RoofCut({
  view,
  place,
  panelM,
  edges: [left, right],
}: {
  view: FrameView;
  place: SectionPlace;
  panelM: number;
  edges: readonly [number, number];
}) {
  const { frame, geometry, roof } = view;
  const { S, hAt } = geometry;
  const { x, y } = place;
  const { purlin, rafter } = frame;
  const purlinM = purlin.h / 1000;
  const ridge = roof.kind === 'gable' ? [S / 2] : [];
  const band = (places: readonly number[], lower: number, upper: number) => {
    const edge = (by: number) => places.map((s) => `${x(s)} ${y(hAt(s) + by)}`);
    return `M${[...edge(upper), ...edge(lower).reverse()].join('L')}Z`;
  };
  const under = -purlinM - rafter.depth;
  return (
    <g stroke={INK} strokeWidth={LINE_WEIGHTS.main} strokeLinejoin="round">
      <path d={band([0, ...ridge, S], under, -purlinM)} fill="#c9d1da" />
      {frame.purlinAt.map((s) => (
        <Block
          key={s}
          place={place}
          from={s - purlin.b / 2000}
          to={s + purlin.b / 2000}
          bottom={hAt(s) - purlinM}
          top={hAt(s)}
          fill={INK}
          least={0.8}
        />
      ))}
      <path d={band([left, ...ridge, right], 0, panelM)} fill={PANEL_FILL} />
      {frame.rows
        .filter(({ onWall }) => onWall)
        .map(({ at }) => (
          <path
            key={at}
            d={`M${x(at)} ${y(hAt(at) + under)}h${(at === 0 ? 0.25 : -0.25) * place.perM}L${x(at)} ${y(hAt(at) + under - 0.3)}Z`}
            fill={INK}
          />
        ))}
    </g>
  );
}

function levelsOf({ frame, roof }: FrameView) {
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
    { z: roof.low, note: 'низ кровли у карниза' },
    { z: roof.high, note: roof.kind === 'gable' ? 'низ кровли в коньке' : 'низ кровли вверху' },
  ];
}

function notesOf({ frame, roof }: FrameView): string[] {
  const { steelKg, panel } = frame;
  return [
    `Металл ${numFixed(steelKg / 1000)} т (${numFixed(steelKg / (roof.L * roof.W), 1)} кг/м² плана). Кровельная панель ${num(panel.thicknessMm)} мм: снег ${num(panel.qKgf)} кгс/м², несёт ${num(panel.allowKgf)} кгс/м².`,
    'Нагрузки — СП 20.13330.2016, проверки — СП 16.13330.2017 упрощённо. Не рабочий проект КМ/КЖ.',
  ];
}
