import { memo, useId } from 'react';
import { memoByRef } from '../../../core/memo.ts';
import { type PlanRect, type Segment, sharedWallSegment } from '../../../core/plan/rects.ts';
import { formatSize } from '../../../core/project/planEdits.ts';
import { misplacedRooms, type PlanRoom, type ProjectPlan } from '../../../core/project/planSpace.ts';
import type { ChamberInput, WorkingChamber } from '../../../core/records.ts';
import { doorsOf } from '../../../core/room/doorTypes.ts';
import { WALL_LETTERS } from '../../../core/room/surfaces.ts';
import { clamp, numShort } from '../../../core/text/numbers.ts';
import { boxAround, type ScreenBox } from '../../drawings/boxes.ts';
import { firstFreeOption } from '../../drawings/labels/labels.ts';
import { BuildingPicture, buildingLayout } from './BuildingPicture.tsx';
import { DimensionMark } from './DimensionMark.tsx';
import { type Dimension, dimension, roomDimensions, takenBy } from './dimensions.ts';
import { type GhostRoom, GhostShape } from './GhostShape.tsx';
import type { PlanGesture } from './gestures.ts';
import { type PlanHit, WALL_OF_SIDE } from './hitTest.ts';
import { PlanGrid } from './PlanGrid.tsx';
import styles from './PlanPicture.module.css';
import { placeNames } from './planNames.ts';
import { boxOf, type Projection, toPicture } from './projection.ts';
import { RoomNames } from './RoomNames.tsx';
import { SideLines } from './SideLines.tsx';

export interface PlanPictureProps {
  plan: ProjectPlan;
  /** Rooms as they are shown, in the order of the plan. */
  rooms: readonly WorkingChamber[];
  projection: Projection;
  /** The open room. */
  selected?: string | undefined;
  /** The next press adds a room: the open one shows neither handles nor dimensions. */
  isAdding: boolean;
  isBuildingSelected: boolean;
  gesture?: PlanGesture | undefined;
  hover?: PlanHit | undefined;
  /** Where a click would put a new room. */
  ghost?: GhostRoom | undefined;
  /** Layers that are switched off leave their place to others. */
  hidden: readonly string[];
  /** Dimensions open on a click. */
  onDimension?: ((dimension: Dimension) => void) | undefined;
}

/** A room where it is shown: the one being dragged away from its place on the plan. */
interface ShownRoom {
  room: PlanRoom;
  input: ChamberInput;
  r: PlanRect;
  box: ScreenBox;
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
  const hatch = useId();
  const shown = shownRooms(props);
  const dragged = gesture?.kind === 'move' || gesture?.kind === 'resize' ? gesture : undefined;
  const marked = shown.find(({ room }) => room.id === (dragged?.id ?? selected));
  const inHand = isAdding ? undefined : marked;
  const misplaced = misplacedRooms(plan);
  const building = buildingLayout(
    plan,
    gesture?.kind === 'building' ? gesture.frame : undefined,
    shown.map(({ box }) => box),
    projection,
  );

