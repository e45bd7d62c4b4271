import { describe, expect, it } from 'vitest';
import { brief } from '../../../tools/testing/remarks.ts';
import type { ChamberInput, InternalLoads, PurposeId, Surface, SurfaceId } from '../records.ts';
import type { RemarkCode } from '../remark.ts';
import { defaultInput } from '../room/defaultInput.ts';
import { infiltration } from './airExchange.ts';
import { checkWork } from './checks.ts';
import { forklifts, people } from './internal.ts';
import { contextOf, type LoadItem } from './items.ts';
import { balanceRemarks } from './projectLoads.ts';

/** The default room, 12 × 6 × 4 m at 1.5 °C, with the heat of its defrosting. */
function roomWith(change: Partial<ChamberInput> = {}): ChamberInput {
  const input = defaultInput();
  return { ...input, defrost: { ...input.defrost, enabled: true }, ...change };
}

const said = (input: ChamberInput) => balanceRemarks(input).map(brief);
const says = (code: RemarkCode, input: ChamberInput) =>
  balanceRemarks(input).some((one) => one.code === code);

it('has nothing to say about a usual room', () => {
  expect(said(roomWith())).toEqual([]);
});

it('looks at doors, walls, dew, goods and work, in this order', () => {
  const { room, door, surfaces, products, internal, defrost } = defaultInput();
  const steel = [{ material: 'Сталь', lambda: 50, thicknessMm: 1 }];
  const codes = balanceRemarks(
    roomWith({
      door: { ...door, height: 5 },
      surfaces: surfaces.map((one) => (one.id === 'wallB' ? { ...one, layers: steel } : one)),
      room: { ...room, tRoom: -20 },
      products: [{ ...products[0]!, tIn: 40, tOut: -20 }],
      internal: { ...internal, forkliftKw: 50 },
      defrost,
    }),
  ).map(({ code }) => code);
  expect(codes).toEqual([
    'doorHigherThanRoom',
    'littleInsulation',
    'dewOutside',
    'frostUnderFloor',
    'hotArrival',
    'freezesInStore',
    'defrostLeftOut',
    'muchHeatOfWork',
  ]);
});

it('names a small room that is as high as a store with racks', () => {
  const size = (width: number, height: number) =>
    roomWith({ room: { ...defaultInput().room, width, height } });
  expect(said(size(6, 6))).toEqual([]);
  expect(said(size(6, 8))).toEqual(['roomTall 8 12 6']);
  expect(said(size(9, 8))).toEqual([]);
});

it('looks at nothing but the building of a room without cold', () => {
  const { room, door, products, internal, fans } = defaultInput();
  const input = roomWith({
    room: { ...room, height: 14, tRoom: -20 },
    door: { ...door, height: 15 },
    mode: 'cooling',
    products: [{ ...products[0]!, tIn: 4, tOut: 3 }],
    internal: { ...internal, forkliftKw: 900 },
    fans: { ...fans, count: 0 },
    defrost: defaultInput().defrost,
    runHours: 8,
  });
  const codes = (purpose: PurposeId) =>
    balanceRemarks({ ...input, equipment: { cooler: { purpose } } }).map(({ code }) => code);
  const ofBuilding = ['doorHigherThanRoom', 'frostUnderFloor'];
  const ofCold = ['airTooColdToChill', 'defrostLeftOut', 'fansByShare', 'runHours', 'muchHeatOfWork'];
  expect(codes('auto')).toEqual(['roomTall', ...ofBuilding, 'littleToChill', ...ofCold]);
  expect(codes('none')).toEqual(ofBuilding);
});

interface Work {
  purpose: PurposeId;
  internal?: Partial<InternalLoads>;
  passesPerDay?: number;
  /** Heat of all that is not work, kW. */
  rest: number;
  /** Whose heat is named: people by their number, forklifts by their kW, doors without a figure. */
  says?: string;
}

