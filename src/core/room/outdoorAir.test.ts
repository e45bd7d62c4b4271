/*
 * Checks how a change of outdoor air reaches the surfaces of a room. `setOutdoorAir` works on
 * copies and returns new rooms, whereas `shiftOutdoor` and `unifyClimate` change the rooms passed
 * in. Temperatures come out in the order of `input.surfaces`, with the ceiling and the floor last.
 */
import { expect, it } from 'vitest';
import type { Chamber, ChamberInput } from '../records.ts';
import { defaultInput, outdoorInput } from './defaultInput.ts';
import { setOutdoorAir, shiftOutdoor, unifyClimate } from './outdoorAir.ts';

const room = (input: ChamberInput): Chamber => ({ id: 'c1', name: 'Камера 1', input });
const beyond = (input: ChamberInput) => input.surfaces.map(({ tOutside }) => tOutside);

it('gives a new outdoor air to every room, and keeps what was set by hand at its distance', () => {
  const input = outdoorInput(); // 28 °C
  Object.assign(input.surfaces[1]!, { tOutside: 30, manual: { adjacency: 'outdoor', tOutside: 30 } });
  Object.assign(input.surfaces[3]!, { rest: { adjacency: 'outdoor', tOutside: 28 } });
  const before = structuredClone(input);
  const [changed] = setOutdoorAir([room(input)], { tOutside: 32 });

  // The street warms by 4 K: the hand-set 30 becomes 34, and the ceiling becomes 32 + 5 = 37. The
  // floor stays at 16.
  expect(beyond(changed!.input)).toEqual([32, 34, 32, 32, 37, 16]);
  expect(changed!.input.surfaces[1]!.manual!.tOutside).toBe(34);
  expect(changed!.input.surfaces[3]!.rest!.tOutside).toBe(32);
  expect(changed!.input.climate).toEqual({ region: 'Москва', tOutside: 32, rhOutside: 64 });
  expect(input).toEqual(before);
});

it('replaces the records that an older state may hold', () => {
  const input = outdoorInput();
  const { climate } = input;
  const manual = { adjacency: 'outdoor', tOutside: 30 } as const;
  input.surfaces[0]!.manual = manual;
  // The sum is slightly more than 0.3 in floating point; rounding to 0.01 gives exactly 28.3.
  shiftOutdoor(input, 0.1 + 0.2);
  expect(input.climate.tOutside).toBe(28.3);
  expect([climate.tOutside, manual.tOutside]).toEqual([28, 30]);
});

it('leaves a corridor and the ground alone', () => {
  const input = defaultInput();
  shiftOutdoor(input, 3);
  expect(beyond(input)).toEqual([25, 31, -18, 31, 36, 16]);
});

it('gives all rooms the air of the first one', () => {
  const rooms = [room(outdoorInput()), room(outdoorInput()), room(outdoorInput())];
  expect(unifyClimate(rooms)).toBe(false);
  // Only the humidity differs, so the shift is 0 K and no surface temperature moves, but the room
  // still counts as changed.
  rooms[2]!.input.climate = { ...rooms[0]!.input.climate, rhOutside: 50 };
  expect(unifyClimate(rooms)).toBe(true);
  expect(rooms[2]!.input).toEqual(rooms[0]!.input);
  // The climate is copied, so a later edit in one room does not leak into the other.
  expect(rooms[2]!.input.climate).not.toBe(rooms[0]!.input.climate);
  expect(unifyClimate([])).toBe(false);
});
