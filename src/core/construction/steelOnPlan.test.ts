import { expect, it } from 'vitest';
import { room } from '../../../tools/objects/testRooms.ts';
import { workingChambers } from '../placement/coolerLoads.ts';
import { columnsOnPlan } from '../placement/units.ts';
import { syncLinks } from '../plan/links.ts';
import { applySite } from '../plan/site.ts';
import { DEFAULT_BUILD } from './buildSettings.ts';
import { steelOnPlan } from './steelOnPlan.ts';

it('puts the columns that stand in rooms on the plan, where their steel is sold', () => {
  const roof = { kind: 'gable', highM: 9, lowWall: 'wallB', eaveM: 0.25, vergeM: 0.1 } as const;
  const stored = syncLinks([room('Двор', [0, 0], [6, 6, 4]), room('Склад', [20, 0], [18, 30, 6], { roof })]);
  const columns = (enabled: boolean) => {
    const steel = steelOnPlan(applySite(stored), { ...DEFAULT_BUILD, enabled });
    return columnsOnPlan(workingChambers(stored, undefined, steel));
  };
  // Two spans of 15 m and a frame every 6 m; the columns at the walls are in nobody's way.
  expect(columns(true)).toEqual([
    { x: 25.875, y: 14.875, length: 0.25, width: 0.25 },
    { x: 31.875, y: 14.875, length: 0.25, width: 0.25 },
  ]);
  expect(columns(false)).toEqual([]);
});
