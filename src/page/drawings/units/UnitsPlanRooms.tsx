/*
 * Draws the rooms beneath the equipment and, as a separate component, the names above it;
 * UnitsPlan puts the blocks of the rooms between the two. Floors come first, then the outline of
 * the active room, then stored goods and outdoor walls. Names are placed by `planNames`, and the
 * letters of the active room's walls afterwards, around what is already taken. No drag is passed
 * to either component.
 */
import { memo } from 'react';
import { memoByRef } from '../../../core/memo.ts';
import { wallSeg } from '../../../core/placement/wallRuns.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import type { WorkingChamber } from '../../../core/records.ts';
import { OUT, surfaceOf, WALL_LETTERS, WALLS } from '../../../core/room/surfaces.ts';
import { storageLayout } from '../../../core/storage/storage.ts';
import { classes } from '../../kit/classes.ts';
import { useAfterFrame } from '../../kit/useAfterFrame.ts';
import styles from './UnitsPlan.module.css';
import type { Patterns } from './UnitsPlanPatterns.tsx';
import { marked } from './unitsPlanElements.ts';
import { nameBox, planNames, type RoomName } from './unitsPlanNames.ts';
import type { DrawnPlan } from './unitsPlanObstacles.ts';
import type { UnitsPlanPicture } from './unitsPlanPicture.ts';
import { rectOf, roomBox, wallMarks } from './unitsPlanShapes.ts';

export interface UnitsPlanRoomsProps extends DrawnPlan {
  patterns: Patterns;
}

/** The floors of the rooms, what is stored on them and where the street begins. */
export const UnitsPlanRooms = memo((props: UnitsPlanRoomsProps) => {
  const { chambers, plan, activeId, picture, patterns } = props;
  const rooms = new Map(chambers.map((chamber) => [chamber.id, chamber]));
  // Rooms that stand inside others are drawn over them.
  const places = plan.places.toSorted((a, b) => b.length * b.width - a.length * a.width);
  // Taken from the sorted list itself, so that comparing `rect` with it by reference finds the
  // active room below.
  const active = places.find(({ id }) => id === activeId);
  return (
    <>
      {places.map((rect) => {
        // Every place needs a chamber of the same id: `plan` and `chambers` have to belong
        // together, or this throws.
        const { name, input } = rooms.get(rect.id)!;
        // `undefined` instead of false keeps `data-active` off the other rooms.
        const isActive = rect === active || undefined;
        return (
          <rect
            key={rect.id}
            {...marked({ kind: 'chamber', id: rect.id })}
            className={styles.room}
            style={input.existingRoom ? { fill: patterns.existing } : {}}
            data-active={isActive}
            data-existing={input.existingRoom}
            {...rectOf(roomBox(picture, rect))}
          >
            <title>{name}</title>
          </rect>
        );
      })}
      {active && (
        <rect className={classes(styles.active, styles.drawn)} {...rectOf(roomBox(picture, active))} />
      )}
      <g className={styles.drawn}>
        {places.map((rect) => {
          const chamber = rooms.get(rect.id)!;
          // An existing room shows only its hatched floor, with neither storage nor outdoor walls.
          if (chamber.input.existingRoom) return null;
          return (
            <g key={rect.id}>
              <Storage chamber={chamber} rect={rect} picture={picture} isActive={rect === active} />
              <OutdoorWalls chamber={chamber} rect={rect} picture={picture} />
            </g>
          );
        })}
      </g>
    </>
  );
});

const layoutOf = memoByRef(storageLayout);

interface RoomPartProps {
  chamber: WorkingChamber;
  rect: ChamberRect;
  picture: UnitsPlanPicture;
}

const Storage = memo(({ chamber, rect, picture, isActive }: RoomPartProps & { isActive: boolean }) => {
  const layout = layoutOf(chamber.input);
  // A layout without a single place is not drawn, not even its aisles.
  if (!layout || layout.places === 0) return null;
  // Aisles and blocks are measured from the room's own corner. In a room at (10, 5) a block at (1,
  // 2) stands at (11, 7) on the plan; its own length and width replace those of the room.
  const onPlan = ({ x, y, l, w }: { x: number; y: number; l: number; w: number }) =>
    rectOf(roomBox(picture, { ...rect, x: rect.x + x, y: rect.y + y, length: l, width: w }));
  return (
    <g data-layer="storage" className={styles.storage} data-active={isActive || undefined}>
      {layout.aisles.map((aisle) => (
        <rect key={`${aisle.x} ${aisle.y} ${aisle.l}`} className={styles.aisle} {...onPlan(aisle)} />
      ))}
      {layout.blocks.map((block) => (
        <rect key={`${block.x} ${block.y}`} className={styles.block} {...onPlan(block)} />
      ))}
    </g>
  );
});

