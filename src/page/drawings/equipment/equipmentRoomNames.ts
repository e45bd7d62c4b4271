// The names of the rooms on the equipment plan of a proposal: as much of each as its room has space for.
import type { WorkingChamber } from '../../../core/records.ts';
import { isCooled } from '../../../core/room/purpose.ts';
import { roomVolume } from '../../../core/room/roof.ts';
import { fmtSignedTemp, int } from '../../../core/text/numbers.ts';
import { boxAround, boxesOverlap, type ScreenBox } from '../boxes.ts';
import { type LabelRequest, type LabelSpot, placeLabels } from '../labels/labels.ts';
import {
  type LabelVariant,
  labelSpots,
  labelVariant,
  type RoomLabelText,
  splitLines,
  splitTwoLines,
  wrapRoomName,
} from '../labels/roomLabels.ts';
import { numberInName } from '../units/unitsPlanShapes.ts';
import type { DrawnRoom } from './equipmentPicture.ts';

export type RoomNameSpot = LabelSpot<RoomLabelText>;
type Placed = Map<string, RoomNameSpot>;

/** What names of rooms keep clear of. */
export interface AroundNames {
  /** Coolers and units, which are never covered. */
  equipment: readonly ScreenBox[];
  /** What stands in each room, by its id. */
  inRoom: ReadonlyMap<string, readonly ScreenBox[]>;
  /** Lines that a name may cross where it must. */
  lines: readonly ScreenBox[];
  /** Numbers on the units of the rooms. */
  numbers: ReadonlyMap<string, string>;
}

/** What a covered unit of area costs: of any line, and of what stands in the room itself. */
export const LINE_COST = 3;
const OWN_COST = 10;

/** A name may cross many lines before the temperature alone is better. */
const ONLY_DEGREES = 8;

const SMALL_FONT = 7.5;
const SMALLER_FONT = 9;
const NUMBER_FONT = 9.5;

/** The names of the rooms by their ids; an existing room that is too full for a name has none. */
export function equipmentRoomNames(rooms: readonly DrawnRoom[], around: AroundNames): Placed {
  const own = rooms.filter(({ look }) => look !== 'existing');
  const names = place(own, fullForms, around, true);
  for (const group of crowdedRooms(own, names, around.equipment)) {
    for (const { chamber } of group) names.delete(chamber.id);
    for (const [id, spot] of placeShort(group, names, around)) names.set(id, spot);
  }
  const existing = rooms.filter((room) => room.look === 'existing');
  const free = { ...around, equipment: [...around.equipment, ...boxesOf(names)] };
  return new Map([...names, ...place(existing, existingForms, free, false)]);
}

/** The ways to write a name over a length, with so much room across. */
type Forms = (chamber: WorkingChamber, along: number, across: number) => LabelVariant[];

function place(rooms: readonly DrawnRoom[], forms: Forms, around: AroundNames, force: boolean): Placed {
  const requests = rooms.map(({ chamber, box, inner }): LabelRequest<RoomLabelText> => {
    const isMachineRoom = chamber.input.machineRoom === true;
    const turned = isMachineRoom ? [] : forms(chamber, box.h, box.w);
    return {
      key: chamber.id,
      priority: 1,
      spots: labelSpots(box, forms(chamber, box.w, box.h), turned, isMachineRoom),
      inside: box,
      avoid: inner,
      soft: around.inRoom.get(chamber.id) ?? [],
      softW: OWN_COST,
      pad: 1,
      force,
    };
  });
  return placeLabels(requests, around.equipment, around.lines, LINE_COST);
}

