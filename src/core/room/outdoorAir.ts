// One outdoor air for all rooms of a project, and the surfaces that follow it.
//
// `followClimate`, `shiftOutdoor` and `unifyClimate` change the rooms they are given, so callers hand them
// copies. Records that an older state of the project may still hold are replaced, not changed.
import { copyRecord } from '../plainRecords.ts';
import type { Chamber, ChamberInput, ClimateInput, PlannedInput, Surface, SurfaceId } from '../records.ts';
import { roundTo } from '../text/numbers.ts';

/** The sun makes the roof warmer than the air, K. */
export const ROOF_EXTRA_K = 5;

/** The outdoor temperature that a surface faces. */
export function outdoorT(climate: ClimateInput, id: SurfaceId): number {
  return climate.tOutside + (id === 'ceiling' ? ROOF_EXTRA_K : 0);
}

/** Whether a surface faces the warmer air over a roof: the engineer may have set another temperature. */
export function isUnderHotRoof(
  { id, adjacency, tOutside }: Pick<Surface, 'id' | 'adjacency' | 'tOutside'>,
  climate: ClimateInput,
): boolean {
  return id === 'ceiling' && adjacency === 'outdoor' && Math.abs(tOutside - outdoorT(climate, id)) <= 0.05;
}

/** Changes `input`: surfaces towards the street take its air, unless what lies beyond was set by hand. */
export function followClimate(input: ChamberInput): void {
  for (const surface of input.surfaces) {
    if (surface.adjacency === 'outdoor' && !surface.manual) {
      surface.tOutside = outdoorT(input.climate, surface.id);
    }
  }
}

/** Changes `input`: the street gets `dt` warmer; temperatures set by hand keep their distance to it. */
export function shiftOutdoor(input: PlannedInput, dt: number): void {
  if (dt === 0) return;
  input.climate = shifted(input.climate, dt);
  for (const surface of input.surfaces) {
    const { adjacency, manual, rest } = surface;
    if (adjacency === 'outdoor') surface.tOutside = shifted(surface, dt).tOutside;
    if (manual?.adjacency === 'outdoor') surface.manual = shifted(manual, dt);
    if (rest?.adjacency === 'outdoor') surface.rest = shifted(rest, dt);
  }
}

function shifted<Air extends { tOutside: number }>(air: Air, dt: number): Air {
  return { ...air, tOutside: roundTo(air.tOutside + dt, 0.01) };
}

/** The rooms under another outdoor air; the plan's links are worked out again by the caller. */
export function setOutdoorAir(rooms: readonly Chamber[], next: Partial<ClimateInput>): Chamber[] {
  return rooms.map((room) => {
    const input = copyRecord(room.input);
    const { climate } = input;
    if (next.tOutside !== undefined) shiftOutdoor(input, next.tOutside - climate.tOutside);
    input.climate = { ...climate, ...next };
    followClimate(input);
    return { ...room, input };
  });
}

/** Changes `rooms`: all of them get the air of the first one. True when any had another. */
export function unifyClimate(rooms: readonly Chamber[]): boolean {
  const climate = rooms[0]?.input.climate;
  if (!climate) return false;
  let changed = false;
  for (const { input } of rooms) {
    if (sameAir(input.climate, climate)) continue;
    shiftOutdoor(input, climate.tOutside - input.climate.tOutside);
    input.climate = { ...climate };
    followClimate(input);
    changed = true;
  }
  return changed;
}

function sameAir(a: ClimateInput, b: ClimateInput): boolean {
  return a.region === b.region && a.tOutside === b.tOutside && a.rhOutside === b.rhOutside;
}
