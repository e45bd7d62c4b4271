import { expect, it } from 'vitest';
import type { ChamberInput, Door } from '../records.ts';
import { defaultInput } from './defaultInput.ts';
import { addDoor, clearDoors, removeDoor, setDoorKind, setGateLift, setGateSize } from './doorEdits.ts';
import { doorsOf } from './doorTypes.ts';

function door(change: Partial<Door> = {}): Door {
  return { ...defaultInput().door, width: 1, height: 2, ...change };
}

// Up and down at 0.2 m/s, and 10 s to pass.
it.each([
  { width: 1, height: 2, roomHeight: 4, gate: [3, 3, 40] },
  { width: 1.2, height: 2.2, roomHeight: 2.9, gate: [3, 2.4, 34] },
  { width: 1, height: 2, roomHeight: 3.2, gate: [3, 2.7, 37] },
  { width: 1, height: 2, roomHeight: 2.3, gate: [3, 2, 30] },
  { width: 2.4, height: 3, roomHeight: undefined, gate: [3, 3, 40] },
  { width: 2.5, height: 2.5, roomHeight: 2.6, gate: [2.5, 2.5, 35] },
])('a door of $width × $height m in a room of $roomHeight m becomes a gate', (row) => {
  const { roomHeight, gate, ...size } = row;
  const changed = door(size);
  setDoorKind(changed, 'СВ', roomHeight);
  expect([changed.width, changed.height, changed.secondsPerPass]).toEqual(gate);
});

it('keeps of a door what its new kind has too', () => {
  const gate = door({ kind: 'СВ', width: 3, height: 4, gateSeries: 'ISD01', gateManual: true });
  setDoorKind(gate, undefined, 5);
  expect(gate).toEqual(door({ width: 3, height: 4 }));
  setDoorKind(gate, 'СВ', 3);
  expect([gate.width, gate.height, gate.secondsPerPass]).toEqual([3, 4, 50]);

  const opening = door({ thicknessMm: 120 });
  setDoorKind(opening, 'ПР');
  expect(opening).toEqual(door({ kind: 'ПР' }));
  setDoorKind(Object.assign(opening, { byOthers: true }), 'ОД');
  expect(opening).toEqual(door({ kind: 'ОД' }));
});

it('gives a driven gate the time of its height, a lifted one none', () => {
  const gate = door({ kind: 'СВ', gateManual: true, secondsPerPass: 90 });
  setGateSize(gate, 4, 4.5);
  expect([gate.width, gate.height, gate.secondsPerPass]).toEqual([4, 4.5, 90]);
  setGateLift(gate, false);
  expect([gate.gateManual, gate.secondsPerPass]).toEqual([undefined, 55]);
});

it('adds a copy of the last door beside it, as a door or as an opening', () => {
  const input = room({ position: 0.5, kind: 'ПР', byOthers: true });
  expect(addDoor(input)).toBe(1);
  expect(doorsOf(input)[1]).toEqual(door({ position: 0.8 }));
  expect(addDoor(input, true)).toBe(2);
  expect(doorsOf(input)[2]).toEqual(door({ position: 0.2, kind: 'ПР' }));
});

it('gives a room without doors its last one back', () => {
  const input = room({ kind: 'ПР', passesPerDay: 7 });
  removeDoor(input, 0);
  removeDoor(input, 0);
  expect(doorsOf(input)).toEqual([]);
  expect([addDoor(input), doorsOf(input)]).toEqual([0, [door({ passesPerDay: 7 })]]);
  clearDoors(input);
  expect([addDoor(input, true), doorsOf(input)]).toEqual([0, [door({ passesPerDay: 7, kind: 'ПР' })]]);
});

it('removes one of several and keeps the order of the others', () => {
  const input = room({ width: 1 });
  input.moreDoors = [door({ width: 2 }), door({ width: 3 })];
  removeDoor(input, 5);
  removeDoor(input, 0);
  expect(doorsOf(input).map(({ width }) => width)).toEqual([2, 3]);
  removeDoor(input, 1);
  expect([doorsOf(input).map(({ width }) => width), 'moreDoors' in input]).toEqual([[2], false]);
});

function room(first: Partial<Door>): ChamberInput {
  return { ...defaultInput(), door: door(first) };
}
