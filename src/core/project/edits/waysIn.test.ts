import { describe, expect, it } from 'vitest';
import { choiceBy, randomFrom, randomPlan } from '../../../../tools/objects/randomPlans.ts';
import { named } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { rectInside } from '../../plan/rects.ts';
import type { RoomKind } from '../../plan/roomOperations.ts';
import type { Door, PlanPoint, ProjectState, PurposeId, RoofKind } from '../../records.ts';
import { addDoor } from '../../room/doorEdits.ts';
import { WALLS } from '../../room/surfaces.ts';
import { newProject } from '../file/projectFile.ts';
import { relayoutIfChanged } from '../history.ts';
import { changeObjectType } from '../objectTypes.ts';
import { editChamberInput } from './editInputs.ts';
import { addRoomAt, addRoomBehind, commitRect, copyRoom, startReconstruction } from './planEdits.ts';
import { applyEdits } from './projectEdits.ts';
import { setPurpose } from './regimeSetters.ts';
import { editDoor, setRoofKind } from './surfaceSetters.ts';
import { withDoorsPlaced } from './waysIn.ts';
import { withoutRoom } from './withoutRoom.ts';

type Edit = (project: ProjectState) => ProjectState;
type Rect = [x: number, y: number, length: number, width: number];

/** The project after these edits, as the editor makes them. */
function after(project: ProjectState, ...edits: Edit[]): ProjectState {
  return edits.reduce((now, edit) => relayoutIfChanged(now, edit(now)), project);
}

function draw(id: string, [x, y, length, width]: Rect, kind: RoomKind = 'chamber', host?: string): Edit {
  return (now) => addRoomAt(now, kind, { x, y, length, width }, host, id).project;
}

function drag(id: string, [x, y, length, width]: Rect): Edit {
  return (now) => commitRect(now, id, { x, y, length, width }).project;
}

function use(id: string, purpose: PurposeId): Edit {
  return (now) => editChamberInput(now, id, (input) => setPurpose(input, purpose));
}

function place(id: string, change: Partial<Door>): Edit {
  return (now) =>
    editChamberInput(now, id, (input) => editDoor(input, 0, (door) => Object.assign(door, change)));
}

const inHall: Edit = (now) => ({
  ...now,
  site: { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING } }, // 48 × 24 m
});

function doorOf({ chambers }: ProjectState, id = 'c1') {
  const { wall, position } = named(chambers, id).input.door;
  return `${wall} ${position}`;
}

const alone = newProject(); // 12 × 6 m, its door in wall A
const far = after(alone, drag('c1', [-100, 0, 12, 6]));

