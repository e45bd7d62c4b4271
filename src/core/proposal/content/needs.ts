// What the customer provides.
import { frameChambers } from '../../construction/buildItems.ts';
import { DEFAULT_BUILD, usableBuild } from '../../construction/buildSettings.ts';
import { hallHangers } from '../../construction/panels/hallHangers.ts';
import { panelSettings } from '../../construction/panels/panelCut.ts';
import type { BuildSettings, WorkingChamber } from '../../records.ts';
import { heaterPanelSupply, type MainsSupply } from '../../refrigeration/electrical/electrical.ts';
import { decimalText, int, num, numFixed, roundTo, sumAsWritten, sumOf } from '../../text/numbers.ts';
import { joinAnd, plural, roomQuoted, upperFirst } from '../../text/words.ts';
import type { SoldScope } from '../soldScope.ts';
import type { KpContext } from './context.ts';
import type { CustomerDuties } from './facts.ts';
import { groupInText, largestBy } from './groups.ts';
import { machineRoomLeak } from './options.ts';
import { suppliesTotal } from './panelDifferences.ts';
import { offsetText } from './planFacts.ts';
import type { KpColdChamber } from './rooms.ts';
import { servedRooms } from './supply.ts';
import { kwText } from './vocabulary.ts';

export interface NeedItem {
  title: string;
  text: string;
}

/** What the refrigeration asks of the customer. `oneSystem`: all rooms have equal systems. */
export function customerNeeds(
  context: Pick<KpContext, 'chambers' | 'existing' | 'cold' | 'floorHeating' | 'slabs'>,
  duties: CustomerDuties,
  scope: Pick<SoldScope, 'goods' | 'cold' | 'ownCold' | 'floorPanels'>,
  oneSystem: boolean,
): NeedItem[] {
  const { cold, floorHeating } = context;
  const served = servedRooms(cold, scope);
  const others = cold.filter((room) => !served.includes(room));
  return [
    ...(served.length > 0 ? [powerNeed(served, others.length, oneSystem && served.length > 1)] : []),
    ...doorHeatingNeed(others, served.length > 0),
    ...floorHeatingNeed(sumOf([...floorHeating.values()])),
    ...siteNeed(served, duties),
    ...ventilationNeed({ ...context, cold: served }),
    ...floorNeed(cold, duties, scope.goods.includes('panels')),
    ...frostNeeds(context, duties, scope),
  ];
}

// ---------------------------------------------------------------- the building

/** What the rooms ask of the building, cooled or not. */
export function buildingNeeds(
  chambers: readonly WorkingChamber[],
  build: BuildSettings | undefined,
): NeedItem[] {
  const frames = build?.enabled ? [] : frameChambers(chambers).map(({ name }) => name);
  return [...framesNeed(frames), ...roofNeed(chambers, build)];
}

/** Ceilings that hang on an old roof: nobody knows yet whether it carries them. */
function roofNeed(chambers: readonly WorkingChamber[], build: BuildSettings | undefined): NeedItem[] {
  const { ceilings } = hallHangers(chambers, build);
  if (ceilings.length === 0) return [];
  const names = joinAnd(ceilings.map(({ name }) => roomQuoted(name)));
  const many = ceilings.length > 1;
  const load = decimalText(usableBuild(build ?? DEFAULT_BUILD).ceilingKPa);
  return [
    {
      title: 'Обследование покрытия здания',
      text: `${many ? 'Потолки' : 'Потолок'} (${names}) ${many ? 'подвешиваются' : 'подвешивается'} к покрытию: до монтажа нужен его расчёт на нагрузку ${load} кПа.`,
    },
  ];
}

function framesNeed(names: readonly string[]): NeedItem[] {
  if (names.length === 0) return [];
  return [
    {
      title: 'Каркас и фундаменты',
      text: `${joinAnd(names)}: каркас под кровлю из сэндвич-панелей, фундаменты и пол — силами заказчика по его проекту, в цену не входят.`,
    },
  ];
}

// ---------------------------------------------------------------- electricity

