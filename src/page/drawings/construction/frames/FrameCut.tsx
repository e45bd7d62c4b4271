import { isBaseHeated } from '../../../../core/construction/ground/floorHeating.ts';
import { floorInsideM, floorLayers } from '../../../../core/construction/ground/floorLayers.ts';
import { PEDESTAL_COVER_M } from '../../../../core/construction/ground/footings.ts';
import { plinthSizes } from '../../../../core/construction/ground/groundworks.ts';
import { panelMm } from '../../../../core/construction/panels/surfacePanels.ts';
import type { WallId } from '../../../../core/records.ts';
import { WALL_LETTERS } from '../../../../core/room/surfaces.ts';
import { INK, LINE_WEIGHTS } from '../../sheet/paper.ts';
import { SheetText } from '../../sheet/SheetText.tsx';
import { PANEL_FILL, STEEL_FILL } from '../colours.ts';
import {
  Block,
  FloorCut,
  FootingCut,
  Ground,
  PlinthCut,
  type SectionExtent,
  type SectionPlace,
} from '../section.tsx';
import { TrussLines } from '../TrussLines.tsx';
import type { FrameView } from './frameView.ts';

export interface FrameCutProps {
  view: FrameView;
  place: SectionPlace;
  extent: SectionExtent;
}

/** What a section across the ridge cuts: ground, plinth, footings, floor, columns, walls and roof. */
export function FrameCut({ view, place, extent }: FrameCutProps) {
  const {
    frame: { ground },
    geometry,
    build,
    chamber,
  } = view;
  const { S, sWalls, existing } = geometry;
  const edges = frameEdges(view);
  const layers = floorLayers(build, panelMm(chamber.input, 'floor'), isBaseHeated(chamber, build));
  const foot = -floorInsideM(layers);
  const sizes = plinthSizes(ground);
  const { wallM } = sizes;
  // The layers under the walls end at the plinth.
  const plinthInside = (wall: WallId) => (existing(wall) ? 0 : geometry.t(wall) - wallM);
  return (
    <>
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
              sizes={sizes}
            />
          ),
      )}
      <Columns view={view} place={place} part="footings" />
      <FloorCut
        place={place}
        layers={layers}
        inside={[0, S]}
        under={[-plinthInside(sWalls[0]), S + plinthInside(sWalls[1])]}
        stripped={ground.z - build.topsoilMm / 1000}
      />
      {boxesAcross(view).map(({ id, from, to, height }) => (
        <Block
          key={id}
          place={place}
          from={from}
          to={to}
          bottom={0}
          top={height}
          weight={LINE_WEIGHTS.thin}
        />
      ))}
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
    </>
  );
}

/** The rooms inside it as they are seen along the ridge; what is lower comes last, so that nothing hides it. */
export function boxesAcross({ boxes, geometry }: FrameView) {
  return boxes
    .map(({ id, name, x, y, length, width, height }) => {
      const [from, size] = geometry.axis === 'y' ? [y, width] : [x, length];
      return { id, name, from, to: from + size, height };
    })
    .sort((a, b) => b.height - a.height);
}

/** Metres across the building: its outermost edges, and the outer faces of its walls. */
export function frameEdges({ geometry, wallM, frame, roof }: FrameView) {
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
    /** Height at which an old wall is cut off. */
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
  /** Foot of the wall panels. */
  foot: number;
  /** Top of an old wall. */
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
  const { S, hAt, freeAt, trusses } = geometry;
  const { x, y } = place;
  const { purlin, rafter } = frame;
  const purlinM = purlin.h / 1000;
  const ridge = roof.kind === 'gable' ? [S / 2] : [];
  const band = (places: readonly number[], lower: number, upper: number) => {
    const edge = (by: number) => places.map((s) => `${x(s)} ${y(hAt(s) + by)}`);
    return `M${[...edge(upper), ...edge(lower).reverse()].join('L')}Z`;
  };
  return (
    <g stroke={INK} strokeWidth={LINE_WEIGHTS.main} strokeLinejoin="round">
      {trusses.length > 0 ? (
        <TrussLines place={place} trusses={trusses} />
      ) : (
        <path d={band([0, ...ridge, S], -purlinM - rafter.depth, -purlinM)} fill="#c9d1da" />
      )}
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
            d={`M${x(at)} ${y(freeAt(at))}h${(at === 0 ? 0.25 : -0.25) * place.perM}L${x(at)} ${y(freeAt(at) - 0.3)}Z`}
            fill={INK}
          />
        ))}
    </g>
  );
}
