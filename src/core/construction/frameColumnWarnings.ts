// Where the columns of a frame stand in the way: the frame knows its room, not what stands in it and beside it.
import { hostsOf } from '../plan/innerRooms.ts';
import { placeChambers } from '../plan/places.ts';
import { pointInRooms } from '../plan/rects.ts';
import type { WorkingChamber } from '../records.ts';
import { TOUCH_M } from './bays.ts';
import { blockedWays, doorwaysOf } from './doorways.ts';
import type { FrameDesign } from './frame.ts';
import { frameGeometry } from './frameGeometry.ts';
import { oldWallWarnings } from './oldBuildings.ts';

/** So far from the wall of a box a column stands in it, not beside the wall that both share, m. */
const IN_BOX_M = 0.35;

/** Columns in doorways and in boxes. `chambers`: all of the project. */
export function frameColumnWarnings(frame: FrameDesign, chambers: readonly WorkingChamber[]): string[] {
  const places = placeChambers(chambers, chambers[0]!.id);
  const corner = places.find(({ id }) => id === frame.chamberId)!;
  const { columns, frameNames, rowNames } = frameGeometry(
    frame,
    chambers.find(({ id }) => id === frame.chamberId)!,
  );
  const spots = columns.map(({ x, y, frame: line, row, mark }) => ({
    x: x + corner.x,
    y: y + corner.y,
    axis: `${frameNames[line]}/${rowNames[row]}`,
    B: frame.foundations.find((footing) => footing.mark === mark)?.B ?? 0,
  }));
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
    ...oldWallWarnings('каркаса', spots, chambers),
  ];
}
