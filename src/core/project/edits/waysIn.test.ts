import { describe, expect, it } from 'vitest';
import { named } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import type { RoomKind } from '../../plan/roomOperations.ts';
import type { Door, ProjectState, PurposeId } from '../../records.ts';
import { addDoor } from '../../room/doorEdits.ts';
import { newProject } from '../file/projectFile.ts';
import { relayoutIfChanged } from '../history.ts';
import { changeObjectType } from '../objectTypes.ts';
import { editChamberInput } from './editInputs.ts';
import { addRoomAt, commitRect, startReconstruction } from './planEdits.ts';
import { setPurpose } from './regimeSetters.ts';
import { editDoor } from './surfaceSetters.ts';
import { withDoorsPlaced } from './waysIn.ts';
import { withoutRoom } from './withoutRoom.ts';

type Edit = (project: ProjectState) => ProjectState;
type Rect = [x: number, y: number, length: number, width: number];

/** The project after these edits, as the editor makes them. */
function after(project: ProjectState, ...edits: Edit[]): ProjectState {
  return edits.reduce((now, edit) => relayoutIfChanged(now, edit(now)), project);
}

function draw(id: string, [x, y, length, width]: Rect, kind: RoomKind = 'chamber'): Edit {
  return (now) => addRoomAt(now, kind, { x, y, length, width }, undefined, id).project;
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

  it('leads from a hall into the open, and from nowhere into an office', () => {
    const office = [draw('o', [-4, 0, 4, 6]), use('o', 'none')];
    const hall = [draw('h', [0, -6, 12, 6]), use('h', 'dispatch')];
    expect(doorOf(after(alone, ...office, ...hall))).toBe('wallB 0.5');
    expect(doorOf(after(alone, use('c1', 'workshop'), draw('k', [-4, 0, 4, 6], 'corridor')))).toBe(
      'wallB 0.5',
    );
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
    [1.9, 'wallB 0.5'],
    [2, 'wallA 0.5'],
  ])('%s m from the wall of the old building', (x, door) => {
    expect(doorOf(after(alone, inHall, drag('c1', [x, 3, 12, 6])))).toBe(door);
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
