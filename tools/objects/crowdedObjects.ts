// Warehouses in which much stands close together: doors in any wall, boxes inside rooms, an old hall, roofs with frames
// of their own, equipment that was moved by hand. A seed always gives the same one.
import { DEFAULT_BUILD } from '../../src/core/construction/buildSettings.ts';
import { dropCondenser, dropCooler, dropUnit } from '../../src/core/placement/dragging.ts';
import { planWarehouse } from '../../src/core/placement/units.ts';
import { keepDoorOnWall } from '../../src/core/placement/wallRuns.ts';
import { DEFAULT_SITE_BUILDING } from '../../src/core/plan/building.ts';
import { syncLinks } from '../../src/core/plan/links.ts';
import { setBuild } from '../../src/core/project/edits/buildEdits.ts';
import { editChamberInput } from '../../src/core/project/edits/editInputs.ts';
import { moveRoomTo, setRoomSize } from '../../src/core/project/edits/planEdits.ts';
import { applyEdits } from '../../src/core/project/edits/projectEdits.ts';
import { newProject } from '../../src/core/project/file/projectFile.ts';
import { workingRooms } from '../../src/core/project/workingRooms.ts';
import type { Chamber, Door, PlanPoint, ProjectState } from '../../src/core/records.ts';
import { WALLS, wallLen } from '../../src/core/room/surfaces.ts';
import { ordinaryObject } from './ordinaryObjects.ts';
import { randomEdit } from './randomEdits.ts';
import { choiceBy, type Random, randomFrom } from './randomPlans.ts';
import { room } from './testRooms.ts';

/**
 * One stream of draws serves the whole object, so a draw added, dropped or moved here changes the
 * choices after it for the same seed. The chambers are changed in place until the project is put
 * together; equipment is dragged last.
 */
export function crowdedObject(seed: number): ProjectState {
  const { rooms, build } = ordinaryObject(seed);
  const random = randomFrom(seed + 1000);
  const oneOf = choiceBy(random);
  const boxes = rooms.flatMap((host) => (random(3) === 0 ? boxIn(host, random) : []));
  const chambers = [...rooms, ...boxes];
  for (const chamber of chambers) {
    const { input } = chamber;
    input.door = doorOf(chamber, random);
    if (random(3) === 0) input.moreDoors = [doorOf(chamber, random)];
    // Drawn for each chamber, though about five times in six it goes unused. The wall may belong
    // to another room than the chamber itself, but not to a box; the position runs from 0 to 1 in
    // tenths.
    const outdoorUnit = { chamberId: oneOf(rooms).id, wall: oneOf(WALLS), pos: random(11) / 10 };
    input.equipment = {
      ...input.equipment,
      ...(random(3) === 0 && { cooler: { purpose: oneOf(['dispatch', 'workshop', 'blastFreeze']) } }),
      ...(random(6) === 0 && { outdoorUnit }),
    };
  }
  if (random(4) === 0) Object.assign(oneOf(rooms).input, { existingRoom: true, machineRoom: true });
  // Chosen before the chance is taken, so this draw is spent even when no roof follows.
  const roofed = oneOf(rooms).input;
  if (random(3) === 0) {
    const highM = roofed.room.height + 1 + random(2);
    roofed.roof = { kind: oneOf(['shed', 'gable']), highM, lowWall: oneOf(WALLS), eaveM: 0.25, vergeM: 0.1 };
  }
  const project: ProjectState = {
    ...newProject(),
    activeId: rooms[0]!.id,
    build: { ...DEFAULT_BUILD, ...build, enabled: true },
  };
  if (random(4) === 0) {
    // The rooms stand in the hall, partly or beside it.
    const building = { ...DEFAULT_SITE_BUILDING, length: 6 * (2 + random(6)), width: 12 * (1 + random(2)) };
    // With a hall 24 m long the shift is 0, 12 or 24.15 m. The boxes shift together with the rooms
    // and so stay inside their hosts.
    const aside = oneOf([0, building.length / 2, building.length + 0.15]);
    for (const { place } of chambers) (place as PlanPoint).x += aside;
    project.site = { kind: 'reconstruction', building };
  }
  return nudged({ ...project, chambers: syncLinks(chambers) }, random);
}

