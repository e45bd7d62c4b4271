// Rooms for tests, written the way one says them: name, place, size.
import type { AnyChamber, Chamber, ChamberInput, Surface, SurfaceId } from '../../src/core/records.ts';
import { outdoorInput } from '../../src/core/room/defaultInput.ts';

/**
 * A room under the street's air with its corner at (x; y), length × width × height, at 2 °C and with one door
 * in the middle of wall A. Its name is its id.
 */
export function room(
  name: string,
  [x, y]: [x: number, y: number],
  [length, width, height]: [length: number, width: number, height: number],
  { tRoom = 2, ...changes }: Partial<ChamberInput> & { tRoom?: number } = {},
): Chamber {
  const input = outdoorInput();
  input.room = { length, width, height, tRoom, rhRoom: 85 };
  return { id: name, name, input: { ...input, ...changes }, place: { x, y } };
}

/** The same room with panels of this thickness on all sides. Changes `chamber`. */
export function thickWalled(chamber: Chamber, thicknessMm = 150): Chamber {
  for (const { layers } of chamber.input.surfaces) layers.at(-1)!.thicknessMm = thicknessMm;
  return chamber;
}

/** The room of that name, or that id. */
export function named<C extends AnyChamber>(chambers: readonly C[], name: string): C {
  const found = chambers.find((chamber) => chamber.id === name || chamber.name === name);
  if (!found) throw new Error(`No room ${name} among ${chambers.map((chamber) => chamber.name).join(', ')}`);
  return found;
}

export function surface(chambers: readonly AnyChamber[], name: string, id: SurfaceId): Surface {
  return named(chambers, name).input.surfaces.find((one) => one.id === id)!;
}
