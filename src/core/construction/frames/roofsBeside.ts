// Where the pitched roof of a building meets other new rooms: it is sized as if it stood alone. Of old walls the checks
// of the room speak.
import { SNOW_AT_WALL, WATER_AT_WALL } from '../../loads/checks.ts';
import { memoByRef } from '../../memo.ts';
import { contactsOf, neighboursIn } from '../../plan/contacts.ts';
import type { WorkingChamber } from '../../records.ts';
import { type Remark, remark } from '../../remark.ts';
import { roofGeom } from '../../room/roof.ts';

/** A wall holds back snow from here above the roof on; with less the usual load covers it, m. */
const SNOW_BAG_M = 1;
/** A wall or a roof that ends this far under the eaves lets the water off, m. */
const DRAINS_M = 0.3;

/** Every frame of a project asks for them. */
const contactsBetween = memoByRef(contactsOf);

export function roofsBesideRemarks(id: string, chambers: readonly WorkingChamber[]): Remark[] {
  const byId = new Map(chambers.map((one) => [one.id, one]));
  const { input } = byId.get(id)!;
  const { eaveWalls, topWall, low, high } = roofGeom(input.room, input.roof);
  const beside = neighboursIn(contactsBetween(chambers), id).flatMap((contact) => {
    const { name, input: other } = byId.get(contact.id)!;
    return other.existingRoom ? [] : [{ name: `«${name}»`, wall: contact.wall, top: other.room.height }];
  });
  const inTheWay = beside.filter(({ wall, top }) => eaveWalls.includes(wall) && top > low - DRAINS_M);
  const higher = beside.filter(({ wall, top }) => top >= (wall === topWall ? high : low) + SNOW_BAG_M);
  const namesOf = (rooms: typeof beside) => [...new Set(rooms.map(({ name }) => name))].join(', ');
  const remarks: Remark[] = [];
  if (inTheWay.length > 0) {
    const text = `Скат кровли направлен на ${namesOf(inTheWay)}: ${WATER_AT_WALL} Лучше развернуть скат.`;
    remarks.push(remark('roofToRoom', text));
  }
  if (higher.length > 0) {
    remarks.push(remark('snowAtRoom', `Выше кровли стоит ${namesOf(higher)}: ${SNOW_AT_WALL}`));
  }
  return remarks;
}
