import { describe, expect, it } from 'vitest';
import { named, room } from '../../../../tools/objects/testRooms.ts';
import { DEFAULT_SITE_BUILDING } from '../../plan/building.ts';
import { syncLinks } from '../../plan/links.ts';
import type { Chamber, ProjectState, Site } from '../../records.ts';
import { isCooled } from '../../room/purpose.ts';
import { newMeta, newProject } from '../file/projectFile.ts';
import { misplacedRooms, placementPreview, planOf } from '../planSpace.ts';
import { editChamberInput } from './editInputs.ts';
import {
  addRoomAt,
  commitBuildingFrame,
  commitRect,
  copyRoom,
  moveRoomTo,
  nudgeRoom,
  type PlanEdit,
  setBuilding,
  setRoomSize,
  startNewWarehouse,
  startReconstruction,
} from './planEdits.ts';
import { setArrival, setMode } from './regimeSetters.ts';
import { setRoofKind } from './surfaceSetters.ts';

function plan(chambers: Chamber[], site?: Site, meta: Partial<ProjectState['meta']> = {}): ProjectState {
  return {
    meta: { ...newMeta(), ...meta },
    chambers: syncLinks(chambers),
    activeId: chambers[0]!.id,
    ...(site && { site }),
  };
}

const HALL: Site = { kind: 'reconstruction', building: { ...DEFAULT_SITE_BUILDING } }; // 48 × 24 m

/** "(x; y) length×width" of a room. */
function rectOf({ project }: PlanEdit, name: string): string {
  const { at, input } = named(project.chambers, name);
  return `(${at!.x}; ${at!.y}) ${input.room.length}×${input.room.width}`;
}

/** The room that the edit has opened. */
function added({ project }: PlanEdit): Chamber {
  return named(project.chambers, project.activeId);
}

describe('a new room, 20 px per metre', () => {
  const alone = plan([room('Камера 1', [0, 0], [12, 6, 4])]);
  const workshop = plan([room('Цех', [0, 0], [24, 12, 6])]);
  const low = plan([room('Цех', [0, 0], [24, 12, 2])]);
  const size = { length: 12, width: 6 };
  it.each([
    { what: 'in the middle of the only room', project: alone, at: [6, 3], r: [0, -6, 12, 6] },
    { what: 'near its end', project: alone, at: [11, 3], r: [12, -3, 6, 12], rotated: true },
    { what: 'in a workshop', project: workshop, at: [3, 3], r: [0, 0, 12, 6], host: 'Цех', under: true },
    { what: 'in one too low to hold a room', project: low, at: [3, 3], r: [-3, -6, 12, 6] },
    { what: 'a little away from a wall', project: alone, at: [19, 3], r: [12, 0, 12, 6], under: true },
    // 3.5 m wide between the rooms: as long as asked, as wide as the gap.
    {
      what: 'in a gap',
      project: plan([room('А', [0, 0], [12, 6, 4]), room('Б', [0, 9.5], [12, 6, 4])]),
      at: [6, 8],
      r: [0, 6, 12, 3.5],
      under: true,
      resized: true,
    },
  ] as const)(
    '$what',
    ({ project, at: [x, y], r, rotated = false, resized = false, under = false, ...rest }) => {
      const [rx, ry, length, width] = r;
      const host = 'host' in rest ? { host: rest.host } : {};
      expect(placementPreview(planOf(project), { x, y }, size, 20)).toEqual({
        r: { x: rx, y: ry, length, width },
        ok: true,
        rotated,
        resized,
        under,
        ...host,
      });
    },
  );

  it('is lower than the workshop around it', () => {
    const office = added(addRoomAt(workshop, 'chamber', { x: 0, y: 0, ...size }, 'Цех'));
    expect(office.input.room.height).toBe(3);
    expect(office.input.inside?.id).toBe('Цех');
  });

  it('has no roof of its own indoors', () => {
    const gabled = room('Цех', [0, 0], [24, 12, 6]);
    setRoofKind(gabled.input, 'gable');
    const rect = { x: 2, y: 2, length: 6, width: 4 };
    const beside = { ...rect, x: 26 };
    const roofOf = (edit: PlanEdit) => added(edit).input.roof?.kind;
    expect(roofOf(addRoomAt(plan([gabled]), 'chamber', rect, 'Цех'))).toBeUndefined();
    expect(roofOf(addRoomAt(plan([gabled], HALL), 'chamber', beside))).toBeUndefined();
    expect(roofOf(addRoomAt(plan([gabled]), 'chamber', beside))).toBe('gable');
  });

  it('keeps as a copy what was typed, also for another treatment', () => {
    const typed = editChamberInput(newProject(), 'c1', (input) => setArrival(input, 22));
    const { project } = copyRoom(typed, 'c1');
    const { chambers, activeId } = editChamberInput(project, project.activeId, (input) =>
      setMode(input, 'cooling'),
    );
    expect(named(chambers, activeId).input.products[0]!.tIn).toBe(22);
  });

  it('is refused when it would fill the room around it', () => {
    const refused = addRoomAt(alone, 'chamber', { x: 0, y: 0, ...size }, 'Камера 1');
    expect(refused).toEqual({
      project: alone,
      message: 'Здесь нет места — щёлкните в свободном месте плана.',
    });
    expect(refused.project).toBe(alone);
  });

  it('is a corridor of our panels in the open, an existing one in a building', () => {
    const open = added(addRoomAt(alone, 'corridor', { x: 0, y: 6, length: 20, width: 3 }));
    expect(open).toMatchObject({ name: 'Коридор', input: { room: { tRoom: 15, rhRoom: 60 } } });
    expect([open.input.existingRoom, isCooled(open.input)]).toEqual([undefined, false]);
    const inside = addRoomAt({ ...alone, site: HALL }, 'corridor', { x: 0, y: 6, length: 20, width: 3 });
    expect(added(inside).input.existingRoom).toBe(true);
  });

  it('is an old room with the air of a hall, not that of the chamber beside it', () => {
    const old = added(addRoomAt(alone, 'existing', { x: 0, y: 6, length: 20, width: 12 }));
    expect(old.input.room).toMatchObject({ tRoom: 25, rhRoom: 60 });
  });

  it('is a room without cold where the object has none', () => {
    const dry = plan([room('Помещение', [0, 0], [12, 6, 4])], undefined, { objectType: 'dry' });
    const second = added(addRoomAt(dry, 'chamber', { x: 12, y: 0, ...size }));
    expect([second.name, second.named, isCooled(second.input)]).toEqual(['Помещение 2', true, false]);
  });
});

