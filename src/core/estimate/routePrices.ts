// A metre of pipe route: its tubes follow from the load of the room.
import { ARCHIVE_PRICES, type PriceStat } from '../data/prices/archive.ts';
import { decimalText, money, numFixed, roundTo } from '../text/numbers.ts';
import { type DefaultPrice, type EstimateLine, estimated } from './line.ts';

/** Suction and liquid tubes by the load that they carry up to, kW; outer diameters in mm. */
const SUCTION_MM = [
  [5, 16],
  [10, 22],
  [20, 28],
  [35, 35],
  [60, 42],
  [Infinity, 54],
] as const;
const LIQUID_MM = [
  [10, 10],
  [25, 12],
  [Infinity, 16],
] as const;
/** A route of a room whose load is not known, kW. */
const USUAL_ROUTE_KW = 10;
const FITTINGS = 1.2;

function tubeMm(sizes: readonly (readonly [upToKw: number, mm: number])[], q0: number): number {
  return sizes.find(([upToKw]) => q0 <= upToKw + 1e-9)?.[1] ?? sizes.at(-1)![1];
}

/** The price of the next larger size; of the largest one beyond the table. */
function priceBySize(table: Readonly<Record<string, PriceStat>>, mm: number): number {
  const sizes = Object.keys(table).map(Number);
  const larger = sizes.filter((size) => size >= mm);
  return table[larger.length > 0 ? Math.min(...larger) : Math.max(...sizes)]!.price;
}

function tubesPrice(q0: number): { perM: number; text: string } {
  const { copper, insulation } = ARCHIVE_PRICES;
  const suction = tubeMm(SUCTION_MM, q0);
  const liquid = tubeMm(LIQUID_MM, q0);
  const copperRub = priceBySize(copper, suction) + priceBySize(copper, liquid);
  const insulationRub = priceBySize(insulation, suction) + priceBySize(insulation, 16);
  return {
    perM: (copperRub + insulationRub) * FITTINGS,
    text: `медь ${decimalText(suction)} и ${decimalText(liquid)} мм ${money(copperRub)}, изоляция ${money(insulationRub)}`,
  };
}

export function routePrice({ qty, route }: EstimateLine, q0: number = USUAL_ROUTE_KW): DefaultPrice {
  const main = tubesPrice(q0);
  const branch = route ? tubesPrice(q0 / route.coolers) : main;
  const tail = ' (медианы архива), +20 % фитинги и хомуты — оценка; кабели — в строке кабелей щита';
  if (!route || branch.perM === main.perM) return estimated(main.perM, `1 м трассы: ${main.text}${tail}`);
  const lengthM = Math.max(qty, 1e-6);
  const branchM = Math.min(route.branchM, lengthM);
  const mainM = lengthM - branchM;
  return estimated(
    (main.perM * mainM + branch.perM * branchM) / lengthM,
    `1 м трассы в среднем: магистраль ${numFixed(mainM, 1)} м — ${main.text}; ` +
      `ответвления к ${route.coolers} ВО ${numFixed(branchM, 1)} м — ${branch.text}${tail}`,
  );
}

/** Discharge and liquid lines between a unit and its remote condenser. */
export function condenserLinePrice(q0: number = USUAL_ROUTE_KW): DefaultPrice {
  const { copper } = ARCHIVE_PRICES;
  const liquid = tubeMm(LIQUID_MM, q0);
  const discharge = Math.max(liquid, roundTo(tubeMm(SUCTION_MM, q0) * 0.75, 1));
  const copperRub = priceBySize(copper, discharge) + priceBySize(copper, liquid);
  return estimated(
    copperRub * FITTINGS + 100,
    `1 м трассы до конденсатора: медь ${decimalText(discharge)} и ${decimalText(liquid)} мм ${money(copperRub)} (медианы архива), ` +
      '+20 % фитинги и хомуты, +100 ₽ крепёж — оценка; кабель вентиляторов — в строке кабелей щита',
  );
}
