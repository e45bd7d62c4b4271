/*
 * Lays out an existing building in screen pixels and draws it under the rooms. The layout step
 * turns metres into boxes, axis marks, columns and dimensions through the projection; the
 * component then draws hall, axes and walls from that result. Both rows of axes share one drawing
 * routine, which is told by a small set of functions whether it runs along the top or down the
 * left side.
 */
import { buildingAxes, buildingColumns } from '../../../core/plan/building.ts';
import type { RectSide } from '../../../core/plan/rects.ts';
import { type BuildingFrame, formatMeters } from '../../../core/project/edits/planEdits.ts';
import { outlineOf, type ProjectPlan } from '../../../core/project/planSpace.ts';
import { AxisRow } from '../../drawings/AxisRow.tsx';
import { type AxisMark, axisMarks } from '../../drawings/axisMarks.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../../drawings/boxes.ts';
import { nudgeLabel } from '../../drawings/labels/labels.ts';
import { textWidth } from '../../kit/textWidth.ts';
import styles from './BuildingPicture.module.css';
import { buildingDimensions, type Dimension, tick } from './dimensions.ts';
import { boxOf, type Projection, toPicture } from './projection.ts';
import { SideLines } from './SideLines.tsx';

// Distances from the building, or from the rooms outside that stand before it, px.
const BUBBLE = { r: 9, off: 64 };
/**
 * Going outwards, the chain of spans lies at 16, its text at 24 and the total at 36, while the
 * bubbles, centred at 64 with radius 9, begin at 55. Changing one offset can make the rows
 * collide.
 */
const CHAIN_OFF = 16;
const SPAN_TEXT_OFF = 24;
const TOTAL_OFF = 36;
const BARE_AXIS_OFF = 40;
/**
 * How far the axis lines run past the far wall.
 */
const AXIS_BEYOND = 12;
const SPAN_FONT = 11;
/** Closer axes without a bubble, and their chain, would only be a blot. */
const CLOSEST_AXES_PX = 7;
/**
 * Below this spacing on screen the columns are left out.
 */
const SMALLEST_STEP_PX = 8;

/** The building as it stands in the picture. */
export interface BuildingLayout {
  /**
   * The inner face of the walls; outline is the outer face, and the walls are the ring between
   * them.
   */
  hall: ScreenBox;
  outline: ScreenBox;
  xs: AxisMark[];
  ys: AxisMark[];
  /** The upper left corner that the axes keep clear of. */
  clear: { x: number; y: number };
  columns: ScreenBox[];
  dimensions: Dimension[];
}

/**
 * The building in the picture; nothing without a building. `frame` is the outline being dragged; the axes follow it.
 */
export function buildingLayout(
  { building: stored }: ProjectPlan,
  frame: BuildingFrame | undefined,
  rooms: readonly ScreenBox[],
  projection: Projection,
): BuildingLayout | undefined {
  if (!stored) return undefined;
  // At rest the inner corner of the hall is the origin of the plan. During a drag the frame may
  // move that corner as well as change the size.
  const { x0, y0, length, width } = frame ?? { x0: 0, y0: 0, length: stored.length, width: stored.width };
  // A copy with the dragged size, so that outline, axes and columns are all computed from the same
  // figures.
  const building = { ...stored, length, width };
  const hallRect = { x: x0, y: y0, length, width };
  const outer = outlineOf(building);
  // The outline is given relative to the hall's corner, so it has to be shifted by the same x0 and
  // y0.
  const outline = boxOf(projection, { ...outer, x: outer.x + x0, y: outer.y + y0 });
  const hall = boxOf(projection, hallRect);
  // The corner is moved with regard to the rooms' boxes; axes and total dimensions are then
  // measured from it, not from the wall.
  const { xL, yT } = nudgeLabel(rooms, outline, 77, 9, 12);

  // Axis positions are metres from the hall's corner. Only one coordinate of each projected point
  // is used, so the other is passed as 0.
  const axes = buildingAxes(building);
  return {
    hall,
    outline,
    xs: axisMarks(axes.xs, (at) => toPicture(projection, { x: x0 + at, y: 0 }).x, BUBBLE.r),
    ys: axisMarks(axes.ys, (at) => toPicture(projection, { x: 0, y: y0 + at }).y, BUBBLE.r),
    clear: { x: xL, y: yT },
    columns: columnBoxes(building, { x: x0, y: y0 }, projection),
    dimensions: buildingDimensions(hall, { x: xL - TOTAL_OFF, y: yT - TOTAL_OFF }, hallRect),
  };
}

function columnBoxes(
  building: NonNullable<ProjectPlan['building']>,
  { x: x0, y: y0 }: { x: number; y: number },
  projection: Projection,
): ScreenBox[] {
  const { stepX, stepY, columnMm } = building;
  const { s } = projection;
  // A step of 6 m at 1.2 px per metre gives 7.2 px, below the limit, so no columns are drawn. A
  // step of 0 ends here as well.
  if (Math.min(stepX, stepY) * s < SMALLEST_STEP_PX) return [];
  // The true size, but with a minimum so that columns stay visible: up to 4 px, and no more than a
  // quarter of either step. With 400 mm columns, 6 m steps and 5 px per metre, the true 2 px
  // become 4; at 20 px per metre the true 8 px are used.
  const side = Math.max(Math.min(4, (stepX * s) / 4, (stepY * s) / 4), (columnMm / 1000) * s);
  const picture = { x: 0, y: 0, w: projection.w, h: projection.h };
  // Columns wholly outside the picture are dropped after projection.
  return buildingColumns(building)
    .map((column) => toPicture(projection, { x: column.x + x0, y: column.y + y0 }))
    .map(({ x, y }) => boxAround(x, y, side, side))
    .filter((box) => boxesOverlap(box, picture));
}

