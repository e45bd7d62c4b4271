// The materials that a surface can be built of, as lists to choose from.
import { MODERN_INSULATION } from '../../core/data/insulation.ts';
import { insulation, materials } from '../../core/data/tbal/tables.ts';
import { isWallBase, WALL_BASE_GROUPS, WALL_BASES } from '../../core/data/wallBases.ts';
import type { Layer } from '../../core/records.ts';
import type { Option, OptionGroup } from '../kit/fields/SelectField.tsx';

/** What the walls, the roof and the floor of a building are made of. */
export const BUILDING_BASES: readonly OptionGroup[] = (
  Object.keys(WALL_BASE_GROUPS) as (keyof typeof WALL_BASE_GROUPS)[]
).map((id) =>
  group(
    WALL_BASE_GROUPS[id],
    WALL_BASES.filter((base) => base.group === id),
  ),
);

/** What stands under the insulation of a room, also in projects of long ago. */
export const BASES: readonly OptionGroup[] = [
  ...BUILDING_BASES,
  group(
    'Из TBAL 2.05 (старые)',
    materials.filter(({ name }) => !isWallBase(name)),
  ),
];

const OLD_INSULATION = [group('Из TBAL 2.05', insulation), group('Конструкционные', materials)];
export const INSULATION = [group('Современные', MODERN_INSULATION), ...OLD_INSULATION];
/** Insulation for the wall of a building, where no panels of the room stand. */
export const EXTRA_INSULATION = [
  group(
    'Современные',
    MODERN_INSULATION.filter(({ use }) => use !== 'panel'),
  ),
  ...OLD_INSULATION,
];

/** The material in use where the lists do not offer it. */
export function unlisted(layer: Layer | undefined, offered: readonly OptionGroup[]): Option[] {
  if (!layer || offered.some(({ options }) => options.some(({ value }) => value === layer.material)))
    return [];
  return [{ value: layer.material, title: layer.material }];
}

function group(title: string, rows: readonly { name: string }[]): OptionGroup {
  return { group: title, options: rows.map(({ name }) => ({ value: name, title: name })) };
}
