// In which direction the goods of a room stand.
import { denseRows } from './denseRows.ts';
import { type Axis, type Floor, turnedFloor } from './floor.ts';
import { geometry } from './places.ts';
import { better, fullestRows, type Rows } from './rows.ts';
import { isDense, type ResolvedStorage } from './stackKinds.ts';

/** How much more the rows across the first door have to hold than those towards it. */
const WORTH_TURNING = 1.1;

/** The rows as the engineer wants them, or as they hold most. */
export function chooseRows(floor: Floor, settings: ResolvedStorage, along?: Axis): Rows {
  const place = geometry(settings);
  const dense = isDense(settings);
  const rowsAlong = (axis: Axis, unit = place) =>
    (dense ? denseRows : fullestRows)(axis === 'x' ? floor : turnedFloor(floor), settings, unit);
  if (along) return rowsAlong(along);
  const [x, y] = [rowsAlong('x'), rowsAlong('y')];
  if (dense && settings.kind.id !== 'hanging') {
    const turned = { sizeU: place.sizeV, sizeV: place.sizeU, pitchU: place.pitchV, pitchV: place.pitchU };
    return [x, y, rowsAlong('x', turned), rowsAlong('y', turned)].reduce((a, b) => better(a, b));
  }
  const [door] = floor.doors;
  if (dense || !door) return better(x, y);
  const [towards, across] = door.toX === 0 ? [y, x] : [x, y];
  return better(towards, across, WORTH_TURNING);
}
