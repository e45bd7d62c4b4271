// Edits by name for tests of what holds after every edit; some of them make no sense and are refused.
import { catalogProducts } from '../../src/core/data/catalog.ts';
import { CITIES } from '../../src/core/data/ru/climate.ts';
import type { EditOp, EditState } from '../../src/core/project/edits/editState.ts';
import type { FieldKind } from '../../src/core/project/edits/fieldKinds.ts';
import { CHAMBER_FIELDS, PROJECT_FIELDS } from '../../src/core/project/edits/fieldTable.ts';
import { WALLS } from '../../src/core/room/surfaces.ts';
import { choiceBy, type Random } from './randomPlans.ts';

/** A random edit. Half of them set a field, the others change whole rooms. */
export function randomEdit(random: Random, { chambers }: EditState): EditOp {
  // Draws follow one another from the given `random`, so the same edit comes back only with the
  // same state of it and the same rooms.
  const oneOf = choiceBy(random);
  // Steps of 0.1 m from `low`, never reaching `high`: metres(0.5, 12) ends at 11.9.
  const metres = (low: number, high: number) => low + random(10 * (high - low)) / 10;
  // The part is built before the coin is tossed, so its draws are used up even when it is left
  // out.
  const sometimes = <Part extends object>(part: Part): Partial<Part> => (random(2) ? part : {});
  const valueFor = (kind: FieldKind): unknown => {
    // Both limits can come up: a draw of 0 gives the minimum, 500 the middle and 1000 the maximum.
    if (kind.type === 'number') return kind.min + (random(1001) / 1000) * (kind.max - kind.min);
    return kind.type === 'enum' ? oneOf(Object.keys(kind.values)) : oneOf(['да', 'нет']);
  };
  // Rooms are named by their number as text, counted from 1.
  const room = { chamber: String(1 + random(chambers.length)) };
  const name = { name: oneOf(['Камера 2', 'камера 3', 'Склад', 'Коридор']) };
  const corner = { x: metres(-5, 40), y: metres(-5, 20) };
  // Five of the twelve draws change rooms, one sets a field of the project, and the remaining six
  // fall to the default and set a field of a room.
  switch (random(12)) {
    case 0:
      return {
        op: 'add_room',
        kind: oneOf(['chamber', 'existing', 'corridor', 'machine']),
        length: metres(0.5, 12),
        width: metres(0.5, 12),
        ...sometimes(corner),
        ...sometimes({ height: metres(1, 9) }),
        ...sometimes(name),
      };
    case 1:
      return { op: 'place_room', ...room, ...sometimes(corner), ...sometimes({ length: metres(0.5, 15) }) };
    case 2:
      return { op: 'rename_chamber', ...room, value: oneOf(['Камера 1', 'Камера 5', 'Камера', 'Цех']) };
    case 3:
      return { op: 'add_chamber', ...room, wall: oneOf(WALLS), ...sometimes(name) };
    case 4:
      return { op: 'remove_chamber', ...room };
    case 5: {
      const field = oneOf(Object.keys(PROJECT_FIELDS));
      // The city comes from the climate table by name, not from the kind of its field.
      return { field, value: field === 'city' ? oneOf(CITIES).name : valueFor(PROJECT_FIELDS[field]!.kind) };
    }
    default: {
      const field = oneOf(Object.keys(CHAMBER_FIELDS));
      const { kind, target } = CHAMBER_FIELDS[field]!;
      // A product is likewise drawn from the catalogue by its key.
      const value = field === 'product' ? oneOf(catalogProducts).key : valueFor(kind);
      if (!target) return { ...room, field, value };
      // Doors are addressed by number or left open with an empty string, surfaces by letter, by
      // word or as a group.
      const targets =
        target === 'door' ? ['', '1', '2'] : ['а', 'б', 'в', 'г', 'потолок', 'пол', 'стены', 'все'];
      return { ...room, field, value, target: oneOf(targets) };
    }
  }
}
