/*
 * Plays whole pointer gestures against small plans and compares the project that comes out. A
 * press goes through the hit test, or starts a frame when a kind of room is being added; one move
 * and a release follow, and the resulting edit is applied. Fixed cases pin down snapping,
 * collisions, frames for new rooms and the walls of the building. The last block chains random
 * edits, each on the result of the one before, and checks rules that must hold whatever was done.
 */
import { describe, expect, it } from 'vitest';
import { randomFrom, randomPlan } from '../../../../tools/objects/randomPlans.ts';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../../core/plan/building.ts';
import { syncLinks } from '../../../core/plan/links.ts';
import { overlaps } from '../../../core/plan/rects.ts';
import type { RoomKind } from '../../../core/plan/roomOperations.ts';
import {
  copyRoom,
  moveRoomTo,
  nudgeRoom,
  type PlanEdit,
  setRoomSize,
} from '../../../core/project/edits/planEdits.ts';
import { newMeta } from '../../../core/project/file/projectFile.ts';
import { planOf } from '../../../core/project/planSpace.ts';
import type { Chamber, PlanPoint, ProjectState } from '../../../core/records.ts';
import { drag, type PlanGesture, pressOn, pressToDraw, release } from './gestures.ts';
import { hitTest } from './hitTest.ts';

/**
 * At this scale the pixel thresholds become metres: a press turns into a drag beyond 4 px or 0.2
 * m, a frame counts as a click up to 10 px or 0.5 m, and an edge is caught within 7 px or 0.35 m.
 * The expected results depend on it.
 */
const S = 20; // px per metre
/**
 * The size a click gives to a new room; the message about a frame that is too small quotes it too.
 */
const SIZE = { length: 12, width: 6 };

/**
 * Needs at least one room: the first becomes the active one, which the hit test prefers to others
 * under the same point. The default building is copied, so plans do not share the object.
 */
function plan(chambers: Chamber[], inBuilding = false): ProjectState {
  return {
    meta: newMeta(),
    chambers: syncLinks(chambers),
    activeId: chambers[0]!.id,
    ...(inBuilding && { site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING } } }),
  };
}

/** Press, one move and release; with a kind of room in add mode. */
function play(
  project: ProjectState,
  from: PlanPoint,
  to: PlanPoint,
  adding?: RoomKind,
): PlanEdit & { gesture?: PlanGesture } {
  // Press, move and release all see this one plan, since the project does not change before the
  // release.
  const on = planOf(project);
  const hit = adding ? undefined : hitTest(on, from, S, project.activeId);
  const pressed = adding ? pressToDraw(on, adding, from, S) : hit && pressOn(on, hit, from);
  if (!pressed) return { project };
  const gesture = drag(pressed, on, to, S);
  const end = release(gesture, on, to, S, () => SIZE);
  // A room or wall that has not moved yields no edit, so the same project object comes back.
  if (!end) return { project, gesture };
  return 'edit' in end ? { ...end.edit(project), gesture } : { project, gesture, message: end.message };
}

function rectOf(project: ProjectState, name: string): string {
  const { at, input } = named(project.chambers, name);
  return `(${at!.x}; ${at!.y}) ${input.room.length}×${input.room.width}`;
}

describe('a room and its neighbour, 20 px per metre', () => {
  const two = plan([room('А', [0, 0], [6, 4, 4]), room('Б', [10, 1], [6, 5, 4])]);
  const middle = { x: 3, y: 2 };
  it.each([
    { what: 'stops flush by itself', from: middle, by: [3.7, 0], r: '(4; 0) 6×4', guides: 1 },
    { what: 'is stopped flush', from: middle, by: [5, 0], r: '(4; 0) 6×4', guides: 0 },
    { what: 'slides along the neighbour', from: middle, by: [5, 3], r: '(4; 3) 6×4', guides: 0 },
    { what: 'stands on the grid', from: middle, by: [1.3, 0.2], r: '(1.5; 0) 6×4', guides: 0 },
    { what: 'jumps to a free place behind', from: middle, by: [16.3, 0.7], r: '(16; 1) 6×4', guides: 2 },
    {
      what: 'wall В springs to the neighbour',
      from: { x: 6, y: 2 },
      by: [3.8, 0],
      r: '(0; 0) 10×4',
      guides: 1,
    },
    { what: 'wall В stops there', from: { x: 6, y: 2 }, by: [9, 0], r: '(0; 0) 10×4', guides: 0 },
    { what: 'a corner moves both', from: { x: 6, y: 4 }, by: [6, 3.1], r: '(0; 0) 10×7', guides: 0 },
    { what: 'wall А leaves a metre', from: { x: 0, y: 2 }, by: [7, 0], r: '(5; 0) 1×4', guides: 0 },
    { what: 'a trembling hand moves nothing', from: middle, by: [0.19, 0], r: '(0; 0) 6×4', guides: 0 },
  ] as const)('$what', ({ from, by: [dx, dy], r, guides }) => {
    const { project, gesture } = play(two, from, { x: from.x + dx, y: from.y + dy });
    expect(rectOf(project, 'А')).toBe(r);
    // The array must match in length, so this counts the guides without fixing where they run.
    expect(gesture).toMatchObject({ guides: Array(guides).fill(expect.anything()) });
  });
});

