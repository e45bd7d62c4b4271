/*
 * Turns the plan, the projection and the current gesture into one SVG. Rooms are first resolved to
 * screen boxes, and the building's layout, the dimensions, the wall letters and the names are then
 * worked out from them in that order, so that later texts can avoid what earlier ones occupy. The
 * order of the elements is the drawing order: grid and building lie lowest, dimensions on top. It
 * keeps no state of its own and is memoised, so it redraws when a prop changes identity.
 */
import { memo, useId } from 'react';
import type { PlanRect, Segment } from '../../../core/plan/rects.ts';
import { formatSize } from '../../../core/project/edits/planEdits.ts';
import { misplacedRooms } from '../../../core/project/planSpace.ts';
import { clamp, numShort } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../../drawings/boxes.ts';
import { BuildingPicture, buildingLayout } from './BuildingPicture.tsx';
import { DimensionMark } from './DimensionMark.tsx';
import { type Dimension, dimension, roomDimensions, takenBy } from './dimensions.ts';
import { type GhostRoom, GhostShape } from './GhostShape.tsx';
import type { PlanHit } from './hitTest.ts';
import { PlanGrid } from './PlanGrid.tsx';
import styles from './PlanPicture.module.css';
import { placeNames } from './planNames.ts';
import { boxOf, type Projection, toPicture } from './projection.ts';
import { RoomNames } from './RoomNames.tsx';
import { cornersOf, wallLetters } from './roomMarks.ts';
import { SideLines } from './SideLines.tsx';
import { contactsAt, contactsOnce, type RoomsToShow, roomLook, shownRooms } from './shownRooms.ts';

/**
 * The plan, the room inputs, the projection, the selection and the gesture come from the extended
 * type, because finding the shown rooms needs them too.
 */
export interface PlanPictureProps extends RoomsToShow {
  /** The next press adds a room: the open one shows neither handles nor dimensions. */
  isAdding: boolean;
  isBuildingSelected: boolean;
  hover?: PlanHit | undefined;
  /** Where a click would put a new room. */
  ghost?: GhostRoom | undefined;
  /** Layers that are switched off leave their place to others. */
  hidden: readonly string[];
  /** Dimensions open on a click. */
  onDimension?: ((dimension: Dimension) => void) | undefined;
}