/**
 * The need for electric power. `others`: cooled rooms that have theirs from elsewhere; `forEach`: the figures are of one
 * room, for all have the same system; else of all of them.
 */
function powerNeed(cold: readonly KpColdChamber[], others: number, forEach: boolean): NeedItem {
  const kwOf = (value: (room: KpColdChamber) => number, decimals = 1): string => {
    const each = cold.map(value);
    const kw = forEach ? Math.max(...each) : sumAsWritten(each, decimals);
    // The fan of the smallest cooler takes 24 W.
    return decimals === 1 && roundTo(kw, 0.1) === 0 ? kwOf(value, 2) : kwText(kw, decimals);
  };
  const isOne = cold.every(({ eq }) => eq.unit.count === 1) && (forEach || cold.length === 1);
  const compressors = isOne ? 'компрессор' : 'компрессоры';
  const subject = forEach
    ? `На каждую камеру: ${compressors}`
    : cold.length > 1 && others === 0
      ? `На весь склад: ${compressors}`
      : upperFirst(compressors);
  const consumers = [
    `${subject} около ${kwOf(({ eq }) => eq.qkBasis.powerKw)}`,
    `вентиляторы воздухоохладителей ${kwOf(({ cd }) => cd.fanKwTotal)}`,
    ...(sumOf(cold.map(heaterKw)) > 0 ? [`ТЭНы оттайки ${kwOf(heaterKw)}`] : []),
    ...(sumOf(cold.map(doorKw)) > 0 ? [`обогрев дверных проёмов ${kwOf(doorKw, 2)}`] : []),
  ];
  const supply = powerSupplyNeed(cold, forEach);
  return { title: 'Электропитание', text: `${consumers.join(', ')}. ${supply}` };
}

/** What remains of it where the customer has the refrigeration himself: in all rooms, or in `some`. */
function doorHeatingNeed(cold: readonly KpColdChamber[], some: boolean): NeedItem[] {
  const kw = sumAsWritten(cold.map(doorKw), 2);
  if (kw === 0) return [];
  const where = some ? ` (${groupInText(cold)})` : '';
  return [{ title: `Электропитание${where}`, text: `Обогрев дверных проёмов ${kwText(kw, 2)}.` }];
}

function heaterKw({ cd }: KpColdChamber): number {
  return cd.r.defrost.id === 'electric' ? cd.defrostKwTotal : 0;
}

function doorKw({ doors }: KpColdChamber): number {
  return sumOf(doors.map(({ res }) => res.heaters.totalW)) / 1000;
}

const SUPPLY = '3/N/PE ~400 В от ВРУ здания';

function powerSupplyNeed(cold: readonly KpColdChamber[], forEach: boolean): string {
  const panels = cold.map(({ el }) => el);
  if (panels.length > 1 && !forEach) {
    const breakers = [...new Set(panels.map(({ input }) => input.breaker))].sort((a, b) => a - b);
    return `Щитов управления ${panels.length}, по одному на камеру, каждый с вводом ${SUPPLY}: вводные автоматы ${joinAnd(breakers.map(String))} А, сумма расчётных мощностей ${suppliesTotal(cold)} кВт.`;
  }
  const { input } = largestBy(panels, ({ input: { ib } }) => ib)!;
  return supplyText(forEach ? 'К каждому щиту управления' : 'К щиту управления', input);
}

function supplyText(panel: string, { ib, breaker, cable }: MainsSupply): string {
  return `${panel} — кабель ${SUPPLY}: расчётный ток ${numFixed(ib, 1)} А, вводной автомат ${breaker} А, медные жилы ${cable.cores}×${num(cable.mm2, 1)} мм² при длине до ${int(cable.lengthM)} м.`;
}

/**
 * The need for power under the floors. It is asked for at all hours: the ground would freeze at night too, and while a
 * room defrosts.
 */
function floorHeatingNeed(kw: number): NeedItem[] {
  if (kw === 0) return [];
  const supply = supplyText('К отдельному щиту', heaterPanelSupply(kw));
  const text = `Греющий кабель ${kwText(kw)}, до ${int(24 * kw)} кВт·ч в сутки. ${supply}`;
  return [{ title: 'Обогрев основания пола', text }];
}

