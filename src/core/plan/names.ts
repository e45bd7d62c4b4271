// Names of rooms. Chambers that nobody named are numbered in the order of the list.
import type { Chamber } from '../records.ts';
import { syncLinks } from './links.ts';

export const CHAMBER_NAME = 'Камера';
export const EXISTING_ROOM_NAME = 'Существующее помещение';
export const MACHINE_ROOM_NAME = 'Агрегатная';
export const CORRIDOR_NAME = 'Коридор';

/** "Камера", alone or with a number. */
export function isDefaultName(name: string): boolean {
  return /^Камера(\s+\d+)?$/.test(name.trim());
}

/** Default names get the place of their room among the chambers, past the numbers that fixed names hold. */
export function renumber(chambers: readonly Chamber[]): Chamber[] {
  const reserved = new Set(
    chambers.filter(fixedName).map(({ name }) => Number(/^камера\s+(\d+)$/i.exec(name.trim())?.[1])),
  );
  let place = 0;
  let last = 0;
  return chambers.map((chamber) => {
    if (chamber.input.existingRoom) return chamber;
    place += 1;
    if (fixedName(chamber)) return chamber;
    last = Math.max(place, last + 1);
    while (reserved.has(last)) last += 1;
    const name = `${CHAMBER_NAME} ${last}`;
    return chamber.name === name ? chamber : { ...chamber, name };
  });
}

export interface FinalName {
  name: string;
  /** The user fixed the name. */
  named: boolean;
}

/** The name that a room really gets when the user leaves the field with this text in it. */
export function finalName(chambers: readonly Chamber[], id: string, typed: string): FinalName {
  const name = typed.trim();
  const chamber = chambers.find((one) => one.id === id);
  if (!chamber) return { name, named: true };
  const others = chambers.filter((one) => one.id !== id);
  if (!chamber.input.existingRoom) {
    const orderName = orderNameOf(chambers, id);
    if (name === '' || name === orderName) return { name: orderName, named: false };
  } else if (name === '') {
    const base = chamber.input.machineRoom ? MACHINE_ROOM_NAME : EXISTING_ROOM_NAME;
    return { name: freeName(base, others.map(nameKey), lowerCase), named: false };
  }
  return { name: freeName(name, others.filter(fixedName).map(nameKey), lowerCase), named: true };
}

/** Sets the name of a room. While the user types, it stays as typed and nothing is renumbered under the cursor. */
export function setChamberName(chambers: Chamber[], id: string, typed: string, final = true): Chamber[] {
  if (!chambers.some((chamber) => chamber.id === id)) return chambers;
  const { name, named } = final ? finalName(chambers, id, typed) : { name: typed, named: true };
  const renamed = chambers.map((chamber): Chamber => {
    if (chamber.id !== id) return chamber;
    const { named: _, ...rest } = chamber;
    return named ? { ...rest, name, named } : { ...rest, name };
  });
  return syncLinks(final ? renumber(renamed) : renamed);
}

/** The name itself, else with the first number from 2 that makes it differ from those taken. */
export function freeName(
  name: string,
  taken: readonly string[],
  sameAs: (name: string) => string = (same) => same,
): string {
  let free = name;
  for (let n = 2; taken.includes(sameAs(free)); n++) free = `${name} ${n}`;
  return free;
}

function orderNameOf(chambers: readonly Chamber[], id: string): string {
  const unnamed = chambers.map((chamber): Chamber => {
    if (chamber.id !== id) return chamber;
    const { named: _, ...rest } = chamber;
    return { ...rest, name: CHAMBER_NAME };
  });
  return renumber(unnamed).find((chamber) => chamber.id === id)!.name;
}

function nameKey({ name }: Chamber): string {
  return lowerCase(name.trim());
}

function lowerCase(text: string): string {
  return text.toLowerCase();
}

/** Whether numbering leaves the name of the room alone. */
function fixedName(chamber: Chamber): boolean {
  return chamber.named === true || chamber.input.existingRoom === true || !isDefaultName(chamber.name);
}