function fullForms({ name, input }: WorkingChamber, along: number, across: number): LabelVariant[] {
  const { lines, fs, cut } = wrapRoomName(name, along - 10);
  const write = (sub: string, two: boolean, rank: number) => labelVariant(lines, fs, sub, two, cut, rank);
  const isCold = isCooled(input);
  const degrees = fmtSignedTemp(input.room.tRoom);
  const volume = `${isCold ? degrees : 'без холода'} · ${int(roomVolume(input))} м³`;
  return [
    ...(along > 60 && across > 34 ? [write(volume, true, 0)] : []),
    ...(isCold ? [write(degrees, true, 1)] : []),
    // Rather a smaller name than none with its temperature.
    ...(isCold && fs > SMALL_FONT ? [labelVariant(lines, SMALLER_FONT, degrees, true, cut, 1)] : []),
    ...(isCold && lines.length === 1 ? [write(degrees, false, 1.5)] : []),
    write('', false, 2),
  ];
}

function existingForms({ name, input }: WorkingChamber, along: number): LabelVariant[] {
  if (input.machineRoom) return [labelVariant([name], SMALL_FONT, '', false, false, 0)];
  const degrees = fmtSignedTemp(input.room.tRoom);
  const { lines, fs } = splitTwoLines(name, along - 8);
  const write = (sub: string, two: boolean, rank: number) => labelVariant(lines, fs, sub, two, false, rank);
  return [
    ...(fs >= 6.5
      ? [
          write(`существующее · ${degrees}`, true, 0),
          write(degrees, lines.length > 1, 1),
          write('', false, 2),
        ]
      : []),
    labelVariant([degrees], NUMBER_FONT, '', false, false, ONLY_DEGREES),
  ];
}

/** Rooms whose name has no place or covers something, with all others of their size: a row has to read alike. */
function crowdedRooms(
  rooms: readonly DrawnRoom[],
  names: Placed,
  equipment: readonly ScreenBox[],
): DrawnRoom[][] {
  const all = [...equipment, ...boxesOf(names)];
  const isCrowded = ({ chamber }: DrawnRoom) => {
    const box = names.get(chamber.id)?.box;
    return !box || all.some((other) => other !== box && boxesOverlap(box, other));
  };
  const bySize = Map.groupBy(rooms, ({ box }) => `${box.w.toFixed(1)} ${box.h.toFixed(1)}`);
  return [...bySize.values()].filter((group) => group.some(isCrowded));
}

/** The first form that finds a place in all of them, at last the number wherever it collides least. */
function placeShort(rooms: readonly DrawnRoom[], names: Placed, around: AroundNames): Placed {
  const free = { ...around, equipment: [...around.equipment, ...boxesOf(names)] };
  const number =
    (fs: number): Forms =>
    (chamber, along) => [shortName(chamber, fs, along, around.numbers)];
  for (const forms of [wholeName, number(NUMBER_FONT), number(SMALL_FONT)]) {
    const placed = place(rooms, forms, free, false);
    if (placed.size === rooms.length) return placed;
  }
  const forced = place(rooms, number(SMALL_FONT), free, true);
  for (const { chamber, box, inner } of rooms) {
    if (forced.has(chamber.id) || inner.length > 0) continue;
    const data = { ...shortName(chamber, SMALL_FONT, box.w, around.numbers), rot: false };
    forced.set(chamber.id, { box: boxAround(box.x + box.w / 2, box.y + box.h / 2, data.tw, data.th), data });
  }
  return forced;
}

const wholeName: Forms = ({ name }) =>
  [1, 2, 3, 4]
    .map((most) => splitLines(name, most))
    .filter((lines, i) => lines.length === i + 1)
    .map((lines, rank) => labelVariant(lines, SMALL_FONT, '', false, false, rank));

/** The number that the room has on its unit too; without one as many letters as fit. */
function shortName(
  { id, name }: WorkingChamber,
  fs: number,
  along: number,
  numbers: ReadonlyMap<string, string>,
): LabelVariant {
  const letters = Math.max(2, Math.floor((along - 6) / (0.6 * fs)));
  const start = name.length <= letters ? name : `${name.slice(0, letters - 1).trimEnd()}…`;
  const text = numbers.get(id) ?? numberInName(name) ?? start;
  return labelVariant([text], fs, '', false, text !== name, 0);
}

function boxesOf(names: Placed): ScreenBox[] {
  return [...names.values()].map(({ box }) => box);
}
