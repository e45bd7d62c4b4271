// Facts of the object that several parts of the proposal state: worked out here, so that they agree.
import { isBearingWall } from '../../construction/frames/frameGrid.ts';
import { spokenReserve } from '../../coolers/reserve.ts';
import type { City } from '../../data/ru/climate.ts';
import { rSe, uValue } from '../../loads/envelope.ts';
import { dewPoint } from '../../loads/psychro.ts';
import { sunAllowance } from '../../loads/solar.ts';
import type { ChamberInput, Layer, Surface, SystemOptionId, WallId } from '../../records.ts';
import { COMPRESSOR_SHARE } from '../../refrigeration/systemDesign.ts';
import { fallsShort } from '../../refrigeration/unit/selection.ts';
import { fillerShort } from '../../room/materials.ts';
import { hasPanelRoof } from '../../room/roof.ts';
import { isWall, WALL_LETTERS } from '../../room/surfaces.ts';
import { fmtPct, fmtSignedTemp, num, numFixed, sumAsWritten, TOLERANCE } from '../../text/numbers.ts';
import { joinAnd } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { largestBy } from './groups.ts';
import type { KpChamber, KpColdChamber } from './rooms.ts';

// ---------------------------------------------------------------- climate

/** Whether the outdoor air of the project is the design air of its city by the building code. */
export function cityMatches(
  city: City | undefined,
  { climate }: Pick<ChamberInput, 'climate'>,
): city is City {
  return city?.country === 'RU' && Math.abs(city.tSummer - climate.tOutside) <= 0.05 + TOLERANCE;
}

/** Whether the humidity of the room is a design quantity: where people work it is not. */
export function hasDesignHumidity({ cd }: Pick<KpColdChamber, 'cd'>): boolean {
  return cd.r.purpose.rh !== '—';
}

/** The humidity of the rooms, %, where it is the same in all and a design quantity. */
export function commonHumidity(rooms: readonly Pick<KpColdChamber, 'c' | 'cd'>[]): number | undefined {
  const [first, ...others] = new Set(rooms.map(({ c }) => c.input.room.rhRoom));
  return others.length === 0 && rooms.every(hasDesignHumidity) ? first : undefined;
}

// ---------------------------------------------------------------- panels

export interface CommonPanel {
  mm: number;
  material: string;
}

/** The panel of all walls and ceilings, where they have the same one. */
export function uniformPanel(rooms: readonly Pick<KpChamber, 'c'>[]): CommonPanel | undefined {
  const layers = rooms.flatMap(({ c }) =>
    c.input.surfaces.filter(isPanelSurface).flatMap((surface) => insulationOf(surface) ?? []),
  );
  const [first] = layers;
  if (!first) return undefined;
  const isCommon = layers.every((layer) =>
    isPanel(layer, { mm: first.thicknessMm, material: first.material }),
  );
  return isCommon ? { mm: first.thicknessMm, material: first.material } : undefined;
}

/** Walls and ceilings that are laid of panels; floors have a construction of their own. */
export function isPanelSurface({ id, noPanels }: Surface): boolean {
  return id !== 'floor' && !noPanels;
}

export function isPanel({ thicknessMm, material }: Layer, panel: CommonPanel): boolean {
  return thicknessMm === panel.mm && material === panel.material;
}

/** The layers as texts: "ж/б 200 мм" and "XPS 100 мм". */
export function layerTexts(layers: readonly Layer[]): string[] {
  return layers
    .filter(({ thicknessMm }) => thicknessMm > 0)
    .map(({ material, thicknessMm }) => `${fillerShort(material)} ${num(thicknessMm)} мм`);
}

/** The layers of a floor, with the slab that the construction part pours there. */
export function floorLayers(
  { c }: Pick<KpChamber, 'c'>,
  { layers }: Pick<Surface, 'layers'>,
  slabs: KpContext['slabs'],
): Layer[] {
  const slabMm = slabs.get(c.id);
  return layers.map((layer) =>
    slabMm && fillerShort(layer.material) === 'ж/б' ? { ...layer, thicknessMm: slabMm } : layer,
  );
}

/** The layer that keeps the heat out: the first of those that conduct it least. */
function insulationOf({ layers }: Pick<Surface, 'layers'>): Layer | undefined {
  return largestBy(layers, ({ lambda }) => -lambda);
}

/**
 * How much warmer than the dew point of the air outside the outer faces of the room stay at least, K. Nothing where
 * no surface takes up heat.
 */
export function dewMargin({ c: { input } }: Pick<KpChamber, 'c'>): number | undefined {
  const { surfaces, room, climate, sun, method = 'modern' } = input;
  const margins = surfaces
    .filter(({ id, adjacency }) => id !== 'floor' && adjacency !== 'ground')
    .flatMap((surface) => {
      const { tOutside } = surface;
      const deltaT = tOutside - room.tRoom + sunAllowance(surface, sun);
      if (deltaT <= 0) return [];
      const face = tOutside - uValue(surface, method) * deltaT * rSe(surface, method);
      return [face - dewPoint(tOutside, climate.rhOutside)];
    });
  return margins.length > 0 ? Math.min(...margins) : undefined;
}