describe('typed sizes and places', () => {
  const two = [room('А', [0, 0], [6, 4, 4]), room('Б', [10, 1], [6, 5, 4])];
  const closed = [
    room('А', [0, 0], [6, 4, 4]),
    room('Склад', [2, 6.5], [6, 5, 4]),
    room('Камера 2', [-3, -8], [12, 5, 4]),
  ];
  it.each([
    { rooms: two, axis: 'x', value: 12, r: '(-6; 0) 12×4' },
    { rooms: two, axis: 'x', value: 0.7, r: '(0; 0) 1×4' },
    { rooms: two, axis: 'y', value: 0, r: '(0; 0) 6×4' },
    // A forgotten comma.
    { rooms: two, axis: 'y', value: 45e5, r: '(0; 0) 6×300', message: 'Помещение — не больше 300 м.' },
    {
      rooms: closed,
      axis: 'y',
      value: 30,
      r: '(0; -3) 6×9.5',
      message: '«А» упирается в «Камера 2»: ширина 9,5 м — больше не помещается.',
    },
  ] as const)('$axis = $value gives $r', ({ rooms, axis, value, r, ...rest }) => {
    const edit = setRoomSize(plan([...rooms]), 'А', axis, value);
    expect([rectOf(edit, 'А'), edit.message]).toEqual([r, 'message' in rest ? rest.message : undefined]);
  });

  it('stops at the wall of the building', () => {
    const edit = moveRoomTo(plan([room('А', [4, 3], [6, 6, 4])], HALL), 'А', -3, 3);
    expect(rectOf(edit, 'А')).toBe('(0; 3) 6×6');
    expect(edit.message).toBe('«А» упирается в стену здания — дальше не сдвинуть.');
  });

  it('gives back the same project when nothing changes', () => {
    const project = plan(closed);
    const edits = [
      moveRoomTo(project, 'А', 0, 0),
      setRoomSize(project, 'А', 'x', 6),
      commitRect(project, 'gone', { x: 0, y: 0, length: 1, width: 1 }),
      setBuilding(project, { length: 3 }),
      startNewWarehouse({ ...project, site: { kind: 'new' } }),
    ];
    expect(edits.slice(0, 4).every((edit) => edit.project === project)).toBe(true);
    expect(edits[4]!.project.site).toEqual({ kind: 'new' });
  });

  it('takes every step of a held arrow key from where the room stands then', () => {
    let project = plan([room('А', [0, 0], [6, 4, 4])]);
    for (let i = 0; i < 12; i++) project = nudgeRoom(project, 'А', 0.1, 0).project;
    expect(rectOf({ project }, 'А')).toBe('(1.2; 0) 6×4');
  });
});