describe('a door that nobody has placed', () => {
  const blocked = after(alone, draw('2', [-6, 0, 6, 6]));

  it('gives way to a store, and comes back when that is gone or people work there', () => {
    expect(doorOf(blocked)).toBe('wallB 0.5');
    const edits = [
      use('2', 'dispatch'),
      drag('2', [-9, 0, 6, 6]),
      (now: ProjectState) => withoutRoom(now, '2'),
    ];
    expect(edits.map((edit) => doorOf(after(blocked, edit)))).toEqual(Array(3).fill('wallA 0.5'));
    expect(doorOf(after(blocked, use('2', 'blastChill')))).toBe('wallB 0.5');
  });

  it('gives way only to what stands before it', () => {
    expect(doorOf(after(alone, draw('2', [-6, 4, 6, 6])))).toBe('wallA 0.5');
  });

  it('leads to a corridor rather than into the open', () => {
    expect(doorOf(after(blocked, draw('k', [0, 6, 12, 3], 'corridor')))).toBe('wallD 0.5');
  });

  it('leads from a hall into the open', () => {
    const corridor = draw('k', [-4, 0, 4, 6], 'corridor');
    expect(doorOf(after(alone, use('c1', 'workshop'), corridor))).toBe('wallB 0.5');
  });

  it('leads into an office nowhere, and into a passage that was drawn as one', () => {
    const plan = after(alone, draw('2', [12, 0, 12, 6]), draw('o', [0, -4, 24, 4]), use('o', 'none'));
    expect(['c1', '2'].map((id) => doorOf(plan, id))).toEqual(['wallA 0.5', 'wallC 0.5']);
    // The door of a store shows what the room is for.
    expect(doorOf(after(plan, place('c1', { wall: 'wallB' })), '2')).toBe('wallB 0.5');
    expect(doorOf(after(plan, use('c1', 'dispatch'), place('c1', { wall: 'wallB' })), '2')).toBe('wallA 0.5');
  });

  it('gives way to a box on either side of its wall', () => {
    const hall = after(alone, drag('c1', [0, 0, 24, 12]), use('c1', 'workshop'));
    const boxed = after(hall, draw('b', [0, 3, 4, 6], 'chamber', 'c1'));
    expect(['c1', 'b'].map((id) => doorOf(boxed, id))).toEqual(['wallB 0.5', 'wallB 0.5']);
  });

  it('is in one place, in whatever order rooms were drawn and got their purposes', () => {
    const drawn = [
      draw('2', [12, 0, 12, 6]),
      draw('3', [24, 0, 12, 6]),
      draw('h', [0, -6, 36, 6]),
      draw('4', [0, 6, 12, 6]),
    ];
    const dispatch = use('h', 'dispatch');
    const orders = drawn.flatMap((_, i) => {
      const order = [...drawn.slice(i), ...drawn.slice(0, i)];
      return [[...order, dispatch], order.flatMap((edit) => (edit === drawn[2] ? [edit, dispatch] : [edit]))];
    });
    const results = orders.map((order) => {
      const project = after(alone, ...order);
      expect(withDoorsPlaced(project)).toBe(project);
      return ['c1', '2', '3', '4', 'h'].map((id) => doorOf(project, id)).join(', ');
    });
    expect([...new Set(results)]).toEqual(['wallA 0.5, wallB 0.5, wallB 0.5, wallA 0.5, wallA 0.5']);
  });

  it.each([
    { what: '1.9 m from the wall', rect: [1.9, 3, 12, 6], door: 'wallB 0.5' },
    { what: '2 m from it', rect: [2, 3, 12, 6], door: 'wallA 0.5' },
    { what: 'where nothing is farther', rect: [0.9, 1.5, 46.1, 21.5], door: 'wallB 0.5' },
    // Columns of 0.4 m stand every 6 m along the middle of the hall.
    { what: 'before a column', rect: [14, 9, 12, 6], door: 'wallA 0.3' },
  ] as const)('in an old building $what', ({ rect, door }) => {
    expect(doorOf(after(alone, inHall, drag('c1', [...rect])))).toBe(door);
  });

  it('stands before a column rather than before a store', () => {
    const narrow = [inHall, drag('c1', [4, 3, 4, 6]), draw('a', [0, 3, 4, 6]), draw('b', [4, 0, 4, 3])];
    expect(doorOf(after(alone, ...narrow, draw('c', [8, 3, 6, 6])))).toBe('wallD 0.5');
  });

  it.each<[RoofKind, number, string]>([
    ['gable', 24, 'wallA 0.5'],
    // A column in the middle, 1 m of door and 0.2 m beside it: 1.2 of 25 m.
    ['gable', 25, 'wallA 0.45'],
    ['shed', 25, 'wallA 0.45'],
    ['flat', 25, 'wallA 0.5'],
  ])('under a roof of its own, %s and %s m wide, stands beside the columns', (roof, width, door) => {
    const roofed: Edit = (now) => editChamberInput(now, 'c1', (input) => setRoofKind(input, roof));
    expect(doorOf(after(alone, drag('c1', [0, 0, 36, width]), roofed))).toBe(door);
  });

  it('has a way of its own in a copy, and beside a further door', () => {
    const behind: Edit = (now) => addRoomBehind(now, 'c1', 'wallC');
    const copy: Edit = (now) => copyRoom(now, 'c1').project;
    const ofLast = (now: ProjectState) => doorOf(now, now.activeId);
    expect([behind, copy].map((edit) => ofLast(after(alone, edit)))).toEqual(['wallB 0.5', 'wallB 0.5']);
    const second: Edit = (now) =>
      editChamberInput(now, 'c1', (input) => {
        addDoor(input);
        Object.assign(input.moreDoors![0]!, { wall: 'wallB', position: 0.5 });
      });
    expect(ofLast(after(alone, second, copy))).toBe('wallC 0.5');
  });

  it('does not lead out of a building that comes around its room', () => {
    const inside = [
      (now: ProjectState) => startReconstruction(now).project,
      (now: ProjectState) => changeObjectType(now, 'inside'),
    ];
    expect(inside.map((edit) => doorOf(after(alone, edit)))).toEqual(['wallC 0.5', 'wallC 0.5']);
  });

  it('keeps within a shorter wall, and has its place again in a longer one', () => {
    const made = after(alone, place('c1', { wall: 'wallB', position: 0.1 }), draw('2', [20, 0, 12, 6]));
    const short = after(made, drag('2', [20, 0, 4, 6]));
    expect([made, short, after(short, drag('2', [20, 0, 12, 6]))].map((one) => doorOf(one, '2'))).toEqual([
      'wallB 0.1',
      'wallB 0.25',
      'wallB 0.1',
    ]);
  });
});

