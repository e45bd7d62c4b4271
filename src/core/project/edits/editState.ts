// What edits by name work on, and what they say about themselves.
import { textOf } from '../../plainRecords.ts';
import { CHAMBER_NAME } from '../../plan/names.ts';
import type { RoomKind } from '../../plan/roomOperations.ts';
import type { BuildSettings, Chamber, KpState, ProjectMeta, Site, WallId } from '../../records.ts';

/** The part of a project that is edited by name. The rooms are the stored ones. */
export interface EditState {
  meta: Pick<ProjectMeta, 'name' | 'customer' | 'objectType'>;
  chambers: Chamber[];
  activeId: string;
  build?: BuildSettings;
  site?: Site;
  kp?: KpState;
}

/** One edit as it comes from outside: each value is checked before it is used. */
export interface EditOp {
  /** Kind of the edit; absent, or anything else: an edit of the field `field`. */
  op?: 'kp' | 'rename_chamber' | 'add_room' | 'place_room' | 'remove_chamber' | 'add_chamber' | (string & {});
  field?: string;
  value?: unknown;
  /** Id, name or number of a room; absent: the open one. */
  chamber?: string;
  /** A surface or the number of a door; of the proposal a section. */
  target?: string;
  /** For a proposal edit: ISO time, and what the calculation said when the texts were written. */
  at?: string;
  basis?: unknown;
  /** Id of what the edit adds. The op that comes back has it, so that a replay elsewhere gives the same id. */
  id?: string;
  kind?: RoomKind | (string & {});
  name?: string;
  x?: number;
  y?: number;
  length?: number;
  width?: number;
  height?: number;
  wall?: WallId | (string & {});
}

/** "Камера 1: Температура в камере, °C: 2 → -18". */
export interface EditChange {
  /** Name of the room; absent for the project and the proposal. */
  chamber?: string;
  /** Russian title of what changed. */
  field: string;
  from: string;
  to: string;
}

export interface EditResult {
  state: EditState;
  changes: EditChange[];
  op: EditOp;
}

/**
 * The room with that id, that name or that number; without a reference the open one. "3" is "Камера 3", which
 * existing rooms may have moved from the third place of the list.
 */
export function findChamber({ chambers, activeId }: EditState, ref?: string | number): Chamber {
  const text = textOf(ref);
  if (text === '') return chambers.find(({ id }) => id === activeId) ?? chambers[0]!;
  const name = text.trim().toLowerCase();
  const found =
    chambers.find(({ id }) => id === text) ??
    chambers.find((chamber) => chamber.name.toLowerCase() === name) ??
    (/^\d+$/.test(name)
      ? (chambers.find((chamber) => chamber.name === `${CHAMBER_NAME} ${name}`) ?? chambers[Number(name) - 1])
      : undefined);
  if (found) return found;
  const names = chambers.map((chamber) => chamber.name).join(', ');
  throw new Error(`Нет камеры «${text}». Камеры проекта: ${names}.`);
}
