import { expect, it } from 'vitest';
import { withoutChange } from './plainRecords.ts';

// Somebody types 3 fans, which are then set by hand; he gives up when the project has become `now`.
const before = { rooms: [{ fans: { count: 2 } }, { t: -18 }] };
const after = { rooms: [{ fans: { count: 3, manual: true } }, { t: -18 }] };

it.each<{ what: string; now: typeof before; left: object }>([
  { what: 'nothing', now: after, left: before },
  {
    what: 'another room',
    now: { rooms: [after.rooms[0]!, { t: -20 }] },
    left: { rooms: [{ fans: { count: 2 } }, { t: -20 }] },
  },
  {
    what: 'the same number',
    now: { rooms: [{ fans: { ...after.rooms[0]!.fans!, count: 5 } }, { t: -18 }] },
    left: { rooms: [{ fans: { count: 5 } }, { t: -18 }] },
  },
  { what: 'the number of rooms', now: { rooms: [{ t: 2 }] }, left: { rooms: [{ t: 2 }] } },
])('takes a change back and leaves alone what has changed since: $what', ({ now, left }) => {
  expect(withoutChange(now, before, after)).toStrictEqual(left);
});

it('finds the room of the change by its id after others have come and gone', () => {
  const [first, typed, other] = [
    { id: '1', t: 2 },
    { id: '2', t: 5 },
    { id: '3', t: 5 },
  ];
  const old = { rooms: [first, { id: '2', t: -18 }] };
  const now = (...rooms: object[]) => withoutChange<object>({ rooms }, old, { rooms: [first, typed] });
  expect([now(first, typed, other), now(typed, other)]).toEqual([
    { rooms: [...old.rooms, other] },
    { rooms: [old.rooms[1], other] },
  ]);
});
