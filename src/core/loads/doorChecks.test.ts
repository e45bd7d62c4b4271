import { describe, expect, it } from 'vitest';
import { brief } from '../../../tools/testing/remarks.ts';
import type { ChamberInput, Door, GateSeries, RoofInput, SharedDoor } from '../records.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { checkDoors } from './doorChecks.ts';

/** The default room, 12 × 6 × 4 m, its door in the middle of wall А, which is 6 m long. */
function roomWith(change: Partial<ChamberInput>, door: Partial<Door> = {}): ChamberInput {
  const input = defaultInput();
  return { ...input, door: { ...input.door, ...door }, ...change };
}

const size = (width: number, height = 4) => ({ room: { ...defaultInput().room, width, height } });
const said = (input: ChamberInput) => checkDoors(input).map(brief);

describe('a door in its wall', () => {
  const gate = { kind: 'СВ', width: 3, height: 3 } as const;
  const shed: RoofInput = { kind: 'shed', highM: 6, lowWall: 'wallB', eaveM: 0, vergeM: 0 };
  const cases: { name: string; input: ChamberInput; expected: string[] }[] = [
    {
      name: 'a gate without room for its guides',
      input: roomWith(size(3.2), gate),
      expected: ['gateGuides 150'],
    },
    { name: 'a gate with just enough', input: roomWith(size(3.3), gate), expected: [] },
    {
      name: 'a gate wider than the wall',
      input: roomWith(size(2.9), gate),
      expected: ['doorWiderThanWall 3 2,9'],
    },
    {
      name: 'a gate outside its series',
      input: roomWith(size(7, 4.5), { ...gate, width: 6.5, height: 4 }),
      expected: ['gateSize 6,5 4 2 6 2 5'],
    },
    {
      name: 'a gate whose series is unknown: the automatic one counts',
      input: roomWith(size(7, 4.5), { ...gate, width: 6.5, height: 4, gateSeries: 'x' as GateSeries }),
      expected: ['gateSize 6,5 4 2 6 2 5'],
    },
    {
      name: 'a gate 0.3 m below the ceiling',
      input: roomWith(size(6, 4.3), { ...gate, height: 4 }),
      expected: [],
    },
    {
      name: 'a gate 0.2 m below the ceiling',
      input: roomWith(size(6, 4.2), { ...gate, height: 4 }),
      expected: ['gateHeadroom 0,2 300 500'],
    },
    {
      name: 'a door higher than the room',
      input: roomWith({}, { height: 4.5 }),
      expected: ['doorHigherThanRoom 4,5 4'],
    },
    {
      // The roof rises along wall А by 1 m in 3; position 0.5 stands between 2 and 4 m from wall Б.
      name: 'a door under a slope',
      input: roomWith({ roof: shed }, { height: 4.7 }),
      expected: ['doorHigherThanRoom 4,7 4,67'],
    },
    { name: 'a door flush with the corner', input: roomWith(size(6.3), { position: 1 / 6.3 }), expected: [] },
    {
      name: 'a door a centimetre beyond it',
      input: roomWith({}, { position: 0.99 / 6 }),
      expected: ['doorPastCorner'],
    },
  ];
  it.each(cases)('$name', ({ input, expected }) => {
    expect(said(input)).toEqual(expected);
  });

  it.each([
    { apart: 2, expected: [] },
    { apart: 1.99, expected: ['doorsOverlap 1 2'] },
  ])('a second one $apart m away', ({ apart, expected }) => {
    const first = { ...defaultInput().door, position: 0.3 };
    const second = { ...first, position: 0.3 + apart / 6 };
    expect(said(roomWith({ door: first, moreDoors: [second] }))).toEqual(expected);
  });
});

describe('what lies beyond a door', () => {
  it('wants a curtain to the street', () => {
    expect(said(roomWith({}, { wall: 'wallB', protection: 'none' }))).toEqual(['doorToStreet']);
  });

  it.each([
    { method: 'modern', tBeyond: 1.5, says: true },
    { method: 'modern', tBeyond: -18, says: false },
    { method: 'tbal', tBeyond: -18, says: true },
    { method: 'tbal', tBeyond: 1.6, says: false },
  ] as const)('at 1.5 °C by $method, $tBeyond °C beyond', ({ method, tBeyond, says }) => {
    expect(said(roomWith({ method }, { tBeyond }))).toEqual(says ? ['doorWithoutExchange'] : []);
  });

  it('may be as warm as a room that is not cooled', () => {
    expect(said(roomWith({ equipment: { cooler: { purpose: 'none' } } }, { tBeyond: 1.5 }))).toEqual([]);
  });

  it('is entered in one room only', () => {
    const shared: SharedDoor = {
      ...defaultInput().door,
      tBeyond: 25,
      rhBeyond: 60,
      fromId: 'c2',
      fromName: 'Коридор',
      fromIndex: 1,
    };
    const [twice, ...others] = checkDoors(roomWith({ sharedDoors: [shared] }));
    expect([brief(twice!), others]).toEqual(['doorEnteredTwice 2', []]);
    expect(twice!.text).toContain('«Коридор»');
    expect(said(roomWith({ sharedDoors: [shared], noDoors: true }))).toEqual([]);
  });

  it('is missing only in a cooled room', () => {
    expect(said(roomWith({ noDoors: true }))).toEqual(['noDoor']);
    expect(said(roomWith({ noDoors: true, existingRoom: true }))).toEqual([]);
    expect(said(roomWith({ noDoors: true, equipment: { cooler: { purpose: 'none' } } }))).toEqual([]);
  });
});
