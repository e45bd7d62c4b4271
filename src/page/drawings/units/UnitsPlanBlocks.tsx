/*
 * Draws what belongs to a single room on the plan: its pipes, doors, air coolers, and its unit
 * with a separate condenser where the equipment stands in a machine room. UnitsPlan renders one
 * such group per chamber, the active one after the others. Each part turns places in metres into
 * boxes of the picture through the shared shape helpers, and a block that is being dragged takes
 * the pointer's point instead of its planned one. Nothing is stored here: the marks on the shapes
 * tell the listeners of the whole picture which element was hit.
 */
import { memo } from 'react';
import { nearestWallPos } from '../../../core/placement/dragging.ts';
import type { UnitPlan } from '../../../core/placement/units.ts';
import { doorPoint } from '../../../core/placement/wallRuns.ts';
import type { ChamberRect } from '../../../core/plan/places.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { doorsOf, isOpening } from '../../../core/room/doorTypes.ts';
import { classes } from '../../kit/classes.ts';
import type { ScreenBox } from '../boxes.ts';
import styles from './UnitsPlan.module.css';
import type { Patterns } from './UnitsPlanPatterns.tsx';
import { marked } from './unitsPlanElements.ts';
import type { SymbolSizes, UnitsPlanPicture } from './unitsPlanPicture.ts';
import {
  condenserBox,
  coolerBlock,
  doorBlock,
  doorName,
  readableNames,
  rectOf,
  throwLines,
  unitBox,
  unitName,
} from './unitsPlanShapes.ts';
import type { PlanDrag } from './usePlanDrag.ts';

export interface UnitsPlanBlocksProps {
  chamber: WorkingChamber;
  /**
   * Without a place on the plan the room draws nothing at all, not even its doors.
   */
  rect: ChamberRect | undefined;
  /** Plan of the room's equipment; absent for a room without cold. */
  plan: UnitPlan | undefined;
  /** What stands for the room on its unit in the machine room. */
  number: string | undefined;
  /**
   * The active room gets movable blocks, names on its doors and the arrows of its air; the others
   * are drawn quiet.
   */
  isActive: boolean;
  /** What of this room is being dragged. */
  drag: PlanDrag | undefined;
  picture: UnitsPlanPicture;
  sizes: SymbolSizes;
  patterns: Patterns;
  /** Units of all rooms: names of doors keep clear of them. */
  units: readonly ScreenBox[];
}

/** The doors and the equipment of one room. */
export const UnitsPlanBlocks = memo((props: UnitsPlanBlocksProps) => {
  // `memo` compares the props one by one, so unchanged ones have to stay the same objects.
  // UnitsPlan therefore gives every other room `undefined` as its drag and one shared empty list
  // as its units: a drag then redraws the active room alone.
  const { rect, plan, isActive } = props;
  if (!rect) return null;
  // SVG paints in the order of the elements: pipes lie under the doors, doors under the coolers,
  // and the units come last, over all of them.
  return (
    <g className={isActive ? undefined : styles.quiet}>
      {plan && <Pipes {...props} plan={plan} />}
      <Doors {...props} rect={rect} />
      {plan && <Coolers {...props} rect={rect} plan={plan} />}
      {plan && <Units {...props} plan={plan} />}
    </g>
  );
});

/**
 * The parts that need equipment get `plan` once more after the spread props: the check for its
 * presence narrows the local variable, not the field inside `props`.
 */
type Planned = UnitsPlanBlocksProps & { plan: UnitPlan };

/** The pipes of a room. They are hidden while a block is on its way, and planned when it is let go. */
function Pipes({ plan: { route, machine }, drag, picture }: Planned) {
  // The routes still lead to where the block stood before the drag, so any drag in this room takes
  // all its pipes away, also when only a door moves.
  if (drag) return null;
  // Two points become one string such as "10,20 30,20", in units of the picture. The same string
  // is the key of a route, so two equal paths in one room would clash.
  const points = (path: readonly PlanPoint[]) =>
    path.map(({ x, y }) => `${picture.x(x)},${picture.y(y)}`).join(' ');
  return (
    <g data-layer="routes" className={styles.drawn}>
      {route.map((path) => (
        <polyline key={points(path)} className={styles.route} points={points(path)} />
      ))}
      {machine && machine.route.length > 1 && (
        <polyline className={styles.condenserLine} points={points(machine.route)} />
      )}
    </g>
  );
}

