// Where the columns of a frame stand in the way: the frame knows its room, not what stands in it and beside it.
import { hostsOf } from '../../plan/innerRooms.ts';
import { placeChambers } from '../../plan/places.ts';
import { pointInRooms } from '../../plan/rects.ts';
import type { WorkingChamber } from '../../records.ts';
import { sharedFootingWarning } from '../ground/footings.ts';
import { TOUCH_M } from '../steel/bays.ts';
import { blockedWays, doorwaysOf } from '../steel/doorways.ts';
import { type FootingSpot, oldWallWarnings } from '../steel/oldBuildings.ts';
import type { FrameDesign } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';

/** So far from the wall of a box a column stands in it, not beside the wall that both share, m. */
const IN_BOX_M = 0.35;

/** The columns of a frame on the plan of the project. */
function spotsOf(frame: FrameDesign, chambers: readonly WorkingChamber[]): FootingSpot[] {
  const corner = placeChambers(chambers, chambers[0]!.id).find(({ id }) => id === frame.chamberId)!;
  const { columns, frameNames, rowNames } = frameGeometry(
    frame,
    chambers.find(({ id }) => id === frame.chamberId)!,
  );
  return columns.map(({ x, y, frame: line, row, mark }) => ({
    x: x + corner.x,
    y: y + corner.y,
    axis: `${frameNames[line]}/${rowNames[row]}`,
    B: frame.foundations.find((footing) => footing.mark === mark)?.B ?? 0,
  }));
}

/** Frames side by side whose footings would lie over each other. */
export function frameFootingWarnings(
  frames: readonly FrameDesign[],
  chambers: readonly WorkingChamber[],
): string[] {
  const stands = frames.map((frame) => ({ name: frame.name, spots: spotsOf(frame, chambers) }));
  return stands.flatMap((one, i) =>
    stands
      .slice(i + 1)
      .filter((other) => one.spots.some((spot) => other.spots.some((next) => areOver(spot, next))))
      .map((other) => sharedFootingWarning(`каркасов «${one.name}» и «${other.name}»`)),
  );
}

/** Frames beside a canopy whose footings would lie over those of its columns. */
export function canopyFootingWarnings(
  canopy: readonly FootingSpot[],
  frames: readonly FrameDesign[],
  chambers: readonly WorkingChamber[],
): string[] {
  return frames
    .filter((frame) => spotsOf(frame, chambers).some((spot) => canopy.some((next) => areOver(spot, next))))
    .map(({ name }) => sharedFootingWarning(`навеса и каркаса «${name}»`));
}

function areOver(a: FootingSpot, b: FootingSpot): boolean {
  return Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y)) < (a.B + b.B) / 2 - TOUCH_M;
}

/** Columns in doorways and in boxes, and footings too near each other. `chambers`: all of the project. */
export function frameColumnWarnings(frame: FrameDesign, chambers: readonly WorkingChamber[]): string[] {
  const places = placeChambers(chambers, chambers[0]!.id);
  const spots = spotsOf(frame, chambers);
  const inWays = doorwaysOf(chambers).flatMap((way) =>
    spots.flatMap((spot) => (pointInRooms(spot, [way], TOUCH_M) ? [`«${way.name}» — ось ${spot.axis}`] : [])),
  );
  const hosts = hostsOf(chambers);
  const inBoxes = places.flatMap((place) => {
    if (hosts.get(place.id) !== frame.chamberId) return [];
    const count = spots.filter((spot) => pointInRooms(spot, [place], IN_BOX_M)).length;
    const { name } = chambers.find(({ id }) => id === place.id)!;
    return count > 0 ? [`«${name}» — ${count} шт.`] : [];
  });
  return [
    ...blockedWays('каркаса', inWays),
    ...(inBoxes.length > 0
      ? [`Колонны каркаса стоят внутри помещений: ${inBoxes.join(', ')} Передвиньте эти помещения.`]
      : []),
    ...(spots.some((spot, i) => spots.slice(i + 1).some((next) => areOver(spot, next)))
      ? [sharedFootingWarning('соседних колонн')]
      : []),
    ...oldWallWarnings('каркаса', spots, chambers),
  ];
}
