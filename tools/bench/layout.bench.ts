// What one move of the pointer costs on the plan editor, before anything is drawn.
import { syncLinks } from '../../src/core/plan/links.ts';
import { placementPreview, planOf } from '../../src/core/project/planSpace.ts';
import { drag, pressOn } from '../../src/page/editor/layout/gestures.ts';
import { hitTest } from '../../src/page/editor/layout/hitTest.ts';
import { SAMPLE_SIZES, sampleRooms } from '../objects/sampleProjects.ts';
import { type BenchRow, timeOf } from './timing.ts';

const PX_PER_M = 12;

/**
 * The plan and the press are prepared outside the timed functions, so a figure holds the work of
 * one pointer move.
 */
export function rows(): BenchRow[] {
  return SAMPLE_SIZES.flatMap((size): BenchRow[] => {
    const chambers = syncLinks(sampleRooms(size));
    const plan = planOf({ chambers });
    const name = `${size} ${size === 1 ? 'room' : 'rooms'}`;
    const room = plan.rooms[0]!;
    // The middle of the room: with x 4 and length 12 the press is at x 10.
    const on = { x: room.x + room.length / 2, y: room.y + room.width / 2 };
    // Every drag starts from this same press and the same plan, so the moves do not add up.
    const pressed = pressOn(plan, { kind: 'room', id: room.id }, on)!;
    const size12 = { length: 12, width: 6 };
    // Along a line over free ground and rooms, as a hand moves.
    let step = 0;
    // The point runs from (-10, -8) to about (56.3, 41.8) and jumps back after 200 steps; step 3
    // gives (-9, -7.25). The three measurements share the counter, so one goes on where the last
    // stopped.
    const next = () => {
      step = (step + 1) % 200;
      return { x: -10 + step / 3, y: -8 + step / 4 };
    };
    return [
      { what: `${name}: a room is dragged`, ms: timeOf(() => drag(pressed, plan, next(), PX_PER_M)) },
      {
        what: `${name}: a new room is placed`,
        ms: timeOf(() => placementPreview(plan, next(), size12, PX_PER_M)),
      },
      { what: `${name}: nothing is in hand`, ms: timeOf(() => hitTest(plan, next(), PX_PER_M, room.id)) },
    ];
  });
}