/**
 * Each door is placed anew on every render, from its record or from the pointer, and its index
 * among `doorsOf(input)` is what a drag and a click refer to.
 */
function Doors(props: UnitsPlanBlocksProps & { rect: ChamberRect }) {
  const { chamber, rect, isActive, drag, picture, sizes, patterns, units } = props;
  const { input, id } = chamber;
  return (
    <g data-layer="doors">
      {doorsOf(input).map((door, i) => {
        // The index has to match as well as the kind, or all doors of the room would follow the
        // pointer.
        const dragged = drag?.kind === 'door' && drag.i === i ? drag.pt : undefined;
        // On its way a door turns to whichever wall is nearest to the pointer, so it can change
        // walls before it is let go. At rest it keeps its own wall, and a door without one counts
        // as standing in `wallA`.
        const wall = dragged ? nearestWallPos(rect, dragged).wall : (door.wall ?? 'wallA');
        const { box, label } = doorBlock(
          picture,
          sizes,
          dragged ?? doorPoint(rect, door),
          wall,
          door.width,
          units,
        );
        const name = doorName(door, i);
        // An opening counts as such even in an existing room. Only a door with neither look gets
        // the hatched fill; the other two carry `data-look` and no fill of their own.
        const look = isOpening(door) ? 'opening' : input.existingRoom ? 'existing' : undefined;
        return (
          <g key={name}>
            <rect
              {...marked({ kind: 'door', id, i })}
              className={classes(styles.door, isActive && styles.movable)}
              data-look={look}
              {...(look ? {} : { fill: patterns.door })}
              {...rectOf(box)}
            >
              {look === 'opening' && <title>проём без двери</title>}
            </rect>
            {isActive && (
              <text data-layer="labels" className={styles.doorText} {...label} textAnchor="middle">
                {name}
              </text>
            )}
          </g>
        );
      })}
    </g>
  );
}

/**
 * Works in two passes: first the boxes and labels of all coolers, then the drawing, because which
 * names are readable is decided over the whole list of labels.
 */
function Coolers({ chamber, rect, plan, isActive, drag, picture, sizes }: Planned & { rect: ChamberRect }) {
  const { id } = chamber;
  const blocks = plan.coolers.map((spot, i) => {
    const dragged = drag?.kind === 'cooler' && drag.i === i ? drag.pt : undefined;
    const isOnCeiling = spot.mount === 'ceiling';
    // Only a cooler on a wall looks for the nearest wall while it is dragged. One on the ceiling
    // keeps the wall of its plan and just moves.
    const wall = dragged && !isOnCeiling ? nearestWallPos(rect, dragged).wall : spot.wall;
    // The order of the spreads matters: the dragged point replaces the planned x and y, and the
    // wall chosen above replaces that of the spot. Without a drag, spreading `undefined` changes
    // nothing.
    const cooler = { ...spot, ...dragged, wall };
    return { cooler, ...coolerBlock(picture, sizes, cooler) };
  });
  const isNamed = readableNames(
    blocks.map(({ label }) => label),
    sizes.px,
  );
  // Names count from 1 and marks from 0: the first cooler reads ВО1 but carries `i` 0, the index
  // that `onMoveCooler` gets back.
  return blocks.map(({ cooler, box, label }, i) => {
    const name = `ВО${i + 1}`;
    return (
      <g key={name}>
        {isActive && (
          <g data-layer="jets" className={styles.drawn}>
            {throwLines(picture, cooler, plan.throwM, rect).map(([from, to]) => (
              <Arrow key={`${to.x} ${to.y}`} from={from} to={to} px={sizes.px} />
            ))}
          </g>
        )}
        <g data-layer="coolers">
          <rect
            {...marked({ kind: 'cooler', id, i })}
            className={classes(styles.cooler, isActive && styles.movable)}
            rx={2}
            {...rectOf(box)}
          />
          {isNamed[i] && (
            <text
              data-layer="labels"
              className={isActive ? undefined : styles.detail}
              {...label}
              textAnchor="middle"
            >
              {name}
            </text>
          )}
        </g>
      </g>
    );
  });
}

