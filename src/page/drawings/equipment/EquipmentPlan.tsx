import { Fragment } from 'react';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { fmtSignedTemp } from '../../../core/text/numbers.ts';
import { classes } from '../../kit/classes.ts';
import { RoomLabel } from '../labels/RoomLabel.tsx';
import { rectOf } from '../units/unitsPlanShapes.ts';
import styles from './EquipmentPlan.module.css';
import { EquipmentPlanBuilding } from './EquipmentPlanBuilding.tsx';
import type { Caption } from './equipmentCaptions.ts';
import type { DimensionChain } from './equipmentChains.ts';
import { equipmentDrawing } from './equipmentDrawing.ts';
import type { EquipmentLabels } from './equipmentLabels.ts';
import type { DrawnRoom } from './equipmentPicture.ts';
import type { Line, RoomSigns, UnitSign } from './equipmentSigns.ts';

export interface EquipmentPlanProps {
  chambers: readonly WorkingChamber[];
  /** How high the plan may be, in units of which it is 760 wide. */
  maxH?: number;
  /** It stands on its left side on its sheet. */
  isTurned?: boolean;
  /** Ids of rooms that stand, but that are not called existing: the price may say otherwise. */
  named?: readonly string[] | undefined;
}

/** The layout of the whole warehouse for the customer, to be printed. */
export function EquipmentPlan({ chambers, maxH = 320, isTurned = false, named = [] }: EquipmentPlanProps) {
  const drawing = equipmentDrawing(chambers, maxH, isTurned);
  if (!drawing) return null;
  const { picture, signs, doors, borders, labels, chains, bounds } = drawing;
  return (
    <svg
      role="img"
      aria-label="План расстановки оборудования с размерами в миллиметрах"
      className={classes('kpd-plan', styles.plan)}
      viewBox={`${bounds.x} ${bounds.y} ${bounds.w} ${bounds.h}`}
    >
      <EquipmentPlanBuilding {...drawing} />
      {picture.rooms.map(({ chamber, box, look }) => (
        <rect key={chamber.id} className={styles.room} data-look={look} {...rectOf(box)} />
      ))}
      {picture.columns.map((box) => (
        <rect key={`${box.x} ${box.y}`} className={styles.column} {...rectOf(box)} />
      ))}
      {borders.map((line) => (
        <Fragment key={pathOf(line)}>
          <path className={styles.open} d={pathOf(line)} />
          <path className={styles.border} d={pathOf(line)} />
        </Fragment>
      ))}
      {doors.map(({ box }) => (
        <rect key={`${box.x} ${box.y}`} className={styles.door} {...rectOf(box)} />
      ))}
      {signs.map((room) => (
        <Pipes key={room.chamberId} {...room} />
      ))}
      {signs.map((room) => (
        <Equipment key={room.chamberId} {...room} hasCaption={labels.units.has(room.chamberId)} />
      ))}
      <Labels rooms={picture.rooms} labels={labels} isPlanTurned={isTurned} named={named} />
      {chains.map((chain) => (
        <Chain key={chain.line} {...chain} />
      ))}
    </svg>
  );
}

function Pipes({ routes, link, machine }: RoomSigns) {
  return (
    <>
      {link && <path className={styles.link} d={pathOf(link)} />}
      {routes.map((path) => (
        <path key={pathOf(path)} className={styles.route} d={pathOf(path)} />
      ))}
      {machine && <path className={styles.condenserRoute} d={pathOf(machine.route)} />}
    </>
  );
}

function Equipment({ coolers, unit, machine, number, hasCaption }: RoomSigns & { hasCaption: boolean }) {
  const condenser = machine?.condenser;
  return (
    <>
      {coolers.map(({ box, arrows }) => (
        <g key={`${box.x} ${box.y}`} className={styles.cooler}>
          <rect rx={1.5} {...rectOf(box)} />
          {arrows.map((line) => (
            <Arrow key={pathOf(line)} line={line} />
          ))}
        </g>
      ))}
      {condenser && (
        <Square look="condenser" sign={condenser} text={`К${number}`} font={0.62 * condenser.box.w} />
      )}
      <Square look="unit" sign={unit} text={hasCaption ? '' : number} font={unit.box.w - 1} />
    </>
  );
}

function Arrow({ line: [from, to] }: { line: Line }) {
  const angle = (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI;
  return (
    <>
      <path d={pathOf([from, to])} />
      <path
        className={styles.head}
        d="M0 0-5.4-2.4-5.4 2.4Z"
        transform={`translate(${to.x} ${to.y}) rotate(${angle})`}
      />
    </>
  );
}

interface SquareProps {
  look: 'unit' | 'condenser';
  sign: UnitSign;
  text: string;
  font: number;
}

function Square({ look, sign: { box, isOnRoof }, text, font }: SquareProps) {
  const size = Math.min(8, font);
  // The lower part of a condenser on the roof lies behind its unit.
  const middle = look === 'condenser' && isOnRoof ? 0.3 : 0.5;
  return (
    <g className={styles[look]} data-roof={isOnRoof || undefined}>
      <rect rx={2} {...rectOf(box)} />
      {text && (
        <text x={box.x + box.w / 2} y={box.y + middle * box.h + 0.36 * size} fontSize={size}>
          {text}
        </text>
      )}
    </g>
  );
}

interface LabelsProps {
  rooms: readonly DrawnRoom[];
  labels: EquipmentLabels;
  isPlanTurned: boolean;
  named: readonly string[];
}

function Labels({ rooms, labels, isPlanTurned, named }: LabelsProps) {
  return (
    <>
      {rooms.map(({ chamber: { id, name, input }, look }) => {
        const planned = labels.rooms.get(id);
        const sub = fmtSignedTemp(input.room.tRoom); // instead of "существующее · +15 °C"
        const isNamed = planned?.data.sub && named.includes(id);
        const label = isNamed ? { ...planned, data: { ...planned.data, sub } } : planned;
        const gray = look === 'existing';
        const fill = `var(--equip-${look})`;
        return label && <RoomLabel key={id} {...{ label, name, fill, gray, isPlanTurned }} />;
      })}
      {[...labels.units].map(([id, { data }]) => (
        <CaptionText key={id} className={styles.caption} {...data} />
      ))}
      {labels.doors.map(({ data }) => (
        <CaptionText key={`${data.x} ${data.y}`} className={styles.doorSize} {...data} />
      ))}
    </>
  );
}

function CaptionText({ className, text, anchor, x, y }: Caption & { className: string | undefined }) {
  return (
    <text className={className} textAnchor={anchor} x={x} y={y}>
      {text}
    </text>
  );
}

function Chain({ line, extensions, ticks, figures, turn }: DimensionChain) {
  return (
    <g className={styles.chain}>
      <path d={line} />
      <path className={styles.extensions} d={extensions} />
      <path className={styles.ticks} d={ticks} />
      {figures.map(({ x, y, text }) => (
        <text key={`${x} ${y}`} x={x} y={y} transform={turn ? `rotate(${turn} ${x} ${y})` : undefined}>
          {text}
        </text>
      ))}
    </g>
  );
}

function pathOf(points: readonly PlanPoint[]): string {
  return points.map(({ x, y }, i) => `${i ? 'L' : 'M'}${x} ${y}`).join('');
}
