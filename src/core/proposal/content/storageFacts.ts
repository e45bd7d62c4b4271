// How goods stand in the rooms: a layout with its figures for each kind of room.
import type { RoomInput, WallId } from '../../records.ts';
import { doorsInto } from '../../storage/floor.ts';
import { countedPlaces, placesText, storageLayout } from '../../storage/storage.ts';
import { aisleWidth, type StorageLayout } from '../../storage/storageLayout.ts';
import { fmtPct, int, massAsWritten, num, roundTo, sumOf, TOLERANCE } from '../../text/numbers.ts';
import { plural } from '../../text/words.ts';
import type { KpFact } from './context.ts';
import { type ChamberGroup, groupChambers } from './groups.ts';
import type { KpChamber } from './rooms.ts';

export interface StorageGroup {
  label: string;
  /** Number of rooms. */
  count: number;
  /** Size of one room. */
  room: RoomInput;
  doors: { wall?: WallId; position?: number; width: number }[];
  layout: StorageLayout;
  rows: KpFact[];
}

export function storageGroups(rooms: readonly KpChamber[]): StorageGroup[] {
  const stores = rooms.filter(({ c }) => c.input.storage);
  const groups = groupChambers(stores, (room) => {
    const { length, width, height } = room.c.input.room;
    const { storage, products, innerRooms } = room.c.input;
    return [length, width, height, storage, products[0]?.name, doorPlaces(room), innerRooms, room.cooled];
  });
  return groups.flatMap((group) => {
    const [first] = group.rooms;
    const layout = storageLayout(first!.c.input);
    if (!layout || layout.places <= 0) return [];
    return [
      {
        label: group.label,
        count: group.rooms.length,
        room: first!.c.input.room,
        doors: doorPlaces(first!),
        layout,
        rows: storageFacts(layout, group),
      },
    ];
  });
}

/** What the whole warehouse holds, where its rooms are drawn one by one; otherwise nothing. */
export function storageLead(groups: readonly Pick<StorageGroup, 'count' | 'layout'>[]): string {
  if (groups.length < 2) return '';
  const kg = sumOf(groups.map(({ count, layout }) => count * massAsWritten([layout.capacityKg])));
  return `Вместимость склада по расстановке — ${num(kg / 1000, 1)} т`;
}

function doorPlaces({ c }: KpChamber): StorageGroup['doors'] {
  return doorsInto(c.input).map(({ wall, position, width }) => ({
    ...(wall && { wall }),
    ...(position !== undefined && { position }),
    width,
  }));
}

function storageFacts(layout: StorageLayout, { rooms }: ChamberGroup): KpFact[] {
  const { title, dense, aisleM, aisles, topGapM, kind } = layout;
  const forklift = kind === 'shelves' ? '' : ' под погрузчик'; // shelves are loaded by hand
  const from = aisles.some((aisle) => aisleWidth(aisle, layout) >= aisleM + EQUAL_M) ? 'от ' : '';
  const count = aisles.length > 1 ? `, ${aisles.length} шт.` : '';
  const top = topGapM > 0 ? `, от груза до потолка ${num(topGapM, 2)} м` : '';
  return [
    { k: 'Способ хранения', v: title },
    ...placeRows(layout),
    ...capacityRows(layout, rooms),
    {
      k: 'Проходы',
      v: dense
        ? 'без проходов: загрузка от дальней стены к двери'
        : `${from}${num(aisleM, 2)} м${forklift}${count}`,
    },
    { k: 'Отступы', v: `от стен ${wallGapText(layout, rooms[0]!.c.input.room)} мм${top}` },
  ];
}

/** Smaller differences nobody sees, m. */
const EQUAL_M = 0.1;

/**
 * The distance from the goods to the walls as they stand, which may be more than was asked for. At a wall behind an
 * aisle no goods stand. Around an inner room they stand where they can, and only the least distance says anything.
 */
function wallGapText(
  { blocks, aisles, innerRooms, wallGapM }: StorageLayout,
  { length, width }: RoomInput,
): string {
  const left = Math.min(...blocks.map(({ x }) => x));
  const low = Math.min(...blocks.map(({ y }) => y));
  const right = Math.max(...blocks.map(({ x, l }) => x + l));
  const high = Math.max(...blocks.map(({ y, w }) => y + w));
  const gaps = [
    { m: left, isAisle: aisles.some(({ x, l }) => x + l <= left + TOLERANCE) },
    { m: length - right, isAisle: aisles.some(({ x }) => x >= right - TOLERANCE) },
    { m: low, isAisle: aisles.some(({ y, w }) => y + w <= low + TOLERANCE) },
    { m: width - high, isAisle: aisles.some(({ y }) => y >= high - TOLERANCE) },
  ].flatMap(({ m, isAisle }) => (isAisle ? [] : [m]));
  const least = gaps.length > 0 ? Math.min(...gaps) : wallGapM;
  const most = innerRooms.length > 0 ? least : Math.max(least, ...gaps);
  const mm = (metres: number) => int(roundTo(metres * 1000, 10));
  return most - least < EQUAL_M ? mm(least) : `${mm(least)}–${mm(most)}`;
}

function placeRows(layout: StorageLayout): KpFact[] {
  const { kind, stackH, cargoArea, kgPerUnit, floorPlaces, sizeU, pitchV, unitTitle, floorUse, tiers } =
    layout;
  const load = `${int(kgPerUnit)} кг`;
  if (kind === 'bulk') {
    return [
      { k: 'Высота насыпи', v: `${num(stackH, 1)} м` },
      { k: 'Площадь под насыпью', v: `${int(cargoArea)} м²` },
      { k: 'Продукта на 1 м² пола', v: load },
    ];
  }
  if (kind === 'hanging') {
    return [
      { k: 'Подвесные пути', v: `${int(countedPlaces(layout))} м, шаг ${int(pitchV * 1000)} мм` },
      { k: 'Загрузка пути', v: `${int(kgPerUnit / sizeU)} кг/м` },
    ];
  }
  return [
    { k: 'Тара, место', v: unitTitle },
    { k: 'Мест на полу', v: `${int(floorPlaces)} (${int(cargoArea)} м², ${fmtPct(floorUse * 100)} пола)` },
    { k: 'Ярусов', v: `${tiers}, груз до ${num(stackH, 1)} м` },
    { k: 'Всего мест', v: placesText(layout) },
    { k: 'Продукта на месте', v: load },
  ];
}

function capacityRows({ capacityKg }: StorageLayout, rooms: readonly KpChamber[]): KpFact[] {
  const n = rooms.length;
  const [one, many] = rooms[0]!.cooled ? ['камеры', 'камер'] : ['помещения', 'помещений'];
  const tonnes = (kg: number) => `${num(kg / 1000, 1)} т`;
  if (n === 1) return [{ k: `Вместимость ${one}`, v: tonnes(capacityKg) }];
  return [
    { k: `Вместимость ${rooms[0]!.cooled ? 'одной' : 'одного'} ${one}`, v: tonnes(capacityKg) },
    { k: `Вместимость ${n} ${plural(n, one!, many!, many!)}`, v: tonnes(massAsWritten([capacityKg]) * n) },
  ];
}
