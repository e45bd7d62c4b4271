import { type CSSProperties, type MouseEvent, type PointerEvent, useMemo, useRef } from 'react';
import { columnsOnPlan, type WarehousePlan } from '../../../core/placement/units.ts';
import { buildingOf } from '../../../core/plan/building.ts';
import type { ElementRef } from '../../../core/plan/elementRef.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { useUnitsPerPixel } from '../../kit/PanZoom.tsx';
import type { ScreenBox } from '../boxes.ts';
import styles from './UnitsPlan.module.css';
import { UnitsPlanBlocks } from './UnitsPlanBlocks.tsx';
import { UnitsPlanBuilding } from './UnitsPlanBuilding.tsx';
import { UnitsPlanPatterns, usePatterns } from './UnitsPlanPatterns.tsx';
import { UnitsPlanNames, UnitsPlanRooms } from './UnitsPlanRooms.tsx';
import { elementAt } from './unitsPlanElements.ts';
import { planExtent, symbolSizes, unitSpots, unitsPlanPicture } from './unitsPlanPicture.ts';
import { chamberNumbers, columnBox, rectOf, unitBox } from './unitsPlanShapes.ts';
import { type PlanDrag, usePlanDrag } from './usePlanDrag.ts';

/** What rooms other than the active one get as units: only the doors of the active room have names to be placed. */
const NOTHING: readonly ScreenBox[] = [];

export interface UnitsPlanProps {
  chambers: readonly WorkingChamber[];
  plan: WarehousePlan;
  /** The open room, if any: only its blocks can be dragged. */
  activeId: string | undefined;
  /** The layers that are not shown: names may stand there. */
  hidden: readonly string[];
  onSelect: (id: string) => void;
  /** What was dragged in the active room, with the point of the plan where it was let go. */
  onMoveCooler: (i: number, point: PlanPoint) => void;
  onMoveUnit: (point: PlanPoint) => void;
  onMoveDoor: (i: number, point: PlanPoint) => void;
  onMoveCondenser: (point: PlanPoint) => void;
  onMenu: (event: MouseEvent, element: ElementRef) => void;
}

/** All rooms with their doors, air coolers, condensing units and pipes, as they are placed. */
export function UnitsPlan(props: UnitsPlanProps) {
  const { chambers, plan, activeId, hidden, onSelect, onMenu } = props;
  const svg = useRef<SVGSVGElement>(null);
  const px = useUnitsPerPixel();
  const patterns = usePatterns();
  const building = useMemo(() => buildingOf(chambers, plan.places[0]?.id ?? ''), [chambers, plan]);
  const { left, right, bottom, top, withAxes } = planExtent(plan, building);
  // While it shows the same piece of the plan, only rooms that changed are drawn anew.
  const picture = useMemo(
    () => unitsPlanPicture({ left, right, bottom, top, withAxes }),
    [left, right, bottom, top, withAxes],
  );
  const sizes = useMemo(() => symbolSizes(picture, px), [picture, px]);
  const numbers = useMemo(() => chamberNumbers(chambers, plan.plans), [chambers, plan]);
  const units = useMemo(
    () => plan.plans.flatMap(unitSpots).map((at) => unitBox(picture, sizes, at)),
    [plan, picture, sizes],
  );

  const drop = ({ kind, i, pt }: PlanDrag) => {
    if (kind === 'cooler') props.onMoveCooler(i, pt);
    else if (kind === 'door') props.onMoveDoor(i, pt);
    else if (kind === 'unit') props.onMoveUnit(pt);
    else props.onMoveCondenser(pt);
  };
  const pointOf = ({ clientX, clientY }: PointerEvent) => {
    const matrix = svg.current!.getScreenCTM()!.inverse();
    return picture.planPoint(new DOMPoint(clientX, clientY).matrixTransform(matrix));
  };
  const [drag, gesture] = usePlanDrag({ chambers, plan, activeId, pointOf, onDrop: drop });

  const drawing = { chambers, plan, activeId, picture, sizes, patterns, hidden };
  const blocksOf = (chamber: WorkingChamber) => (
    <UnitsPlanBlocks
      key={chamber.id}
      chamber={chamber}
      rect={plan.places.find(({ id }) => id === chamber.id)}
      plan={plan.plans.find(({ chamberId }) => chamberId === chamber.id)}
      number={numbers.get(chamber.id)}
      drag={chamber.id === activeId ? drag : undefined}
      isActive={chamber.id === activeId}
      picture={picture}
      sizes={sizes}
      patterns={patterns}
      units={chamber.id === activeId ? units : NOTHING}
    />
  );
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: from the keyboard rooms are chosen in their list
    <svg
      ref={svg}
      className={styles.plan}
      data-in-hand={activeId !== undefined}
      style={{ '--metre': picture.scale } as CSSProperties}
      viewBox={`0 0 ${picture.width} ${picture.height}`}
      onClick={({ target }) => {
        const element = elementAt(target);
        if (element && 'id' in element) onSelect(element.id);
      }}
      onContextMenu={(event) => {
        const element = elementAt(event.target);
        if (element) onMenu(event, element);
      }}
      {...gesture}
    >
      <title>План оборудования</title>
      <UnitsPlanPatterns patterns={patterns} />
      {building && <UnitsPlanBuilding building={building} picture={picture} sizes={sizes} />}
      <g data-layer="building" className={styles.drawn}>
        {columnsOnPlan(chambers).map((column) => (
          <rect
            key={`${column.x} ${column.y}`}
            className={styles.column}
            {...rectOf(columnBox(picture, column))}
          />
        ))}
      </g>
      <UnitsPlanRooms {...drawing} />
      {chambers.filter(({ id }) => id !== activeId).map(blocksOf)}
      {chambers.filter(({ id }) => id === activeId).map(blocksOf)}
      <UnitsPlanNames {...drawing} />
    </svg>
  );
}
