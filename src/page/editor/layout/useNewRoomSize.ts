import { useState } from 'react';
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import type { ObjectType } from '../../../core/project/objectTypes.ts';
import { type ProjectPlan, placementPreview } from '../../../core/project/planSpace.ts';
import type { PlanPoint, WorkingChamber } from '../../../core/records.ts';
import { newRoomSize, type RoomSize } from './roomKinds.ts';

export interface NewRoomOptions {
  plan: ProjectPlan;
  /** Pixels for a metre. */
  s: number;
  adding: RoomKind | undefined;
  inHand: WorkingChamber | undefined;
  type: ObjectType;
}

/** How large the next room is that a click adds. */
export function useNewRoomSize({ plan, s, adding, inHand, type }: NewRoomOptions) {
  const [turned, setTurned] = useTurned(adding);
  const sizeLike = (like?: WorkingChamber) => newRoomSize(adding ?? 'chamber', like, type, turned);
  return {
    sizeLike,
    sizeAt(p: PlanPoint): RoomSize {
      // The open room holds none of its own size: an office in it has the usual one.
      const usual = sizeLike();
      const isInside = inHand && placementPreview(plan, p, usual, s).host === inHand.id;
      return isInside ? usual : sizeLike(inHand);
    },
    turn: () => setTurned(!turned),
  };
}

/** Whether the next room stands turned. Another kind, and the next placing, begin as usual. */
function useTurned(adding: RoomKind | undefined): [turned: boolean, set: (turned: boolean) => void] {
  const [turned, setTurned] = useState<RoomKind>();
  if (turned && turned !== adding) setTurned(undefined);
  return [turned !== undefined && turned === adding, (on) => setTurned(on ? adding : undefined)];
}
