// A metre of pipe route, by the tubes that are ordered.
import { ARCHIVE_PRICES, type PriceStat } from '../data/prices/archive.ts';
import type { OrderedTubes } from '../refrigeration/pipeSizing.ts';
import { decimalText, money, numFixed, roundTo } from '../text/numbers.ts';
import { type DefaultPrice, type EstimateLine, estimated } from './line.ts';

/**
 * Usual suction and liquid tubes by the load that they carry up to, kW; outer diameters in mm. They stand in where the
 * cycle of the refrigerant could not be worked out.
 */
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
/** Load that stands for the route of a room whose load is not known, kW. */
const USUAL_ROUTE_KW = 10;
const FITTINGS = 1.2;

function tubeMm(sizes: readonly (readonly [upToKw: number, mm: number])[], q0: number): number {
  return sizes.find(([upToKw]) => q0 <= upToKw + 1e-9)?.[1] ?? sizes.at(-1)![1];
}

interface TubeSizes {
  suctionMm: number;
  dischargeMm: number;
  liquidMm: number;
}

function sizesOf({ suction, discharge, liquid }: OrderedTubes): TubeSizes {
  return { suctionMm: suction.od, dischargeMm: discharge.od, liquidMm: liquid.od };
}

function usualSizes(q0: number): TubeSizes {
  const suctionMm = tubeMm(SUCTION_MM, q0);
  const liquidMm = tubeMm(LIQUID_MM, q0);
  return { suctionMm, dischargeMm: Math.max(liquidMm, roundTo(suctionMm * 0.75, 1)), liquidMm };
}

/** The price of the nearest size, of two equally near ones the larger: proposals write 28.58 mm as 28 or 29. */
function priceBySize(table: Readonly<Record<string, PriceStat>>, mm: number): number {
  const far = (size: number) => Math.abs(size - mm);
  const sizes = Object.keys(table).map(Number);
  return table[sizes.toSorted((a, b) => far(a) - far(b) || b - a)[0]!]!.price;
}

function tubesPrice({ suctionMm: suction, liquidMm: liquid }: TubeSizes): { perM: number; text: string } {
  const { copper, insulation } = ARCHIVE_PRICES;
  const copperRub = priceBySize(copper, suction) + priceBySize(copper, liquid);
  const insulationRub = priceBySize(insulation, suction) + priceBySize(insulation, 16);
  return {
    perM: (copperRub + insulationRub) * FITTINGS,
    text: `медь ${decimalText(suction)} и ${decimalText(liquid)} мм ${money(copperRub)}, изоляция ${money(insulationRub)}`,
  };
}

export function routePrice({ qty, route, tubes }: EstimateLine, q0: number = USUAL_ROUTE_KW): DefaultPrice {
  const main = tubesPrice(tubes ? sizesOf(tubes.main) : usualSizes(q0));
  const branch = route ? tubesPrice(tubes ? sizesOf(tubes.branch) : usualSizes(q0 / route.coolers)) : main;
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
export function condenserLinePrice({ tubes }: EstimateLine, q0: number = USUAL_ROUTE_KW): DefaultPrice {
  const { copper } = ARCHIVE_PRICES;
  const { dischargeMm: discharge, liquidMm: liquid } = tubes ? sizesOf(tubes.main) : usualSizes(q0);
  const copperRub = priceBySize(copper, discharge) + priceBySize(copper, liquid);
  return estimated(
    copperRub * FITTINGS + 100,
    `1 м трассы до конденсатора: медь ${decimalText(discharge)} и ${decimalText(liquid)} мм ${money(copperRub)} (медианы архива), ` +
      '+20 % фитинги и хомуты, +100 ₽ крепёж — оценка; кабель вентиляторов — в строке кабелей щита',
  );
}
