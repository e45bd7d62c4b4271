import { expect, it } from 'vitest';
import { framedObject } from '../../../../tools/objects/ordinaryObjects.ts';
import { room } from '../../../../tools/objects/testRooms.ts';
import { brief } from '../../../../tools/testing/remarks.ts';
import { workingChambers } from '../../placement/coolerLoads.ts';
import { syncLinks } from '../../plan/links.ts';
import { applySite } from '../../plan/site.ts';
import type { Chamber, RoofInput, WorkingChamber } from '../../records.ts';
import { sumOf } from '../../text/numbers.ts';
import { buildRemarks } from '../buildChecks.ts';
import { DEFAULT_BUILD } from '../buildSettings.ts';
import { GUSSETS } from '../steel/trusses.ts';
import { steelOnPlan } from '../steelOnPlan.ts';
import { designFrame } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';

const build = { ...DEFAULT_BUILD, enabled: true };
const roofTo = (highM: number, kind: RoofInput['kind'] = 'gable'): RoofInput => {
  return { kind, highM, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 };
};

function geometryOf(chamber: Chamber, changes = {}) {
  const [working] = applySite(syncLinks([chamber]));
  const frame = designFrame(working!, { ...build, ...changes });
  return { frame, ...frameGeometry(frame, working!) };
}

// Purlins of 200 mm, over 50 m of 180 mm, and 0.6 m of truss at the lower end of each span.
it.each([
  { width: 18, roof: roofTo(8), undersides: [5.2] },
  { width: 18, roof: roofTo(8, 'shed'), undersides: [5.2] },
  { width: 30, roof: roofTo(8.5), undersides: [5.2, 5.2] },
  { width: 30, roof: roofTo(10, 'shed'), undersides: [5.2, 7.2] },
  { width: 50, roof: roofTo(10), undersides: [5.22, 7.22, 7.22, 5.22] },
])('a $roof.kind roof over $width m has trusses at $undersides m', ({ width, roof, undersides }) => {
  const { trusses, freeAt } = geometryOf(room('К', [0, 0], [24, width, 6], { roof }));
  expect(trusses.map(({ z }) => Number(z.toFixed(2)))).toEqual(undersides);
  expect(freeAt(1)).toBe(trusses[0]!.z);
});

it('shows the trusses that are calculated and sold', () => {
  let seen = 0;
  for (let seed = 0; seed < 60; seed++) {
    const { rooms, build: changes } = framedObject(seed);
    const { frame, trusses } = geometryOf(rooms[0]!, changes);
    const { truss, mass } = frame.rafter;
    if (!truss) continue;
    seen += 1;
    const bars = trusses.flatMap((one) => one.bars);
    const kg = bars.map(({ u1, z1, u2, z2, section }) => Math.hypot(u2 - u1, z2 - z1) * section.mass);
    expect((GUSSETS * sumOf(kg)) / mass).toBeCloseTo(1, 3);
    expect(Math.max(...bars.map(({ z2 }) => z2))).toBeCloseTo(truss.hMax, 6);
  }
  expect(seen).toBeGreaterThan(20);
});

const underRafters = (rooms: readonly WorkingChamber[]) =>
  buildRemarks(rooms, build)
    .map(brief)
    .filter((one) => one.startsWith('underRafters'));

it('names what reaches into the rafters', () => {
  const remarks = (boxM: number, doorM: number, topGapMm?: number) => {
    const storage = { kind: 'racks' as const, ...(topGapMm !== undefined && { topGapMm }) };
    const hall = room('Склад', [0, 0], [36, 18, 6], { roof: roofTo(8), storage });
    Object.assign(hall.input.door, { height: doorM });
    return underRafters(applySite(syncLinks([hall, room('Бокс', [10, 6], [6, 5, boxM])])));
  };
  expect(remarks(5.11, 5.21)).toEqual([]); // a centimetre is no clash
  // The box with 100 mm of ceiling panels, goods (three tiers of 1.8 m do not fit under the trusses), the door.
  expect(remarks(5.5, 5.5, 0)).toEqual(['underRafters 0,4 0,7 0,3']);
});

it('names goods that reach up to the coolers under the trusses', () => {
  // Two tiers of racks end at 3.85 m; coolers on trusses at 4.2 m reach down to 3.75 m.
  const hall = room('Склад', [0, 0], [36, 18, 5], {
    roof: roofTo(7),
    storage: { kind: 'racks' },
    equipment: { cooler: { purpose: 'dispatch' }, coolers: [{ wall: 'wallB', pos: 0.5, across: 0.33 }] },
  });
  const stored = syncLinks([hall]);
  const rooms = workingChambers(stored, undefined, steelOnPlan(applySite(stored), build));
  expect(underRafters(rooms)).toEqual(['underRafters 0,1']);
});
