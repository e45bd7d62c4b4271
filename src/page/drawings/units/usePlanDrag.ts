import { type PointerEvent, useEffect, useState } from 'react';
import type { UnitPlan, WarehousePlan } from '../../../core/placement/units.ts';
import { doorPoint } from '../../../core/placement/wallRuns.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { doorsOf } from '../../../core/room/doorTypes.ts';
import { undoRedoKey } from '../../kit/commandKeys.ts';
import { elementAt } from './unitsPlanElements.ts';

/** A block of the active room on its way: only the gesture changes until it is let go. */
export interface PlanDrag {
  kind: 'cooler' | 'unit' | 'condenser' | 'door';
  /** Place of the cooler in the plan, or of the door among the room's own ones. */
  i: number;
  pt: PlanPoint;
}

interface PlanDragProps {
  chambers: readonly WorkingChamber[];
  plan: WarehousePlan;
  activeId: string | undefined;
  pointOf: (event: PointerEvent) => PlanPoint;
  onDrop: (drag: PlanDrag) => void;
}

/**
 * Dragging on the plan, with the handlers for its picture. Escape, undo, a lost pointer and a plan that changes
 * under the hand end a drag without an edit.
 */
export function usePlanDrag({ chambers, plan, activeId, pointOf, onDrop }: PlanDragProps) {
  const [held, setHeld] = useState<{ drag: PlanDrag; over: WarehousePlan; pointerId: number }>();
  const current = held?.over === plan ? held : undefined;
  const isHeld = current !== undefined;

  useEffect(() => {
    if (!isHeld) return;
    const press = (event: KeyboardEvent) => {
      const isEscape = event.key === 'Escape';
      if (isEscape) event.preventDefault();
      if (isEscape || undoRedoKey(event)) setHeld(undefined);
    };
    window.addEventListener('keydown', press, { capture: true });
    return () => window.removeEventListener('keydown', press, { capture: true });
  }, [isHeld]);

  const end = () => setHeld(undefined);
  const handlers = {
    onPointerDown(event: PointerEvent) {
      const element = elementAt(event.target);
      if (event.button !== 0 || !element || element.kind === 'chamber' || element.id !== activeId) return;
      const i = 'i' in element ? element.i : 0;
      const pt = placeOf(element.kind, i, chambers, plan, element.id);
      if (!pt) return;
      event.stopPropagation(); // or the picture moves too
      (event.target as Element).setPointerCapture(event.pointerId);
      setHeld({ drag: { kind: element.kind, i, pt }, over: plan, pointerId: event.pointerId });
    },
    onPointerMove(event: PointerEvent) {
      if (current?.pointerId !== event.pointerId) return;
      setHeld({ ...current, drag: { ...current.drag, pt: pointOf(event) } });
    },
    onPointerUp(event: PointerEvent) {
      if (current?.pointerId !== event.pointerId) return;
      end();
      onDrop(current.drag);
    },
    onPointerCancel: end,
    onLostPointerCapture: end,
  };
  return [current?.drag, handlers] as const;
}

function placeOf(
  kind: PlanDrag['kind'],
  i: number,
  chambers: readonly WorkingChamber[],
  { places, plans }: WarehousePlan,
  id: string,
): PlanPoint | undefined {
  const plan: UnitPlan | undefined = plans.find(({ chamberId }) => chamberId === id);
  if (kind === 'cooler') return plan?.coolers[i];
  if (kind === 'unit') return plan?.outdoor;
  if (kind === 'condenser') return plan?.machine?.condenser;
  const rect = places.find((place) => place.id === id);
  const chamber = chambers.find((one) => one.id === id);
  const door = chamber && doorsOf(chamber.input)[i];
  return rect && door && doorPoint(rect, door);
}
