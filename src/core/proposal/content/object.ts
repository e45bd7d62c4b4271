// The object in figures: where it stands, and a row for each room.
import type { City } from '../../data/ru/climate.ts';
import type { ProductMode, WorkingChamber } from '../../records.ts';
import { dimensionsText, floorM2, hasPanelRoof } from '../../room/roof.ts';
import { isWall, surfaceOf } from '../../room/surfaces.ts';
import { fmtSignedTemp, num, sumAsWritten } from '../../text/numbers.ts';
import { joinAnd, upperFirst } from '../../text/words.ts';
import type { KpFact } from './context.ts';
import { cityMatches, hasDesignHumidity } from './facts.ts';
import { groupChambers } from './groups.ts';
import type { KpChamber, KpColdChamber } from './rooms.ts';
import { MODE_NAMES } from './vocabulary.ts';

export interface ObjectParams {
  /** Where it stands, as the climate has it; may be empty. */
  city: string;
  facts: KpFact[];
  rows: ObjectRoom[];
  /** Sums of all rows, m² and m³. */
  area: number;
  vol: number;
}

export interface ObjectRoom {
  name: string;
  purpose: string;
  /** Length × width × height. */
  dims: string;
  area: number;
  vol: number;
  /** Temperature without the unit. */
  t: string;
  /** A dash where the humidity is no design quantity. */
  rh: string;
}

export function objectParams(
  rooms: readonly KpChamber[],
  existing: readonly WorkingChamber[],
  { city, canopy }: { city?: City; canopy: boolean },
): ObjectParams {
  const rows = rooms.map(rowOf);
  const areas = rows.map(({ area }) => area);
  const volumes = rows.map(({ vol }) => vol);
  return {
    city: climateRoom(rooms)?.input.climate.region ?? '',
    facts: [...climateFacts(rooms, city), ...placementFacts(rooms, canopy), ...existingFacts(existing)],
    rows,
    area: sumAsWritten(areas, 1),
    vol: sumAsWritten(volumes, 0),
  };
}

function rowOf(room: KpChamber): ObjectRoom {
  const { name, input } = room.c;
  const { tRoom, rhRoom } = input.room;
  return {
    name,
    purpose: purposeText(room),
    dims: dimensionsText(input).replace(/ м$/, ''),
    area: floorM2(input),
    vol: room.vol,
    t: fmtSignedTemp(tRoom).replace(/ °C$/, ''),
    rh: room.cooled && hasDesignHumidity(room) ? num(rhRoom) : '—',
  };
}

// ---------------------------------------------------------------- what a room is for

function purposeText(room: KpChamber): string {
  if (!room.cooled) return 'без холода';
  const { id, title } = room.cd.r.purpose;
  return id === 'auto' ? useText(room) : title.replace(/\s*\([^)]*\)$/, '').toLowerCase();
}

/** What a room is for: by the mode and the goods, where nobody has named a purpose. */
function useText({ c: { input } }: KpColdChamber): string {
  const names = [...new Set(input.products.map(({ name }) => name.toLowerCase()))].filter(Boolean);
  const goods = `${names.slice(0, 2).join(', ')}${names.length > 2 ? '…' : ''}`;
  return `${modeText(input.mode, input.room.tRoom)}${goods && `: ${goods}`}`;
}

/** Goods in a colder room are frozen, °C. */
const FROZEN_BELOW_T = -5;

function modeText(mode: ProductMode, tRoom: number): string {
  if (mode !== 'storage') return MODE_NAMES[mode];
  return `${MODE_NAMES.storage} ${tRoom < FROZEN_BELOW_T ? 'замороженного' : 'охлаждённого'}`;
}

// ---------------------------------------------------------------- where the object stands

/** The room whose climate is told. */
function climateRoom(rooms: readonly KpChamber[]): WorkingChamber | undefined {
  return (rooms.find(({ cooled }) => cooled) ?? rooms[0])?.c;
}

function climateFacts(rooms: readonly KpChamber[], city: City | undefined): KpFact[] {
  const c = climateRoom(rooms);
  if (!c) return [];
  const { region, tOutside, rhOutside } = c.input.climate;
  const basis = cityMatches(city, c.input)
    ? 'расчётные по СП 131.13330, обеспеченность 0,98'
    : 'задан в расчёте';
  return [
    ...(region ? [{ k: 'Город', v: region }] : []),
    { k: 'Наружный воздух', v: `${fmtSignedTemp(tOutside)}, ${num(rhOutside)} %, ${basis}` },
  ];
}

function placementFacts(rooms: readonly KpChamber[], canopy: boolean): KpFact[] {
  const groups = groupChambers(rooms, ({ c }) => placementText(c, canopy));
  const [first, ...others] = groups;
  if (!first) return [];
  const v =
    others.length === 0
      ? upperFirst(placementText(first.top.c, canopy))
      : groups.map(({ label, top }) => `${label}: ${placementText(top.c, canopy)}`).join('; ');
  return [{ k: 'Размещение', v }];
}

function placementText({ input, inBuilding }: WorkingChamber, canopy: boolean): string {
  if (input.existingBuilding || inBuilding) return 'в существующем здании';
  if (hasPanelRoof(input)) {
    const isAnnexe = input.surfaces.some(({ id, noPanels }) => noPanels && isWall(id));
    return isAnnexe
      ? 'пристройка из сэндвич-панелей к существующему зданию'
      : 'отдельное здание из сэндвич-панелей';
  }
  if (canopy) return 'под навесом';
  return surfaceOf(input, 'ceiling')?.adjacency === 'outdoor' ? 'на открытой площадке' : 'в помещении';
}

function existingFacts(existing: readonly WorkingChamber[]): KpFact[] {
  const rooms = existing.map(({ name, input }) => {
    const isUnnamed = input.machineRoom && !/агрегатная/i.test(name);
    return `«${name}»${isUnnamed ? ' (агрегатная)' : ''}, ${fmtSignedTemp(input.room.tRoom)}`;
  });
  return rooms.length > 0 ? [{ k: 'Существующие', v: joinAnd(rooms, '; ') }] : [];
}