/** The rooms, the building around them, and what the pointer is doing to them. */
export const PlanPicture = memo(function PlanPicture(props: PlanPictureProps) {
  const {
    plan,
    projection,
    selected,
    isAdding,
    isBuildingSelected,
    gesture,
    hover,
    ghost,
    hidden,
    onDimension,
  } = props;
  // A pattern is looked up by id across the whole document, so the id has to be unique for every
  // picture on the page.
  const hatch = useId();
  const shown = shownRooms(props);
  // Narrows the gesture to the two kinds that carry a room; drawing, panning or dragging the
  // building leaves this undefined.
  const dragged = gesture?.kind === 'move' || gesture?.kind === 'resize' ? gesture : undefined;
  // A dragged room takes precedence over the selected one, so the frame follows the pointer even
  // when the two differ.
  const marked = shown.find(({ room }) => room.id === (dragged?.id ?? selected));
  const inHand = isAdding ? undefined : marked;
  // Judged from the plan passed in, not from the gesture. During a drag the result still speaks of
  // the room's old place, which is why the dragged room is left out of the clash marks below.
  const misplaced = misplacedRooms(plan);
  // Takes the frame being dragged when the building is the one in hand, and the boxes of the rooms
  // as shown. The result may be absent, so its uses below are optional.
  const building = buildingLayout(
    plan,
    gesture?.kind === 'building' ? gesture.frame : undefined,
    shown.map(({ box }) => box),
    projection,
  );

  // The open room's dimensions come first and the building's after them. With no room in hand, the
  // building's remain.
  const dimensions = [
    ...(inHand ? roomDimensions(plan, inHand.room, inHand.r, projection) : []),
    ...(building?.dimensions ?? []),
  ];
  // The letters are placed with the dimensions already known, and the names below receive both as
  // taken space.
  const letters = inHand ? wallLetters(inHand.box, dimensions) : [];
  // With 'dims' in the hidden list the names may use the place of the dimensions. Letters and
  // corner handles keep theirs regardless of that layer.
  const taken = [
    ...(hidden.includes('dims') ? [] : dimensions.flatMap(takenBy)),
    ...letters.map(({ box }) => box),
    ...(inHand ? cornersOf(inHand.box) : []),
  ];
  // Rooms hosted by this one are passed as inner boxes, so that the name of the outer room can be
  // placed with regard to them.
  const names = placeNames(
    shown.map(({ room, input, r, box }) => ({
      id: room.id,
      name: room.name,
      temperature: `${numShort(input.room.tRoom)} °C`,
      size: formatSize(r),
      box,
      inner: shown.filter((one) => one.room.host === room.id).map((one) => one.box),
      isInHand: room.id === inHand?.room.id,
    })),
    taken,
  );
  // Sides are highlighted just while nothing is being dragged or placed. A hover over a room's
  // body has no side to show and is dropped here.
  const hoveredSides = !gesture && !ghost && hover && hover.kind !== 'room' ? hover : undefined;
  const hoveredRoom =
    hoveredSides?.kind === 'edge' ? shown.find(({ room }) => room.id === hoveredSides.id) : undefined;

  return (
    <svg
      className={styles.picture}
      width={projection.w}
      height={projection.h}
      role="img"
      aria-label="План помещений"
    >
      <defs>
        <pattern id={hatch} width={8} height={8} patternUnits="userSpaceOnUse" patternTransform="rotate(45)">
          <rect className={styles.hatchGround} width={8} height={8} />
          <rect className={styles.hatchLine} width={2} height={8} />
        </pattern>
      </defs>
      <PlanGrid projection={projection} />
      {building && (
        <BuildingPicture
          layout={building}
          isSelected={isBuildingSelected}
          sides={
            gesture?.kind === 'building'
              ? gesture.sides
              : hoveredSides?.kind === 'bedge'
                ? hoveredSides.sides
                : []
          }
        />
      )}
      {shown.map(({ room, input, box }) => (
        <rect
          key={room.id}
          className={styles.room}
          data-room={room.id}
          data-look={roomLook(input)}
          data-clash={(misplaced.has(room.id) && room.id !== dragged?.id) || undefined}
          fill={roomLook(input) === 'existing' ? `url(#${hatch})` : undefined}
          {...rectProps(box)}
        />
      ))}
      {building?.columns.map((column) => (
        <rect key={`${column.x} ${column.y}`} className={styles.column} {...rectProps(column)} />
      ))}
      <g className={styles.contacts} strokeWidth={clamp(projection.s / 4, 1.5, 3.5)}>
        {(dragged ? contactsAt(shown, dragged.id) : contactsOnce(plan)).map((line, i) => (
          <PlanLine key={i} line={line} projection={projection} />
        ))}
      </g>
      {marked && (
        <rect
          className={styles.frameInHand}
          data-clash={(misplaced.has(marked.room.id) && !dragged) || undefined}
          {...rectProps(marked.box)}
        />
      )}
      {hoveredRoom && hoveredSides && (
        <g className={styles.edges}>
          <SideLines box={hoveredRoom.box} sides={hoveredSides.sides} />
        </g>
      )}
      {gesture && 'guides' in gesture && (
        <g className={styles.guides}>
          {gesture.guides.map((line) => (
            <PlanLine key={Object.values(line).join(' ')} line={line} projection={projection} />
          ))}
        </g>
      )}
      {inHand &&
        cornersOf(inHand.box).map((corner) => (
          <rect key={`${corner.x} ${corner.y}`} className={styles.handle} {...rectProps(corner)} />
        ))}
      {ghost && <GhostShape ghost={ghost} projection={projection} />}
      {gesture?.kind === 'draw' && gesture.moved && !gesture.blocked && (
        <DrawnFrame r={gesture.r} projection={projection} />
      )}
      <RoomNames labels={[...names]} />
      <g data-layer="labels" className={styles.letters}>
        {letters.map(({ box, data }) => (
          <g key={data}>
            <rect {...rectProps(box)} rx={3} />
            <text x={box.x + box.w / 2} y={box.y + box.h / 2}>
              {data}
            </text>
          </g>
        ))}
      </g>
      <g data-layer="dims">
        {dimensions.map((one) => (
          <DimensionMark key={one.key} dimension={one} onOpen={onDimension} />
        ))}
      </g>
    </svg>
  );
});

/** A frame being drawn, with its size outside of it. */
function DrawnFrame({ r, projection }: { r: PlanRect; projection: Projection }) {
  // The picture's y grows downwards, so y plus height is the lower edge. The length stands 14 px
  // below it and the width 14 px left of the frame. Each is left out when its side is 30 px or
  // shorter. The ghost gets no title and therefore writes nothing inside, and without an open
  // handler the numbers cannot be clicked.
  const box = boxOf(projection, r);
  const right = box.x + box.w;
  const low = box.y + box.h;
  return (
    <>
      <GhostShape ghost={{ r, ok: true }} projection={projection} />
      {box.w > 30 && (
        <DimensionMark
          dimension={dimension('length', { x: box.x, y: low + 14 }, { x: right, y: low + 14 }, r.length, {
            tone: 'frame',
            otherSide: true,
          })}
        />
      )}
      {box.h > 30 && (
        <DimensionMark
          dimension={dimension('width', { x: box.x - 14, y: low }, { x: box.x - 14, y: box.y }, r.width, {
            tone: 'frame',
          })}
        />
      )}
    </>
  );
}

/**
 * Converts both ends from plan metres to picture pixels. The stroke width stays in pixels and does
 * not grow with the line.
 */
function PlanLine({ line, projection }: { line: Segment; projection: Projection }) {
  const a = toPicture(projection, { x: line.x1, y: line.y1 });
  const b = toPicture(projection, { x: line.x2, y: line.y2 });
  return <line x1={a.x} y1={a.y} x2={b.x} y2={b.y} />;
}

/** Even the smallest thing is seen. */
function rectProps({ x, y, w, h }: ScreenBox) {
  // SVG does not draw a rectangle of zero width or height, so a wall 0.3 px thick on screen
  // becomes 1 px.
  return { x, y, width: Math.max(1, w), height: Math.max(1, h) };
}