/** "Стены А и Б: стены существующего здания, …": for a room with walls that are not of panels. */
export function existingWallsNote({ c }: Pick<KpChamber, 'c'>): string {
  const walls = c.input.surfaces.flatMap(({ id, noPanels }) => (noPanels && isWall(id) ? [id] : []));
  const bearing = hasPanelRoof(c.input) ? walls.filter((wall) => isBearingWall(c, wall)) : [];
  const many = walls.length > 1;
  const what = `${many ? 'Стены' : 'Стена'} ${lettersOf(walls)}: ${many ? 'стены' : 'стена'} существующего здания, панели не ставятся`;
  if (bearing.length === 0) return what;
  const them = many ? 'них' : 'неё';
  const support =
    bearing.length === walls.length
      ? them
      : `${bearing.length > 1 ? 'стены' : 'стену'} ${lettersOf(bearing)}`;
  return `${what}; каркас кровли опирается на ${support}`;
}

function lettersOf(walls: readonly WallId[]): string {
  return joinAnd(walls.map((wall) => WALL_LETTERS[wall]));
}

// ---------------------------------------------------------------- refrigeration

/** Whether the system has the option. A converter that the compressor does not allow is none. */
export function optionOn({ eq }: Pick<KpColdChamber, 'eq'>, id: SystemOptionId): boolean {
  const isOn = eq.options.some((option) => option.id === id && option.on);
  return isOn && (id !== 'inverter' || ['vfd', 'digital'].includes(eq.unit.control));
}

/** What the rooms need together, kW: the sum of their capacities as they are written. */
export function needSum(cold: readonly Pick<KpColdChamber, 'r'>[]): number {
  const each = cold.map(({ r }) => r.q0);
  return sumAsWritten(each, 1);
}

/** Least reserve, %: below it equipment falls short of its duty by more than a catalogue can tell. */
const LEAST_RESERVE_PCT = -0.5;

/** Whether a compressor or a cooler with this reserve is too weak; one that is not chosen has none. */
export function isTooWeak(reservePct: number | undefined): boolean {
  return reservePct !== undefined && reservePct < LEAST_RESERVE_PCT - TOLERANCE;
}

/** "запас 12 %" or "не хватает 67 %". */
export function reserveText(reservePct: number): string {
  if (isTooWeak(reservePct)) return `не хватает ${fmtPct(-reservePct)}`;
  return `запас ${fmtPct(spokenReserve(reservePct))}`;
}

/** What stands beside figures of a catalogue row that was worked out from others of its series. */
export const ESTIMATED = 'оценка по ряду, не данные производителя';

export interface CatalogueRow {
  brand: string;
  model: string;
  estimated?: true;
}

/** Models whose rows were worked out so, by maker and name. */
export function estimatedNames(models: readonly CatalogueRow[]): string[] {
  return [
    ...new Set(models.flatMap(({ brand, model, estimated }) => (estimated ? `${brand} ${model}` : []))),
  ];
}

/** Whether compressors and coolers suffice for that need of the room, kW. Unknown unless both are chosen. */
export function equipmentBears({ comp, cd }: KpColdChamber, q0: number): boolean | undefined {
  if (!comp || !cd.model) return undefined;
  const coolersW = cd.model.capW * cd.count;
  return comp.totalKw >= q0 * COMPRESSOR_SHARE - TOLERANCE && !fallsShort(coolersW, q0 * 1000);
}

/** The condenser of a group of rooms, by the one that rejects most: in full, or for a row of prices. */
export function condenserText(
  rooms: readonly Pick<KpColdChamber, 'eq'>[],
  tOutside: number,
  short = false,
): string {
  const { qk, qkSel, condMarginPct, qkBasis, unit } = largestBy(rooms, ({ eq }) => eq.qkSel)!.eq;
  const margin = condMarginPct > 0 ? fmtPct(condMarginPct) : undefined;
  if (short) {
    return `конденсатор не менее ${numFixed(qkSel, 1)} кВт${margin ? ` (запас ${margin})` : ''}`;
  }
  const outside = fmtSignedTemp(tOutside);
  const isByCompressor = qkBasis.by === 'compressor';
  const basis = unit.count > 1 ? 'по компрессорам' : 'по компрессору';
  if (margin) {
    return `теплоотвод не менее **${numFixed(qkSel, 1)} кВт** при ${outside}: ${isByCompressor ? basis : 'расчётные'} ${numFixed(qk, 1)} кВт и запас ${margin}`;
  }
  return `теплоотвод не менее ${numFixed(qk, 1)} кВт при ${outside}${isByCompressor ? ` (${basis})` : ''}`;
}

// ---------------------------------------------------------------- the customer's part

/** What the customer prepares, as far as the proposal says that it is not included. */
export interface CustomerDuties {
  /** The ground under the condensing units. */
  site: boolean;
  floor: boolean;
  /** A drain for the water of defrosting. */
  drain: boolean;
}

export function customerDuties(excluded: readonly string[]): CustomerDuties {
  const mentions = (pattern: RegExp) => excluded.some((item) => pattern.test(item));
  return {
    site: mentions(/площадк|основани/i),
    // The word in its cases, not "полка" or "исполнительная"; condensate, not a condenser.
    floor: mentions(/(?<![а-яё])пол(а|у|ом|е|ы|ов|ам|ами|ах)?(?![а-яё])/i),
    drain: mentions(/конденсат(?!ор)|слив|дренаж/i),
  };
}