const OutdoorWalls = memo(({ chamber, rect, picture }: RoomPartProps) => {
  // A wall without a surface is not taken for an outdoor one.
  const outdoor = WALLS.filter((wall) => surfaceOf(chamber.input, wall)?.adjacency === 'outdoor');
  return (
    <g data-layer="outwall">
      {outdoor.map((wall) => {
        // A wall is given by its start, its direction and its length, so its other end is `a + u *
        // len`.
        const { a, u, len } = wallSeg(rect, wall);
        // Moves the line two units of the picture outwards, off the edge of the room. The plan's y
        // grows upwards and the picture's downwards, hence the minus: an outward direction of (0,
        // 1) becomes a shift of 2 units up.
        const shift = { x: 2 * OUT[wall].x, y: -2 * OUT[wall].y };
        return (
          <line
            key={wall}
            className={styles.outdoor}
            x1={picture.x(a.x) + shift.x}
            y1={picture.y(a.y) + shift.y}
            x2={picture.x(a.x + u.x * len) + shift.x}
            y2={picture.y(a.y + u.y * len) + shift.y}
          />
        );
      })}
    </g>
  );
});

/** Names may find their places a moment after the new figures are shown. */
export function UnitsPlanNames(props: UnitsPlanRoomsProps) {
  return <Names {...useAfterFrame(props)} />;
}

/** The names and temperatures of the rooms, and the letters of the active one's walls. */
const Names = memo((props: UnitsPlanRoomsProps) => {
  const { chambers, plan, activeId, picture, sizes } = props;
  // `rooms` can lack a room: the machine room is named apart, and a name that found no free spot
  // is left out.
  const { rooms, machineRoom, obstacles } = planNames(props);
  const active = plan.places.find(({ id }) => id === activeId);
  const { px } = sizes;
  const existing = new Set(chambers.filter(({ input }) => input.existingRoom).map(({ id }) => id));
  const ownName = active && rooms.get(active.id);
  // The obstacles hold no names, so the active room's own one is added, or a wall letter could be
  // put on it.
  const taken = ownName ? [...obstacles, nameBox(ownName, px)] : obstacles;
  // Depends on `taken` being complete: the letters are placed last and give way to what stands
  // there.
  const marks = active ? wallMarks(picture, active, taken, px) : [];
  return (
    <g data-layer="labels" className={styles.drawn} textAnchor="middle">
      {[...rooms].map(([id, name]) => (
        <g key={id} className={existing.has(id) ? styles.dim : undefined}>
          <NameOfRoom {...name} />
        </g>
      ))}
      {machineRoom && (
        <text className={styles.machineRoom} x={machineRoom.x} y={machineRoom.y} textAnchor="middle">
          {machineRoom.text}
        </text>
      )}
      {[...marks].map(([wall, { x, y }]) => (
        <text key={wall} className={classes(styles.wall, styles.detail)} x={x} y={y} textAnchor="middle">
          {WALL_LETTERS[wall]}
        </text>
      ))}
    </g>
  );
});

/**
 * The point is the middle of the whole label. With a temperature the two lines stand 8.5 above and
 * below it, so y = 100 gives 91.5 and 108.5; a name alone stands on the point. A turned label
 * rotates about that same point, which matches the swapped sides in `nameBox`.
 */
function NameOfRoom({ name, temperature, x, y, turned }: RoomName) {
  return (
    <g transform={turned ? `rotate(-90 ${x} ${y})` : undefined}>
      <g data-keep-size>
        <text className={styles.name} x={x} y={temperature ? y - 8.5 : y}>
          {name}
        </text>
        {temperature && (
          <text className={styles.temperature} x={x} y={y + 8.5}>
            {temperature}
          </text>
        )}
      </g>
    </g>
  );
}
