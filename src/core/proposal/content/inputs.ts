// The terms of reference: what the customer gave, what norms say, and what was assumed.
import { catalogByKey } from '../../data/catalog.ts';
import { batchesADay, batchHours } from '../../loads/freezing.ts';
import type { ChamberInput, ProductLoad, Surface, WorkingChamber } from '../../records.ts';
import { restName } from '../../room/behindText.ts';
import { DEFAULT_OPERATIONS } from '../../room/defaults.ts';
import { doorAir } from '../../room/doorSides.ts';
import { alwaysOpen } from '../../room/doorTypes.ts';
import { PASSING, purposeIn } from '../../room/purpose.ts';
import { hasPanelRoof, roofText } from '../../room/roof.ts';
import { isWall, surfaceOf, WALL_LETTERS } from '../../room/surfaces.ts';
import { fmtPct, fmtSignedTemp, fmtTonnes, inRange, type NumberRange, num } from '../../text/numbers.ts';
import { joinAnd, lowerFirst, plural, roomQuoted, upperFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import { existingWallsNote, floorLayers, hasDesignHumidity, layerTexts } from './facts.ts';
import { groupChambers } from './groups.ts';
import type { KpChamber, KpColdChamber, KpDoor } from './rooms.ts';
import { ADJACENCY_NAMES, batchesText } from './vocabulary.ts';

export interface TzGroup {
  /** Where the data come from: the customer, norms, or an assumption. */
  k: 'c' | 'n' | 'a';
  title: string;
  rows: TzRow[];
}

export interface TzRow {
  /** Subject of the row; empty on further rows of the same one. */
  k: string;
  v: string;
  /** The rooms that it is about, where it is not about all. */
  scope?: string;
}

export function tzInputRows({ rooms, cold, existing, slabs }: KpContext): TzGroup[] {
  const regimes = new Map(cold.map((room) => [room, regimeOf(room)]));
  const isStorage = cold.every(({ c }) => c.input.mode === 'storage');
  const lists: TzGroup[] = [
    {
      k: 'c',
      title: 'По заданию заказчика',
      rows: [
        ...rowsOf('Кровля', rooms, roofTexts),
        ...rowsOf('Примыкание', rooms, adjoiningTexts),
        ...rowsOf('Существующие помещения', rooms, (room) => existingRoomTexts(room, existing)),
        ...rowsOf('Продукт', cold, (room) => productTexts(room, cold)),
        ...rowsOf('Режим', cold, (room) => regimes.get(room)!.own),
      ],
    },
    {
      k: 'n',
      title: 'По нормам и справочникам',
      rows: rowsOf('Режим хранения', cold, (room) => regimes.get(room)!.byNorm),
    },
    {
      k: 'a',
      title: 'Приняли в расчёте: проверьте',
      rows: [
        ...rowsOf('Режим', cold, (room) => regimes.get(room)!.assumed),
        ...rowsOf(isStorage ? 'Приёмка' : 'Режим работы', cold, shiftTexts),
        ...rowsOf('Двери', cold, doorTexts),
        ...rowsOf('Пол', cold, (room) => floorTexts(room, slabs)),
        ...rowsOf('Освещение, люди', cold, peopleTexts),
        ...rowsOf('Компрессор', cold, compressorTexts),
        ...rowsOf('За стенами', cold, neighbourTexts),
      ],
    },
  ];
  return lists.filter(({ rows }) => rows.length > 0);
}

/** A subject with what there is to say of the rooms, equal ones together. */
function rowsOf<Room extends KpChamber>(
  subject: string,
  rooms: readonly Room[],
  textsOf: (room: Room) => string[],
): TzRow[] {
  const told = groupChambers(rooms, textsOf).filter(({ top }) => textsOf(top).length > 0);
  const rows = told.flatMap(({ top, label, rooms: { length } }) =>
    textsOf(top).map((v) => ({ v, ...(length < rooms.length && { scope: label }) })),
  );
  return rows.map((row, i) => ({ k: i === 0 ? subject : '', ...row }));
}

// ---------------------------------------------------------------- by the customer

function roofTexts({ c: { input } }: KpChamber): string[] {
  if (!hasPanelRoof(input)) return [];
  return [`${upperFirst(roofText(input))}, кровельные сэндвич-панели по каркасу внутри`];
}

function adjoiningTexts(room: KpChamber): string[] {
  const stands = room.c.input.surfaces.some(({ id, noPanels }) => noPanels && isWall(id));
  return stands ? [existingWallsNote(room)] : [];
}

function existingRoomTexts({ c }: KpChamber, existing: readonly WorkingChamber[]): string[] {
  const walls = c.input.surfaces.flatMap(({ id, adjacentChamberId, existingLayers = [] }) => {
    const beyond = existing.find((room) => room.id === adjacentChamberId);
    if (!isWall(id) || !beyond) return [];
    const [insulation] = layerTexts(existingLayers.slice(-1));
    const of = `стена ${WALL_LETTERS[id]} — к существующему помещению «${beyond.name}»`;
    return [
      `${of}, ${fmtSignedTemp(beyond.input.room.tRoom)}${insulation ? `, изоляция ${insulation}` : ''}`,
    ];
  });
  return walls.length > 0 ? [upperFirst(walls.join('; '))] : [];
}

function productTexts(room: KpColdChamber, cold: readonly KpColdChamber[]): string[] {
  const { input } = room.c;
  return input.products.map((product) => {
    const name = isPassingThrough(room, product, cold) ? '' : product.name;
    const { storedMass, mass, tIn, tOut } = product;
    if (input.mode !== 'storage') {
      if (!(mass > 0)) return name;
      const daily = batchesADay(product, input);
      return `${name}: партия ${fmtTonnes(mass)} с ${fmtSignedTemp(tIn)} до ${fmtSignedTemp(tOut)} за ${num(batchHours(product, input), 1)} ч${daily > 0 ? `, ${batchesText(daily)} в сутки` : ''}`;
    }
    const amounts = [
      ...(storedMass > 0 ? [`в камере ${fmtTonnes(storedMass)}`] : []),
      ...(mass > 0 ? [`завоз ${fmtTonnes(mass)} в сутки с ${fmtSignedTemp(tIn)}`] : []),
    ];
    return [name, amounts.join(', ')].filter(Boolean).join(': ');
  });
}

/** The goods of all stores go through a dispatch area: it has no product of its own but what a store does not have. */
function isPassingThrough(
  { c: { input } }: KpColdChamber,
  { name }: ProductLoad,
  cold: readonly KpColdChamber[],
): boolean {
  const isDispatch = (one: ChamberInput) => purposeIn(one) === 'dispatch';
  const stores = cold.filter(({ c }) => !isDispatch(c.input));
  return isDispatch(input) && stores.some(({ c }) => c.input.products.some((stored) => stored.name === name));
}

/** The regime of a room, as the customer's own wish, as a handbook gives it, or as the program takes it by itself. */
function regimeOf(room: KpColdChamber): Record<'own' | 'byNorm' | 'assumed', string[]> {
  const { tRoom, rhRoom } = room.c.input.room;
  const humidity = hasDesignHumidity(room) ? `, влажность ${num(rhRoom)} %` : '';
  const own = `${fmtSignedTemp(tRoom)}${humidity}`;
  const norm = PASSING.includes(purposeIn(room.c.input)) ? undefined : normOf(room);
  const none = { own: [], byNorm: [], assumed: [] };
  if (norm) return { ...none, byNorm: [`${own}. ${norm}`] };
  return isUsualWithoutNorm(room) ? { ...none, assumed: [own] } : { ...none, own: [own] };
}

function isUsualWithoutNorm({ c: { input } }: KpColdChamber): boolean {
  const { tRoom, rhRoom } = input.room;
  const { regime } = catalogByKey.get(input.products[0]?.key ?? '') ?? {};
  return regime !== undefined && !regime.source && regime.t === tRoom && regime.rh === rhRoom;
}

function normOf({ c: { input } }: KpColdChamber): string | undefined {
  const { products, room } = input;
  const [first] = products;
  const { regime } = catalogByKey.get(first?.key ?? '') ?? {};
  if (!regime?.source) return undefined;
  const { t, rh, range, rhRange = rh === undefined ? [] : [rh], source } = regime;
  if (!isWithin(room.tRoom, range ?? [t, t], range ? 0.5 : 1)) return undefined;
  const forProduct = products.length > 1 ? `для продукта «${first!.name}»` : 'для этого продукта';
  const [low, high] = (range ?? [t, t]).map(fmtSignedTemp);
  const humidity = [...new Set(rhRange)].map((one) => num(one)).join('–');
  return `${source} ${forProduct}: ${low === high ? low : `от ${low} до ${high}`}${humidity && `, ${humidity} %`}`;
}

function isWithin(value: number, [low, high]: NumberRange, margin: number): boolean {
  return inRange(value, [low - margin, high + margin]);
}

// ---------------------------------------------------------------- assumed

function shiftTexts({ r, c: { input } }: KpColdChamber): string[] {
  if (r.method !== 'modern') return [];
  const { productInflowHours, shiftHours } = input.operations ?? DEFAULT_OPERATIONS;
  const shift = `смена ${num(shiftHours, 1)} ч`;
  if (input.mode !== 'storage') return [`рабочая ${shift}`];
  return [`продукт поступает за ${num(productInflowHours, 1)} ч, равномерно; ${shift}`];
}

function doorTexts({ c: { input }, doors }: KpColdChamber): string[] {
  return [...new Set(doors.map((door) => doorText(input, door)))];
}

function doorText(input: ChamberInput, { d, res }: KpDoor): string {
  const { passesPerDay, secondsPerPass, openMinutesPerDay } = d;
  const passes = `${num(passesPerDay)} ${plural(passesPerDay, 'проход', 'прохода', 'проходов')} в сутки по ${num(secondsPerPass)} с`;
  const open = `, ${res.gate ? 'открыты' : 'открыта'} ещё ${num(openMinutesPerDay)} мин`;
  const use = alwaysOpen(d) ? 'проём открыт всегда' : `${passes}${openMinutesPerDay > 0 ? open : ''}`;
  const air = doorAir(input, d, input.method ?? 'modern');
  const beyond = air.chamber ? roomQuoted(air.chamber) : behindWall(surfaceOf(input, d.wall ?? 'wallA'));
  return `${use}; за дверью ${beyond}, ${fmtSignedTemp(air.t)}`;
}

/** What lies behind a wall at a place where no room of the project does. */
function behindWall(surface: Surface | undefined): string {
  return surface?.parts || surface?.adjacentChamberId ? restName(surface.rest) : neighbourName(surface);
}

/** What a wall has behind most of it. */
function neighbourName({ adjacency = 'outdoor', adjacentName }: Partial<Surface> = {}): string {
  return adjacentName ? lowerFirst(adjacentName) : ADJACENCY_NAMES[adjacency];
}

function floorTexts(room: KpColdChamber, slabs: KpContext['slabs']): string[] {
  const floor = surfaceOf(room.c.input, 'floor');
  if (!floor) return [];
  const { adjacency, tOutside, baseHeating } = floor;
  const layers = floorLayers(room, floor, slabs);
  const t = fmtSignedTemp(tOutside);
  const isOnGround = adjacency === 'ground';
  const beneath = isOnGround ? ` по грунту, грунт ${t}` : `, под полом ${t}`;
  return [
    `${joinAnd(layerTexts(layers))}${beneath}${isOnGround && baseHeating ? ', обогрев основания' : ''}`,
  ];
}

function peopleTexts({ c: { input } }: KpColdChamber): string[] {
  const { lightingWPerM2, lightingHours, people, forkliftKw } = input.internal;
  const { forkliftHours } = input.operations ?? DEFAULT_OPERATIONS;
  const light = `${num(lightingWPerM2, 1)} Вт/м² по ${num(lightingHours, 1)} ч`;
  const shift = `${num(people, 1)} ${plural(people, 'человек', 'человека', 'человек')} в смену`;
  const forklifts = `, погрузчики ${num(forkliftKw, 1)} кВт по ${num(forkliftHours, 1)} ч`;
  return [`${light}, ${shift}${forkliftKw > 0 ? forklifts : ''}`];
}

function compressorTexts({ c: { input } }: KpColdChamber): string[] {
  const reserve = fmtPct((input.safetyFactor - 1) * 100);
  return [`работает ${num(input.runHours, 1)} ч в сутки, запас мощности ${reserve}`];
}

function neighbourTexts({ c: { input } }: KpColdChamber): string[] {
  const walls = input.surfaces.filter(
    ({ id, adjacency, adjacentChamberId }) =>
      isWall(id) && !adjacentChamberId && (adjacency === 'corridor' || adjacency === 'adjacentRoom'),
  );
  const beyond = new Set(walls.map((wall) => `${neighbourName(wall)} ${fmtSignedTemp(wall.tOutside)}`));
  return beyond.size > 0 ? [joinAnd([...beyond])] : [];
}
