import { planWarehouse } from '../placement/units.ts';
import type { AnyChamber } from '../records.ts';
import type { Point3 } from '../room/roof.ts';
import { fmtSignedTemp } from '../text/numbers.ts';
import { onPlan, type PlanMap } from './sceneRooms.ts';

export interface SceneLabel {
  /** Id of the room. */
  id: string;
  /** The point that the label stands over. */
  at: Point3;
  title: string;
  sub: string;
  tone: 'frozen' | 'chilled' | 'plain';
}

/** Height of a label over the roof of the room, m. */
const OVER_EXISTING = 0.4;
const OVER_CHAMBER = 1.3;

/** The name and the temperature of every room, over its middle. */
export function sceneLabels(chambers: readonly AnyChamber[], map: PlanMap = onPlan): SceneLabel[] {
  return planWarehouse(chambers).places.map(({ id, x, y, length, width, height }) => {
    const { name, input } = chambers.find((chamber) => chamber.id === id)!;
    const { tRoom } = input.room;
    const over = input.existingRoom ? OVER_EXISTING : OVER_CHAMBER;
    return {
      id,
      at: map([x + length / 2, y + width / 2, height + over]),
      title: name,
      sub: fmtSignedTemp(tRoom),
      tone: input.existingRoom ? 'plain' : tRoom < 0 ? 'frozen' : 'chilled',
    };
  });
}