/** The air that a cooler blows. */
function Arrow({ from, to, px }: { from: PlanPoint; to: PlanPoint; px: number }) {
  // Both ends are already in the picture's units, where y grows downwards, as `rotate` expects.
  // From (0, 0) to (0, 10) the angle is 90°, which turns the head from pointing right to pointing
  // down.
  const angle = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
  // The head is drawn with its tip at the origin, so it is scaled and turned about the tip and
  // only then moved to the end of the line. `px` scales the head alone, not the line.
  return (
    <>
      <line className={styles.throw} x1={from.x} y1={from.y} x2={to.x} y2={to.y} />
      <path
        className={styles.throwHead}
        d="M0 0-9-4-9 4Z"
        transform={`translate(${to.x} ${to.y}) rotate(${angle}) scale(${px})`}
      />
    </>
  );
}

/**
 * The unit and its condenser are dragged apart from each other: each looks for its own kind of
 * drag and otherwise stays where the plan has it.
 */
function Units({ chamber, plan, number, isActive, drag, picture, sizes, patterns }: Planned) {
  const { id, name } = chamber;
  const { outdoor, machine } = plan;
  const unit = unitBox(picture, sizes, drag?.kind === 'unit' ? drag.pt : outdoor);
  const look = isActive && styles.movable;
  // In a machine room the unit bears the number of its room in its middle. Elsewhere `unitName`
  // chooses the text and may put it beside the box, where the style for text on a unit is left
  // out.
  const label = machine
    ? { text: number, x: unit.x + unit.w / 2, y: unit.y + unit.h / 2, isBeside: false }
    : unitName(unit, outdoor, sizes.px);
  return (
    <g data-layer="units">
      {machine && (
        <Condenser
          id={id}
          number={number}
          look={look}
          box={
            drag?.kind === 'condenser'
              ? unitBox(picture, sizes, drag.pt)
              : condenserBox(picture, sizes, machine.condenser)
          }
          isOnRoof={machine.condenser.kind === 'roof'}
        />
      )}
      <rect
        {...marked({ kind: 'unit', id })}
        className={classes(styles.unit, look)}
        data-roof={outdoor.kind === 'roof' || undefined}
        style={outdoor.kind === 'roof' ? { fill: patterns.roof } : {}}
        {...rectOf(unit)}
      >
        <title>{machine ? `Агрегат камеры «${name}»` : 'ККБ — агрегат'}</title>
      </rect>
      <text
        className={classes(!label.isBeside && styles.unitText, !machine && !isActive && styles.detail)}
        x={label.x}
        y={label.y}
        textAnchor="middle"
      >
        {label.text}
      </text>
    </g>
  );
}

interface CondenserProps {
  id: string;
  number: string | undefined;
  /**
   * False for a room that is not active, whose blocks cannot be moved.
   */
  look: string | false | undefined;
  box: ScreenBox;
  isOnRoof: boolean;
}

function Condenser({ id, number, look, box, isOnRoof }: CondenserProps) {
  // React writes `data-roof={false}` as the text "false", which a selector for the bare attribute
  // would still match; `undefined` leaves the attribute out.
  return (
    <>
      <rect
        {...marked({ kind: 'condenser', id })}
        className={classes(styles.condenser, look)}
        data-roof={isOnRoof || undefined}
        {...rectOf(box)}
      />
      <text className={styles.condenserText} x={box.x + box.w / 2} y={box.y + box.h / 2} textAnchor="middle">
        К{number}
      </text>
    </>
  );
}