it('stays where somebody has placed it, whatever is drawn there', () => {
  const placed = after(alone, place('c1', { wall: 'wallD' }), draw('2', [0, 6, 12, 6]));
  expect(doorOf(placed)).toBe('wallD 0.5');
  const withSecond: Edit = (now) => editChamberInput(now, 'c1', (input) => void addDoor(input));
  const before = draw('2', [-6, 0, 6, 6]);
  expect(doorOf(after(alone, withSecond, before))).toBe('wallA 0.5');
  expect(doorOf(after(alone, place('c1', { width: 3 }), before))).toBe('wallB 0.5');
});

it('follows in the copy that the assistant edits, and keeps no room from being moved before it', () => {
  const apart = after(alone, draw('2', [-20, 0, 6, 6]));
  const { state, errors } = applyEdits(apart, [{ op: 'place_room', chamber: '2', x: -6, y: 0 }]);
  expect([errors, doorOf(state as ProjectState)]).toEqual([[], 'wallB 0.5']);
});

/** More of them: PLANS=2000 npx vitest run waysIn */
const PLANS = Number(process.env.PLANS ?? 20);

it('follows from the plan, not from the way to it, and never moves once somebody has placed it', () => {
  for (let seed = 1; seed <= PLANS; seed++) {
    const random = randomFrom(seed);
    const oneOf = choiceBy(random);
    const rects = randomPlan(random).map(({ id, place: at, input: { room } }) => {
      const { x, y } = at as PlanPoint;
      return { id, x, y, length: room.length, width: room.width };
    });
    const rooms = rects.map(({ id, x, y, length, width }) => {
      const host = rects.find((one) => one.id !== id && rectInside({ x, y, length, width }, one))?.id;
      const kind = oneOf<RoomKind>(['chamber', 'chamber', 'chamber', 'corridor', 'existing']);
      const purpose = oneOf<PurposeId>(['frozen', 'blastChill', 'dispatch', 'workshop', 'none']);
      const door = { wall: oneOf(WALLS), position: 0.37 };
      return {
        id,
        host,
        door: random(3) === 0 ? door : undefined,
        draw: draw(id, [x, y, length, width], kind, host),
        choose: kind === 'chamber' ? [use(id, purpose)] : [],
      };
    });
    /** The plan, drawn and its purposes chosen in another order each time, with a room on the way that does not stay. */
    const drawn = () => {
      const inOrder = rooms
        .map((room) => ({ room, order: random(1000) + (room.host ? 1000 : 0) }))
        .sort((a, b) => a.order - b.order)
        .map(({ room }) => room);
      const isAtOnce = random(2) === 0;
      const edits = inOrder.flatMap(({ id, door, draw: drawRoom, choose }) => [
        drawRoom,
        ...(isAtOnce ? choose : []),
        ...(door ? [place(id, door)] : []),
      ]);
      const stray = draw('stray', [random(20), random(20) - 10, 6, 6]);
      edits.splice(random(edits.length), 0, stray);
      const chosen = isAtOnce ? [] : inOrder.flatMap(({ choose }) => choose);
      return after(far, ...edits, ...chosen, (now) => withoutRoom(now, 'stray'));
    };
    const doorsOf = (project: ProjectState) => rooms.map(({ id }) => `${id}: ${doorOf(project, id)}`);
    const doors = doorsOf(drawn());
    expect(doorsOf(drawn()), `seed ${seed}`).toEqual(doors);
    for (const { id, door } of rooms)
      if (door) expect(doors).toContain(`${id}: ${door.wall} ${door.position}`);
  }
});
