// What of an object the proposal sells: the lists of what the price includes and does not follow it.
import { canopyEnabled, type FloorsBuilt, floorsBuilt, framesEnabled } from '../construction/construction.ts';
import { memoByRef } from '../memo.ts';
import { standingRooms } from '../plan/standingRooms.ts';
import type { BuildSettings, WorkingChamber } from '../records.ts';
import { hasGasTightDoor } from '../room/doorTypes.ts';
import { isCooled } from '../room/purpose.ts';
import { joinAnd } from '../text/words.ts';
import { buildTitle } from './content/vocabulary.ts';

export interface SoldScope {
  /** Some rooms are cooled. */
  cold: boolean;
  /** The construction part by its title; absent where it is not sold. */
  construction?: string;
  floors: FloorsBuilt;
  /** Some rooms are made gas-tight. What keeps their atmosphere is not sold. */
  gasTight?: boolean;
  /** Rooms that others build although no building stands there, and their walls. */
  byOthers?: string;
}

export const soldScope = memoByRef(
  (chambers: readonly WorkingChamber[], build: BuildSettings | undefined): SoldScope => {
    const canopy = canopyEnabled(chambers, build);
    const frame = framesEnabled(chambers, build);
    const byOthers = byOthersText(chambers);
    return {
      cold: chambers.some(({ input }) => isCooled(input)),
      ...((canopy || frame) && { construction: buildTitle({ canopy, frame }) }),
      floors: floorsBuilt(chambers, build),
      gasTight: chambers.some(({ input }) => hasGasTightDoor(input)),
      ...(byOthers && { byOthers }),
    };
  },
);

function byOthersText(chambers: readonly WorkingChamber[]): string | undefined {
  const standing = standingRooms(chambers);
  if (standing.length === 0) return undefined;
  const many = standing.length > 1;
  const names = joinAnd(standing.map(({ room }) => `«${room.name}»`));
  const walls = standing.some(({ sharesWalls }) => sharesWalls);
  const wallsText = walls ? (many ? ', стены к ним' : ' и стены к нему') : '';
  return `${many ? 'Помещения' : 'Помещение'} ${names}${wallsText}: считаем ${many || walls ? 'построенными' : 'построенным'}`;
}