// ---------------------------------------------------------------- ground, floor, drain

function siteNeed(cold: readonly KpColdChamber[], { site }: CustomerDuties): NeedItem[] {
  if (!site || cold.length === 0) return [];
  const title = cold.length > 1 ? 'Площадки под агрегаты' : 'Площадка под агрегат';
  return [{ title, text: `${upperFirst(siteText(cold))}.` }];
}

/** The compressors warm a machine room, and detectors there start its ventilation. */
function ventilationNeed(context: Pick<KpContext, 'chambers' | 'existing' | 'cold'>): NeedItem[] {
  const isTheirs = context.existing.some(({ input }) => input.machineRoom);
  if (!isTheirs || !context.cold.some(({ plan }) => plan.machine)) return [];
  const { detectors = [] } = machineRoomLeak(context) ?? {};
  const alarm = detectors.length > 0 ? ', и аварийная, которую включает датчик утечки' : '';
  return [
    { title: 'Вентиляция агрегатной', text: `Приточно-вытяжная, чтобы отводить тепло компрессоров${alarm}.` },
  ];
}

function siteText(cold: readonly KpColdChamber[]): string {
  const m = cold.length;
  if (cold.every(({ plan }) => plan.machine)) {
    return m > 1
      ? `${placesText(m)} под выносные конденсаторы снаружи; агрегаты — в агрегатной`
      : 'место под выносной конденсатор снаружи; агрегат — в агрегатной';
  }
  const onRoof = cold.filter(({ plan }) => plan.outdoor.kind === 'roof').length;
  const atWalls = m - onRoof;
  const roof = `${placesText(onRoof)} на кровле`;
  if (atWalls === 0) return roof;
  const each = atWalls > 1 && onRoof === 0 ? ', по одному на камеру' : '';
  const walls = `${placesText(atWalls)} у ${atWalls > 1 ? 'наружных стен' : 'наружной стены'}${each}`;
  return onRoof > 0 ? `${walls} и ${roof}` : `${walls}${offsetText(cold)}`;
}

/** "место", "3 места". */
function placesText(n: number): string {
  return n > 1 ? `${n} ${plural(n, 'место', 'места', 'мест')}` : 'место';
}

function floorNeed(
  cold: readonly KpColdChamber[],
  { floor, drain }: CustomerDuties,
  withPanels: boolean,
): NeedItem[] {
  if (!floor && !drain) return [];
  const title = floor ? (drain ? 'Пол и слив' : 'Пол') : 'Слив талой воды';
  const where = cold.length > 1 ? 'каждой камере' : 'камере';
  const parts = [
    ...(floor ? [withPanels ? 'готовое основание под панели' : 'готовый пол'] : []),
    ...(drain ? [`точка слива талой воды в ${where}`] : []),
  ];
  return [{ title, text: `${upperFirst(joinAnd(parts))}.` }];
}

/** Floors on the ground under freezers: the ground beneath would freeze and rise. Floor panels insulate by themselves. */
function frostNeeds(
  { cold, slabs }: Pick<KpContext, 'cold' | 'slabs'>,
  { floor }: CustomerDuties,
  { floorPanels = false }: Pick<SoldScope, 'floorPanels'>,
): NeedItem[] {
  const rooms = cold.filter(
    ({ c: { id, input } }) =>
      input.room.tRoom < 0 &&
      !slabs.has(id) &&
      input.surfaces.some((surface) => surface.id === 'floor' && surface.adjacency === 'ground'),
  );
  if (!floor) return [];
  const byPanels = Map.groupBy(rooms, ({ c }) => floorPanels && panelSettings(c.input).floorPanels);
  return [...byPanels].map(([isInsulated, some]) => {
    const where = some.length === cold.length ? '' : ` (${groupInText(some)})`;
    return {
      title: 'Пол под камерой ниже 0 °C',
      text: `${isInsulated ? 'С' : 'Утеплённый, с'} обогревом основания${where}: иначе грунт под ним промёрзнет и поднимет пол.`,
    };
  });
}
