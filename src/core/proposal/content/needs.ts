// What the customer provides.
import { heaterPanelSupply, type MainsSupply } from '../../refrigeration/electrical.ts';
import { int, num, numFixed, sumAsWritten, sumOf } from '../../text/numbers.ts';
import { joinAnd, plural, upperFirst } from '../../text/words.ts';
import type { KpContext } from './context.ts';
import type { CustomerDuties } from './facts.ts';
import { largestBy } from './groups.ts';
import { suppliesTotal } from './panelDifferences.ts';
import { offsetText } from './planFacts.ts';
import type { KpColdChamber } from './rooms.ts';
import { kwText } from './vocabulary.ts';

export interface NeedItem {
  title: string;
  text: string;
}

/**
 * What the customer provides. `oneSystem`: all rooms have equal systems. `frames`: rooms whose steel frames are not
 * offered, by name.
 */
export function customerNeeds(
  { cold, floorHeating }: Pick<KpContext, 'cold' | 'floorHeating'>,
  duties: CustomerDuties,
  oneSystem: boolean,
  frames: readonly string[],
): NeedItem[] {
  return [
    ...framesNeed(frames),
    powerNeed(cold, oneSystem && cold.length > 1),
    ...floorHeatingNeed(sumOf([...floorHeating.values()])),
    ...siteNeed(cold, duties),
    ...floorNeed(cold, duties),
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
 * The need for electric power. `forEach`: the figures are of one room, for all have the same system; else of the whole
 * object.
 */
function powerNeed(cold: readonly KpColdChamber[], forEach: boolean): NeedItem {
  const kwOf = (value: (room: KpColdChamber) => number, decimals = 1) => {
    const each = cold.map(value);
    return kwText(forEach ? Math.max(...each) : sumAsWritten(each, decimals), decimals);
  };
  const isOne = cold.every(({ eq }) => eq.unit.count === 1) && (forEach || cold.length === 1);
  const compressors = isOne ? 'компрессор' : 'компрессоры';
  const subject = forEach
    ? `На каждую камеру: ${compressors}`
    : cold.length > 1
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
  if (!site) return [];
  const title = cold.length > 1 ? 'Площадки под агрегаты' : 'Площадка под агрегат';
  return [{ title, text: `${upperFirst(siteText(cold))}.` }];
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

function floorNeed(cold: readonly KpColdChamber[], { floor, drain }: CustomerDuties): NeedItem[] {
  if (!floor && !drain) return [];
  const title = floor ? (drain ? 'Пол и слив' : 'Пол') : 'Слив талой воды';
  const where = cold.length > 1 ? 'каждой камере' : 'камере';
  const parts = [
    ...(floor ? ['готовое основание под панели'] : []),
    ...(drain ? [`точка слива талой воды в ${where}`] : []),
  ];
  return [{ title, text: `${upperFirst(joinAnd(parts))}.` }];
}