describe('a frame drawn for a new room', () => {
  // Офис shares a corner with Цех and lies inside it, while Склад stands apart, 6 m to the right.
  const hall = plan([
    room('Цех', [0, 0], [24, 12, 6]),
    room('Офис', [0, 0], [6, 4, 3]),
    room('Склад', [30, 1], [6, 5, 4]),
  ]);
  const draw = (from: [number, number], to: [number, number], project = hall) => {
    const edit = play(project, { x: from[0], y: from[1] }, { x: to[0], y: to[1] }, 'chamber');
    const { id, input } = named(edit.project.chambers, edit.project.activeId);
    // An untouched project object means a refusal, and the message is compared instead. Otherwise
    // the new room is the active one, and the name of its hall follows its rectangle.
    return edit.project === project
      ? edit.message
      : `${rectOf(edit.project, id)} ${input.inside?.name ?? ''}`.trim();
  };
  // Both frames from the hall's corner start at points that snap to (24; 12); the direction of
  // drawing decides whether Цех becomes the host. The frame as large as its hall passes the
  // release and is refused by the edit itself.
  it.each([
    { what: 'on free ground', from: [40, 0], to: [46, 5], is: '(40; 0) 6×5' },
    { what: 'in a hall', from: [10, 5], to: [14, 9], is: '(10; 5) 4×4 Цех' },
    { what: "from a hall's corner inwards", from: [23.9, 11.8], to: [18, 8], is: '(18; 8) 6×4 Цех' },
    { what: "from a hall's corner outwards", from: [24.1, 12.2], to: [28, 15], is: '(24; 12) 4×3' },
    { what: 'against a neighbour that begins lower', from: [26, 3], to: [34, 5], is: '(26; 3) 4×2' },
    {
      what: 'on an inner room',
      from: [3, 2],
      to: [10, 9],
      is: 'Рамка начата внутри помещения — начните её в свободном месте плана.',
    },
    {
      what: 'as large as its hall',
      from: [0, 0],
      to: [24, 12],
      is: 'Здесь нет места — щёлкните в свободном месте плана.',
      project: plan([room('Цех', [0, 0], [24, 12, 6])]),
    },
    {
      what: 'too narrow',
      from: [40, 0],
      to: [40.7, 5],
      is: 'Помещение меньше 1 м — растяните побольше или просто щёлкните, чтобы поставить 12 × 6 м.',
    },
  ] as const)('$what', ({ from, to, is, ...rest }) => {
    expect(draw([...from], [...to], 'project' in rest ? rest.project : hall)).toBe(is);
  });

  it('is a click while it is not 10 px large', () => {
    // Each way the pointer goes exactly 10 px, still a click. Centred on the press, 12 m would
    // begin at x = 34, inside Склад, so the room is pushed to its wall at 36.
    expect(draw([40, 3], [40.5, 3.5])).toBe('(36; 1) 12×6');
  });
});

it("drags two walls of the building at once, and stops at a room's wall", () => {
  const project = plan([room('А', [4, 3], [6, 6, 4]), room('Б', [20, 10], [6, 6, 4])], true);
  const corner = { x: -0.05, y: -0.05 };
  const both = play(project, corner, { x: corner.x - 2, y: corner.y + 1 }).project;
  // The left wall goes out by 2 m and the lower one in by 1 m: 48 + 2 = 50 and 24 − 1 = 23. The
  // origin moves with that corner, so rooms that stay in place get new coordinates: А goes from
  // (4; 3) to (6; 2).
  expect(both.site!.building).toMatchObject({ length: 50, width: 23 });
  expect([rectOf(both, 'А'), rectOf(both, 'Б')]).toEqual(['(6; 2) 6×6', '(22; 9) 6×6']);
  const stopped = play(project, { x: -0.05, y: 12 }, { x: 9, y: 12 }).project;
  // The wall is pulled about 9 m but stops at 4 m, where А begins; measured from the new origin, А
  // stands at 0.
  expect(rectOf(stopped, 'А')).toBe('(0; 3) 6×6');
});