  const dimensions = [
    ...(inHand ? roomDimensions(plan, inHand.room, inHand.r, projection) : []),
    ...(building?.dimensions ?? []),
  ];
  const letters = inHand ? wallLetters(inHand.box, dimensions) : [];
  const taken = [
    ...(hidden.includes('dims') ? [] : dimensions.flatMap(takenBy)),
    ...letters.map(({ box }) => box),
    ...(inHand ? cornersOf(inHand.box) : []),
  ];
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
          {...sidesOf(box)}
        />
      ))}
      {building?.columns.map((column) => (
        <rect key={`${column.x} ${column.y}`} className={styles.column} {...sidesOf(column)} />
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
          {...sidesOf(marked.box)}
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
          <rect key={`${corner.x} ${corner.y}`} className={styles.handle} {...sidesOf(corner)} />
        ))}
      {ghost && <GhostShape ghost={ghost} projection={projection} />}
      {gesture?.kind === 'draw' && gesture.moved && !gesture.blocked && (
        <DrawnFrame r={gesture.r} projection={projection} />
      )}
      <RoomNames labels={[...names]} />
      <g data-layer="labels" className={styles.letters}>
        {letters.map(({ box, data }) => (
          <g key={data}>
            <rect {...sidesOf(box)} rx={3} />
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

function PlanLine({ line, projection }: { line: Segment; projection: Projection }) {
  const a = toPicture(projection, { x: line.x1, y: line.y1 });
  const b = toPicture(projection, { x: line.x2, y: line.y2 });
  return <line x1={a.x} y1={a.y} x2={b.x} y2={b.y} />;
}

/** The rooms from the lowest up: rooms inside others over them, what is being dragged over all. */
function shownRooms({ plan, rooms, projection, gesture, selected }: PlanPictureProps): ShownRoom[] {
  const placeOf = (room: PlanRoom): PlanRect => {
    if (gesture?.kind !== 'move' && gesture?.kind !== 'resize') return room;
    if (gesture.id === room.id) return gesture.r;
    if (gesture.kind === 'resize' || gesture.id !== room.host) return room;
    const { r, r0 } = gesture;
    return { ...room, x: room.x + r.x - r0.x, y: room.y + r.y - r0.y };
  };
  const level = ({ room }: ShownRoom) => (room.host ? 2 : 0) + (room.id === selected ? 1 : 0);
  return plan.rooms
    .flatMap((room, i): ShownRoom[] => {
      const input = rooms[i]?.input;
      const r = placeOf(room);
      return input ? [{ room, input, r, box: boxOf(projection, r) }] : [];
    })
    .sort((a, b) => level(a) - level(b));
}

type RoomLook = 'machine' | 'corridor' | 'existing' | 'frozen' | 'cold' | 'warm';

function roomLook(input: ChamberInput): RoomLook {
  if (input.machineRoom) return 'machine';
  if (input.existingRoom) return doorsOf(input).length > 0 ? 'existing' : 'corridor';
  const { tRoom } = input.room;
  if (tRoom <= -5) return 'frozen';
  return tRoom < 8 ? 'cold' : 'warm';
}

/** The walls that rooms share. */
const contactsOnce = memoByRef(({ rooms }: ProjectPlan) =>
  rooms.flatMap((a, i) => rooms.slice(i + 1).flatMap((b) => sharedWallSegment(a, b) ?? [])),
);

function contactsAt(shown: readonly ShownRoom[], id: string): Segment[] {
  const one = shown.find(({ room }) => room.id === id);
  if (!one) return [];
  return shown.flatMap(({ room, r }) => (room.id === id ? [] : (sharedWallSegment(one.r, r) ?? [])));
}

const HANDLE_PX = 8;
const LETTER_PX = 15;
const SHORTEST_LETTERED_PX = 34;
/**
 * Least side of a room with its letters inside. In a smaller one they stand outside, so that its name keeps its place.
 */
const LETTERS_ON_WALLS_PX = 110;

function cornersOf({ x, y, w, h }: ScreenBox): ScreenBox[] {
  return [x, x + w].flatMap((cx) => [y, y + h].map((cy) => boxAround(cx, cy, HANDLE_PX, HANDLE_PX)));
}

/** The letters of the walls, each in the middle of its wall or a little beside it. */
function wallLetters({ x, y, w, h }: ScreenBox, dimensions: readonly Dimension[]) {
  const out = Math.min(w, h) < LETTERS_ON_WALLS_PX ? LETTER_PX / 2 + 1 : 0;
  const sides = [
    { side: 'left', x: x - out, y: y + h / 2, along: h, isUpright: true },
    { side: 'right', x: x + w + out, y: y + h / 2, along: h, isUpright: true },
    { side: 'bottom', x: x + w / 2, y: y + h + out, along: w, isUpright: false },
    { side: 'top', x: x + w / 2, y: y - out, along: w, isUpright: false },
  ] as const;
  const requests = sides
    .filter(({ along }) => along >= SHORTEST_LETTERED_PX)
    .map(({ side, isUpright, ...at }) => ({
      key: side,
      priority: 0,
      options: [0, -1, 1].map((step) => ({
        box: isUpright
          ? boxAround(at.x, at.y + 22 * step, LETTER_PX, LETTER_PX)
          : boxAround(at.x + 26 * step, at.y, LETTER_PX, LETTER_PX),
        data: WALL_LETTERS[WALL_OF_SIDE[side]],
      })),
    }));
  return [...firstFreeOption(requests, dimensions.flatMap(takenBy)).values()];
}

function sidesOf({ x, y, w, h }: ScreenBox) {
  return { x, y, width: Math.max(1, w), height: Math.max(1, h) };
}
