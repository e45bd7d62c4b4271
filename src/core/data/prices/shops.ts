// What open shops ask for doors and small materials. Roubles with VAT.
import type { GateSeries, Refrigerant } from '../../records.ts';

/** VAT in the prices of this file, whatever a project reckons with. */
export const SHOP_VAT = 1.22;

/** A dealer pays so many times less than the retail price of doors and gates. */
export const DEALER = 1.15;

/** The day on which the offers were collected. */
export const MATERIAL_PRICES_DATE = '08.12.2026';

/** A sectional gate: so much for one, and so much for each m² of its opening. */
export const GATE_PRICES = {
  base: 42_060,
  perM2: 20_850,
  /** Price of each series against ISD01, for which the two prices hold. */
  series: { ISD01: 1, thermalpro: 1.24 } satisfies Record<GateSeries, number>,
  /** Prices of the drives by model. */
  drives: new Map([
    ['DoorHan Shaft-50', 60_000],
    ['DoorHan Shaft-120', 110_000],
  ]),
  /** A metre of the steel frame around the opening, work included, without VAT. */
  framePerM: 4500,
};

/** A gas-tight sliding door of the reference size; others by a power of their area. */
export const GAS_TIGHT_DOOR_PRICE = { retail: 171_000, refM2: 5.28, exponent: 0.6, lowTemp: 1.15 };

export interface CylinderOffer {
  rub: number;
  /** Mass of refrigerant in the cylinder. */
  kg: number;
}

/** No shop offers the refrigerants without an entry. */
export const REFRIGERANT_OFFERS: Readonly<Partial<Record<Refrigerant, readonly CylinderOffer[]>>> = {
  R404A: [
    { rub: 12_000, kg: 10.9 },
    { rub: 13_000, kg: 10.9 },
    { rub: 13_200, kg: 10.9 },
    { rub: 16_500, kg: 10.9 },
  ],
  R507A: [
    { rub: 13_500, kg: 11.3 },
    { rub: 16_500, kg: 11.3 },
  ],
  R134a: [
    { rub: 17_500, kg: 13.6 },
    { rub: 21_000, kg: 13.5 },
    { rub: 20_000, kg: 13.6 },
  ],
  R290: [
    { rub: 2900, kg: 5 },
    { rub: 3000, kg: 5 },
  ],
};

/** Copper cables by the section of all their cores. */
export const CABLE_PRICES = {
  perMm2: 23,
  /** Least price of a metre. */
  leastPerM: 60,
  shielded: 1.25,
  /** Fixings and lugs. */
  fittings: 1.1,
};

export const LIGHT_OFFER = {
  name: 'Navigator DSP-02-36-4K-IP65-LED',
  model: 'IP65, 36 Вт, 4500 лм',
  watts: 36,
  rub: 2860,
};

export interface ModelOffer {
  model: string;
  rub: number;
}

/** What an electronic expansion valve needs, part by part. */
export const EEV_PARTS: readonly { part: string; offers: readonly ModelOffer[] }[] = [
  {
    part: 'клапан',
    offers: [
      { model: 'Carel E2V24ZSMB0', rub: 11_900 },
      { model: 'Carel E2V30ZSMB0', rub: 13_400 },
      { model: 'Carel E2V18ZSFB1', rub: 15_300 },
      { model: 'Carel E2V24ZSFB0', rub: 15_800 },
      { model: 'Carel E2V30BSM01', rub: 18_800 },
    ],
  },
  {
    part: 'драйвер',
    offers: [
      { model: 'Carel EVD Evolution EVD0000E50', rub: 17_200 },
      { model: 'Carel EVD Evolution EVD0000E50', rub: 13_400 },
      { model: 'Infinity EVC (аналог EVD Evolution)', rub: 18_900 },
    ],
  },
  { part: 'датчик давления', offers: [{ model: 'Carel SPKT0013P0, −1…9,3 бар', rub: 5800 }] },
  { part: 'датчик температуры', offers: [{ model: 'Carel NTC015WF00 на трубу', rub: 1500 }] },
];