// At 2 °C each person gives 0.26 kW, and a door that is passed 200 times 0.69.
it.each<Work>([
  { purpose: 'chilled', internal: { forkliftKw: 2 }, rest: 3.4, says: '2' },
  { purpose: 'chilled', internal: { forkliftKw: 2 }, rest: 3.5 },
  { purpose: 'dispatch', internal: { forkliftKw: 2 }, rest: 1, says: '2' },
  { purpose: 'dispatch', internal: { forkliftKw: 2 }, rest: 1.1 },
  { purpose: 'chilled', internal: { people: 11 }, rest: 4.5, says: '11' },
  { purpose: 'chilled', internal: { people: 11 }, rest: 4.6 },
  { purpose: 'chilled', rest: 0 },
  { purpose: 'workshop', internal: { people: 16 }, rest: 0.1 },
  { purpose: 'workshop', internal: { people: 17 }, rest: 0.1, says: '17' },
  { purpose: 'chilled', passesPerDay: 200, rest: 1, says: '' },
  { purpose: 'chilled', passesPerDay: 200, rest: 1.1 },
  { purpose: 'chilled', internal: { people: 3, forkliftKw: 2 }, rest: 2.9, says: '2' },
  { purpose: 'chilled', internal: { people: 6, forkliftKw: 2 }, rest: 3, says: '6 2' },
])(
  '$purpose, $internal, $passesPerDay passes and $rest kW of other heat: "$says"',
  ({ purpose, internal, passesPerDay = 0, rest, says: figures }) => {
    const input = defaultInput();
    input.room.tRoom = 2;
    input.equipment = { cooler: { purpose } };
    Object.assign(input.internal, internal);
    input.door.passesPerDay = passesPerDay;
    const ctx = contextOf(input);
    const walls: LoadItem = { id: 'walls', title: '', kw: rest, enabled: true, steps: [] };
    const loads = [walls, people(input, ctx), forklifts(input, ctx), infiltration(input, ctx)];
    expect(checkWork(input, loads).map(brief)).toEqual(
      figures === undefined ? [] : [`muchHeatOfWork ${figures}`.trim()],
    );
  },
);

describe('a pitched roof over 6 m', () => {
  const roof = (highM: number, walls: Partial<Record<SurfaceId, Partial<Surface>>> = {}): ChamberInput =>
    roomWith({
      roof: { kind: 'shed', highM, lowWall: 'wallB', eaveM: 0, vergeM: 0 },
      surfaces: defaultInput().surfaces.map((one) => ({ ...one, ...walls[one.id] })),
    });
  it.each([
    { highM: 3.9, remark: /^roofTopLow 3,9 4$/ },
    { highM: 4.5, remark: /^roofSlopeLow 4,8 8,3 7 .* 0,2$/ },
    { highM: 5, remark: undefined },
    { highM: 6, remark: /^roofSlopeHigh 18,4 15$/ },
  ])('up to $highM m', ({ highM, remark }) => {
    expect(said(roof(highM))).toEqual(remark ? [expect.stringMatching(remark)] : []);
  });

  it('does not drain towards an existing wall', () => {
    const existing = {
      noPanels: true,
      layers: [{ material: 'Кирпич', lambda: 0.79, thicknessMm: 380 }],
    } as const;
    const codes = (input: ChamberInput) => balanceRemarks(input).map(({ code }) => code);
    const wall = { ...existing, layers: [...existing.layers] };
    expect(codes(roof(5, { wallB: wall }))).toEqual(['roofToOldWall', 'snowAtOldWall']);
    expect(codes(roof(5, { wallD: wall }))).toEqual(['snowAtOldWall']);
    expect(codes({ ...roof(5), existingBuilding: true })).toEqual(['roofInOldBuilding']);
  });

  it('is not needed inside another room', () => {
    const [found, ...others] = balanceRemarks({ ...roof(5), inside: { id: 'r1', name: 'Склад' } });
    expect([found!.code, others]).toEqual(['roofInRoom', []]);
    expect(found!.text).toContain('«Склад»');
  });
});

const withCooler = (cooler: object) => ({ equipment: { cooler } });

it.each([
  { what: 'a freezer', t: -18, change: {}, warns: true },
  { what: 'a freezer by the table method', t: -18, change: { method: 'tbal' }, warns: false },
  { what: 'a chilled room', t: 2, change: {}, warns: false },
  // Fruit stores defrost with air down to 1 °C.
  { what: 'a fruit store', t: 1.5, change: withCooler({ purpose: 'produce' }), warns: false },
  { what: 'coolers without heaters', t: -18, change: withCooler({ defrost: 'air' }), warns: false },
  { what: 'a defrost kind of a later version', t: -18, change: withCooler({ defrost: 'ice' }), warns: true },
] as const)('defrost left out in $what: warns $warns', ({ t, change, warns }) => {
  const input = roomWith({
    room: { ...defaultInput().room, tRoom: t },
    ...(change as Partial<ChamberInput>),
  });
  expect(says('defrostLeftOut', input)).toBe(false);
  expect(says('defrostLeftOut', { ...input, defrost: defaultInput().defrost })).toBe(warns);
});

it('asks for the fans that the modern method counts by a share', () => {
  const { fans } = defaultInput();
  for (const change of [{ count: 0 }, { method: 'percent' }] as const) {
    const input = roomWith({ fans: { ...fans, ...change } });
    expect(said(input)).toEqual(['fansByShare']);
    expect(said({ ...input, method: 'tbal' })).toEqual([]);
  }
});

it.each([
  { runHours: 11, warns: true },
  { runHours: 12, warns: false },
  { runHours: 22, warns: false },
  { runHours: 23, warns: true },
])('$runHours h a day: warns $warns', ({ runHours, warns }) => {
  expect(said(roomWith({ runHours }))).toEqual(warns ? [expect.stringMatching(`^runHours ${runHours}`)] : []);
});