describe('a room with another one inside', () => {
  const hall = () =>
    plan([
      room('Цех', [0, 0], [24, 12, 6]),
      room('Офис', [4, 0], [6, 4, 3]),
      room('Склад', [24, 0], [6, 4, 3]),
    ]);

  it('carries it along', () => {
    const edit = commitRect(hall(), 'Цех', { x: 0, y: 5, length: 24, width: 12 });
    expect([rectOf(edit, 'Цех'), rectOf(edit, 'Офис'), rectOf(edit, 'Склад')]).toEqual([
      '(0; 5) 24×12',
      '(4; 5) 6×4',
      '(24; 0) 6×4',
    ]);
  });

  it('never shrinks into it', () => {
    const project = hall();
    expect(commitRect(project, 'Цех', { x: 0, y: 0, length: 9, width: 12 })).toEqual({
      project,
      message: 'Внутри «Цех» стоит «Офис» — сначала передвиньте или уменьшите его.',
    });
  });

  it('keeps it inside its walls', () => {
    const edit = moveRoomTo(hall(), 'Офис', 30, 0);
    expect(rectOf(edit, 'Офис')).toBe('(18; 0) 6×4');
    expect(edit.message).toBe('«Офис» упирается в стену «Цех» — дальше не сдвинуть.');
  });
});

describe('copies', () => {
  it('stand up against the first room, those of an inner room outside', () => {
    const beside = copyRoom(plan([room('Камера 1', [0, 0], [12, 6, 4])]), 'Камера 1');
    expect(rectOf(beside, added(beside).name)).toBe('(12; 0) 12×6');
    const project = plan([room('Цех', [0, 0], [10, 10, 6]), room('Офис', [0, 0], [6, 4, 3])]);
    const outside = copyRoom(project, 'Офис');
    expect(rectOf(outside, added(outside).id)).toBe('(-6; 0) 6×4');
  });

  it('find no place in a full building', () => {
    const project = plan([room('А', [0, 0], [30, 24, 4])], HALL);
    expect(copyRoom(project, 'А')).toEqual({
      project,
      message: 'В здании нет свободного места такого размера — освободите место или увеличьте здание.',
    });
  });
});

describe('the building', () => {
  it('grows on one side and shrinks on another in one step', () => {
    const project = plan([room('А', [4, 3], [6, 6, 4]), room('Б', [20, 10], [6, 6, 4])], HALL);
    // Left wall 2 m outwards, lower wall 1 m inwards.
    const edit = commitBuildingFrame(project, { x0: -2, y0: 1, length: 50, width: 23 });
    expect(edit.project.site!.building).toMatchObject({ length: 50, width: 23 });
    expect([rectOf(edit, 'А'), rectOf(edit, 'Б')]).toEqual(['(6; 2) 6×6', '(22; 9) 6×6']);
  });

  it('is as large as the rooms need when a reconstruction begins', () => {
    const edit = startReconstruction(plan([room('А', [-4.1, -1], [52.1, 6, 4])]));
    expect(edit.project.site).toMatchObject({ kind: 'reconstruction', building: { length: 54, width: 24 } });
    expect(rectOf(edit, 'А')).toBe('(0; 0) 52.1×6');
    expect(startReconstruction(edit.project).project).toBe(edit.project);
  });

  it('has no columns closer than a metre', () => {
    const { project } = setBuilding(plan([room('А', [4, 3], [6, 6, 4])], HALL), { stepX: 0.5 });
    expect(project.site!.building!.stepX).toBe(0);
  });

  it('comes back as it was left', () => {
    const site: Site = { kind: 'new', building: { ...DEFAULT_SITE_BUILDING, length: 30 } };
    const edit = startReconstruction(plan([room('А', [-4, 0], [6, 6, 4])], site));
    expect(edit.project.site).toEqual({ ...site, kind: 'reconstruction' });
    expect(rectOf(edit, 'А')).toBe('(-4; 0) 6×6');
    expect([...misplacedRooms(planOf(edit.project))]).toEqual(['А']);
  });
});

it('marks rooms that stand over each other by more than a centimetre', () => {
  const over = (x: number) => {
    const rooms = [room('А', [0, 0], [6, 4, 4]), room('Б', [x, 0], [6, 4, 4])];
    return misplacedRooms(planOf(plan(rooms))).size;
  };
  expect([over(5.99), over(5.98)]).toEqual([0, 2]);
});
