import { withHeatedFloors } from '../construction/ground/floorHeating.ts';
import { steelOnPlan } from '../construction/steelOnPlan.ts';
import { chambersOnSite, workingChambers } from '../placement/coolerLoads.ts';
import type { ProjectState, WorkingChamber } from '../records.ts';

/** The rooms as they are shown: with the site, their own coolers and floors applied. Never stored, never edited. */
export function workingRooms({
  chambers,
  site,
  build,
}: Pick<ProjectState, 'chambers' | 'site' | 'build'>): readonly WorkingChamber[] {
  const steel = steelOnPlan(chambersOnSite(chambers, site), build);
  return withHeatedFloors(workingChambers(chambers, site, steel), build);
}