it('never draws a wall of the building through the room that its corner comes to', () => {
  const outside = plan([room('А', [50, 26], [6, 6, 4])], true);
  const pulled = play(outside, { x: 48.05, y: 24.05 }, { x: 52.05, y: 28.05 }).project;
  // The right wall is moved first and reaches 52, which brings the building under the room that
  // begins at x = 50. The top wall must then stop below y = 26, short of the 28 asked for.
  expect(pulled.site!.building).toMatchObject({ length: 52, width: 25.85 }); // 150 mm of wall
});

it('springs to a column axis from half as far, without a guide', () => {
  const project = plan([room('А', [1, 1], [4, 4, 4])], true);
  const dragBy = (dx: number) => play(project, { x: 3, y: 3 }, { x: 3 + dx, y: 3.02 });
  // 10 px are half a metre; the axis 2 stands at 6 m.
  const caught = dragBy(5.2);
  // 1 + 5.2 = 6.2 is 4 px from the axis and is caught; 6.3 is 6 px away, beyond the 5 px of an
  // axis, and goes to the half-metre grid at 6.5.
  expect(rectOf(caught.project, 'А')).toBe('(6; 1) 4×4');
  expect(caught.gesture).toMatchObject({ guides: [] });
  expect(rectOf(dragBy(5.3).project, 'А')).toBe('(6.5; 1) 4×4');
});

/** Pairs of rooms in each other's way; a room as large as the hall around it has become a second hall. */
function clashes({ chambers }: ProjectState): string[] {
  const { rooms } = planOf({ chambers });
  // Each pair is looked at once, in the order of the list. A room and its host overlap by design
  // and are left out.
  return rooms.flatMap((a, i) =>
    rooms
      .slice(i + 1)
      .filter((b) => a.host !== b.id && b.host !== a.id && overlaps(a, b, 0.002))
      .map((b) => `${a.id} ${b.id}`),
  );
}

describe('a clumsy hand', () => {
  const KINDS = ['chamber', 'existing', 'corridor', 'machine'] as const;
  it.each(Array.from({ length: 12 }, (_, i) => i + 1))('breaks nothing, plan %i', (seed) => {
    // All choices come from this seeded generator, so a failing plan can be replayed by its
    // number.
    const random = randomFrom(seed);
    let project = plan(randomPlan(random), random(2) === 0);
    const somewhere = () => ({ x: random(700) / 10 - 20, y: random(500) / 10 - 20 });
    for (let i = 0; i < 40; i++) {
      const before = project;
      const { id } = before.chambers[random(before.chambers.length)]!;
      project = { ...before, activeId: id };
      const { at, input } = named(project.chambers, id);
      const { length, width } = input.room;
      // Quarters of the room from 0 to 4 reach its corners, walls and middle, so presses start
      // resizes as well as moves. A room at x = 2, 6 m long, gives 2, 3.5, 5, 6.5 or 8.
      const on = { x: at!.x + (random(5) * length) / 4, y: at!.y + (random(5) * width) / 4 };
      // These are functions so that just the chosen edit runs and draws random numbers. The drag
      // from the room is listed twice to come up more often.
      const edits = [
        () => play(project, on, somewhere()),
        () => play(project, on, somewhere()),
        () => play(project, somewhere(), somewhere()),
        () => play(project, random(2) ? on : somewhere(), somewhere(), KINDS[random(4)]!),
        () => setRoomSize(project, id, random(2) ? 'x' : 'y', random(400) / 10),
        () => moveRoomTo(project, id, random(600) / 10 - 20, random(400) / 10 - 20),
        () => nudgeRoom(project, id, random(3) - 1, random(3) - 1),
        () => copyRoom(project, id),
      ];
      project = edits[random(edits.length)]!().project;
      const sides = project.chambers.flatMap(({ input: { room: size } }) => [size.length, size.width]);
      expect(project.chambers.length).toBeGreaterThanOrEqual(before.chambers.length);
      expect(Math.min(...sides)).toBeGreaterThanOrEqual(1);
      const known = new Set(clashes(before));
      const { rooms } = planOf(before);
      // An edit may part a room from its host while they still overlap, so these pairs are allowed
      // in both orders. Rooms without a host add entries that match no pair.
      for (const { id: inner, host } of rooms) known.add(`${host} ${inner}`).add(`${inner} ${host}`);
      // Clashes that were there before the step are tolerated; a new one fails.
      expect(clashes(project).filter((pair) => !known.has(pair))).toEqual([]);
    }
  });
});