export interface BuildingPictureProps {
  layout: BuildingLayout;
  isSelected: boolean;
  /** Walls of the building under the pointer. */
  sides: readonly RectSide[];
}

/** The existing building under the rooms: hall, axes and walls. */
export function BuildingPicture({ layout, isSelected, sides }: BuildingPictureProps) {
  const { hall, outline } = layout;
  // Half the thickness of the left wall, applied to all four sides. With the outline at 100 and
  // the hall at 110 it is 5, so the box for the side marks starts at 105 and is 10 px narrower
  // than the outline.
  const wall = (hall.x - outline.x) / 2;
  const middleOfWalls = {
    x: outline.x + wall,
    y: outline.y + wall,
    w: outline.w - 2 * wall,
    h: outline.h - 2 * wall,
  };
  // The path holds two rectangles, and the even-odd rule fills only the ring between them, leaving
  // the hall open.
  return (
    <>
      <rect className={styles.hall} x={hall.x} y={hall.y} width={hall.w} height={hall.h} />
      <g data-layer="building" className={styles.axes}>
        <Axes row={layout.xs} {...alongX(layout)} />
        <Axes row={layout.ys} {...alongY(layout)} />
      </g>
      <path
        className={styles.walls}
        data-selected={isSelected || undefined}
        fillRule="evenodd"
        d={ringPart(outline) + ringPart(hall)}
      />
      <g className={styles.sides}>
        <SideLines box={middleOfWalls} sides={sides} />
      </g>
    </>
  );
}

/** How a row of axes stands: where its bubbles are, and how a point off the row and along it lies. */
interface RowPlace {
  /**
   * A positive off leads away from the building, a negative one into it and across.
   */
  at: (along: number, off: number) => { x: number; y: number };
  /** Distance from the clear edge to the far wall. */
  depth: number;
  /**
   * True for the row down the left side, whose axis lines are level and whose texts are rotated.
   */
  isTurned: boolean;
}

function alongX({ clear, outline }: BuildingLayout): RowPlace {
  const at = (along: number, off: number) => ({ x: along, y: clear.y - off });
  return { at, depth: outline.y + outline.h - clear.y, isTurned: false };
}

function alongY({ clear, outline }: BuildingLayout): RowPlace {
  const at = (along: number, off: number) => ({ x: clear.x - off, y: along });
  return { at, depth: outline.x + outline.w - clear.x, isTurned: true };
}

/** One row of axes with its bubbles and the chain of its spans. */
function Axes({ row, at, depth, isTurned }: RowPlace & { row: readonly AxisMark[] }) {
  // The one coordinate that changes with the distance from the row: x for the turned row, y for
  // the other.
  const across = (off: number) => (isTurned ? at(0, off).x : at(0, off).y);
  // Judged by the average gap: 11 axes over 60 px have 10 gaps and need 70, so they are dense. The
  // row must have at least one axis.
  const isDense = Math.abs(row.at(-1)!.place - row[0]!.place) < CLOSEST_AXES_PX * (row.length - 1);
  // With two axes the only span would repeat the total dimension, so a chain needs three.
  const hasChain = row.length > 2 && !isDense;
  const ends = [at(row[0]!.place, CHAIN_OFF), at(row.at(-1)!.place, CHAIN_OFF)] as const;
  return (
    <>
      <AxisRow
        marks={row}
        lines={isTurned ? 'level' : 'upright'}
        bubblesAt={across(BUBBLE.off)}
        end={across(-depth - AXIS_BEYOND)}
        bareAt={isDense ? null : across(BARE_AXIS_OFF)}
        radius={BUBBLE.r}
      />
      {hasChain && (
        <path
          className={styles.chain}
          d={`M${ends[0].x} ${ends[0].y}L${ends[1].x} ${ends[1].y}${row
            .map(({ place }) => tick(at(place, CHAIN_OFF)))
            .join('')}`}
        />
      )}
      {hasChain &&
        row
          .slice(1)
          .map((axis, i) => <Span key={axis.label} from={row[i]!} to={axis} at={at} isTurned={isTurned} />)}
    </>
  );
}

function Span({ from, to, at, isTurned }: Omit<RowPlace, 'depth'> & { from: AxisMark; to: AxisMark }) {
  const text = formatMeters(to.at - from.at);
  // A span too short for its text and 8 px of room stays unlabelled, though its ticks are still
  // drawn.
  if (Math.abs(to.place - from.place) <= textWidth(text, SPAN_FONT) + 8) return null;
  // The middle of the span, which is also the centre of rotation, so turned text stays in place.
  const { x, y } = at((from.place + to.place) / 2, SPAN_TEXT_OFF);
  return (
    <text
      className={styles.chainText}
      x={x}
      y={y}
      fontSize={SPAN_FONT}
      transform={isTurned ? `rotate(-90 ${x} ${y})` : undefined}
    >
      {text}
    </text>
  );
}

function ringPart({ x, y, w, h }: ScreenBox): string {
  // Relative steps right, down and left, then closed; each call gives a complete subpath, so two
  // can simply be joined.
  return `M${x} ${y}h${w}v${h}h${-w}z`;
}
