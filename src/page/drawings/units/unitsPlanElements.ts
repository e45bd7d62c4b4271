// The elements of the plan of units carry their reference, so that one listener on the picture serves all.
import type { ElementRef } from '../../../core/plan/elementRef.ts';

type PlanElement = Extract<ElementRef, { kind: 'chamber' | 'door' | 'cooler' | 'unit' | 'condenser' }>;

export function marked(element: PlanElement) {
  return {
    'data-kind': element.kind,
    'data-room': element.id,
    ...('i' in element && { 'data-i': element.i }),
  };
}

/** The element that a pointer event is about. */
export function elementAt(target: EventTarget): PlanElement | undefined {
  const { kind, room: id, i } = (target as Element).closest<SVGElement>('[data-kind]')?.dataset ?? {};
  return kind && id ? ({ kind, id, ...(i && { i: Number(i) }) } as PlanElement) : undefined;
}