/** The object after somebody has dragged some of its equipment by a metre or two, to see what happens. */
function nudged(project: ProjectState, random: Random): ProjectState {
  let moved = project;
  // The plans are those of the project before any dragging, while each drop gets the rooms with
  // the earlier drops already in them.
  for (const { chamberId, coolers, outdoor, machine } of planWarehouse(workingRooms(project)).plans) {
    const near = ({ x, y }: PlanPoint) => ({ x: x + random(7) / 2 - 1.5, y: y + random(7) / 2 - 1.5 });
    const rooms = workingRooms(moved);
    // Kept as functions so that only the chosen drop runs and spends draws on its shift, which is
    // -1.5 to 1.5 m each way in half metres.
    const drops = [
      () => dropCooler(rooms, chamberId, 0, near(coolers[0]!)),
      () => dropUnit(rooms, chamberId, near(outdoor)),
      () => machine && dropCondenser(rooms, chamberId, near(machine.condenser)),
    ];
    // Numbers 0 to 2 pick a drop and 3 to 19 find nothing, so about three chambers in twenty are
    // tried. Without a machine the third drop gives nothing either, and the project stays as it
    // was.
    const equipment = drops[random(20)]?.();
    if (equipment) moved = editChamberInput(moved, chamberId, (input) => Object.assign(input, { equipment }));
  }
  return moved;
}

/** One change as an engineer makes it after that: on the plan, of the construction, or of any field. */
export function crowdedChange(project: ProjectState, random: Random): ProjectState {
  const oneOf = choiceBy(random);
  const { id, input } = oneOf(project.chambers);
  switch (random(5)) {
    case 0:
      return moveRoomTo(project, id, random(40) - 5, random(30) - 5).project;
    case 1:
      return setRoomSize(project, id, oneOf(['x', 'y']), input.room.length + random(5) - 2).project;
    case 2:
      return setBuild(project, { stepM: 3 + random(5), offsetM: oneOf([0.5, 1, 2]) });
    default:
      return applyEdits(project, [randomEdit(random, project)]).state as ProjectState;
  }
}

function boxIn({ id, input, place }: Chamber, random: Random): Chamber[] {
  const { length, width, height } = input.room;
  const [boxLength, boxWidth] = [3 + random(4), 3 + random(3)];
  // At least 2 m must stay free each way: a room of 9 by 6 m takes a box of 6 by 4 m, but gets
  // none if 6 by 5 m was drawn.
  if (boxLength > length - 2 || boxWidth > width - 2) return [];
  const { x, y } = place as PlanPoint;
  // Against the near wall, about the middle, or against the far wall: 5 m of free length give 0, 2
  // or 5.
  const at = (free: number) => choiceBy(random)([0, Math.floor(free / 2), free]);
  const corner: [number, number] = [x + at(length - boxLength), y + at(width - boxWidth)];
  const box = room(`Бокс ${id}`, corner, [boxLength, boxWidth, Math.min(3, height - 1)], { tRoom: -18 });
  return [box];
}

function doorOf({ input }: Chamber, random: Random): Door {
  const oneOf = choiceBy(random);
  const wall = oneOf(WALLS);
  const width = oneOf([0.9, 1.2, 2, 2.5, 3]);
  // Keeps 0.3 m of wall above the door: in a room 3 m high, a door drawn as 3 m becomes 2.7 m.
  const height = Math.min(oneOf([2, 2.5, 3]), input.room.height - 0.3);
  const position = keepDoorOnWall(random(11) / 10, width, wallLen(wall, input.room));
  // Fields that are not drawn come from the present door. For a second door that is the first one,
  // already replaced by then.
  return { ...input.door, wall, width, height, position };
}
