// The country and currency of the open project, which decide the sign behind every sum of money.
import { forgetAnswers } from '../memo.ts';

/** Signs written after an amount. The euro belongs to no country of the list and is chosen by hand. */
export const CURRENCY_SIGN = {
  RUB: '₽',
  KZT: '₸',
  BYN: 'Br',
  UZS: 'сум',
  UAH: '₴',
  AMD: '֏',
  GEL: '₾',
  AZN: '₼',
  KGS: 'сом',
  TJS: 'смн',
  TMT: 'TMT',
  MDL: 'L',
  TRY: '₺',
  USD: '$',
  EUR: '€',
};
export type Currency = keyof typeof CURRENCY_SIGN;

export interface Country {
  code: string;
  name: string;
  currency: Currency;
  /** Languages of its documents, the first one preferred. */
  langs: string[];
}

const RUSSIA: Country = { code: 'RU', name: 'Россия', currency: 'RUB', langs: ['ru'] };

export const COUNTRIES: readonly Country[] = [
  RUSSIA,
  { code: 'KZ', name: 'Казахстан', currency: 'KZT', langs: ['kk', 'ru'] },
  { code: 'BY', name: 'Беларусь', currency: 'BYN', langs: ['be', 'ru'] },
  { code: 'UZ', name: 'Узбекистан', currency: 'UZS', langs: ['uz', 'ru'] },
  { code: 'UA', name: 'Украина', currency: 'UAH', langs: ['uk'] },
  { code: 'AM', name: 'Армения', currency: 'AMD', langs: ['hy', 'ru'] },
  { code: 'GE', name: 'Грузия', currency: 'GEL', langs: ['ka'] },
  { code: 'AZ', name: 'Азербайджан', currency: 'AZN', langs: ['az'] },
  { code: 'KG', name: 'Киргизия', currency: 'KGS', langs: ['ky', 'ru'] },
  { code: 'TJ', name: 'Таджикистан', currency: 'TJS', langs: ['tg', 'ru'] },
  { code: 'TM', name: 'Туркмения', currency: 'TMT', langs: ['tk', 'ru'] },
  { code: 'MD', name: 'Молдова', currency: 'MDL', langs: ['ro', 'ru'] },
  { code: 'TR', name: 'Турция', currency: 'TRY', langs: ['tr'] },
  { code: 'XX', name: 'Другая страна', currency: 'USD', langs: ['en'] },
];

export interface Region {
  country: string;
  currency: Currency;
  /** Numbers are written the Russian way in every country. */
  numLocale: 'ru-RU';
}

const DEFAULT_REGION: Region = { country: 'RU', currency: 'RUB', numLocale: 'ru-RU' };

let current = DEFAULT_REGION;

/** The country with that code; Russia when there is none. */
export function countryOf(code?: string): Country {
  return COUNTRIES.find((country) => country.code === code) ?? RUSSIA;
}

/** Country and currency as a project has them. */
export interface RegionChoice {
  country?: string | undefined;
  /** Absent: the country's own. */
  currency?: string | undefined;
}

/** Takes country and currency from a project. */
export function setRegion(choice?: RegionChoice): Region {
  const country = countryOf(choice?.country).code;
  const currency = currencyOf(choice);
  if (currency !== current.currency) forgetAnswers();
  current = { country, currency, numLocale: 'ru-RU' };
  return current;
}

function currencyOf(choice?: RegionChoice): Currency {
  return isCurrency(choice?.currency) ? choice.currency : countryOf(choice?.country).currency;
}

export function getRegion(): Region {
  return current;
}

export function currencySign(): string {
  return CURRENCY_SIGN[current.currency];
}

/** Currency sign of a project that is not the open one. */
export function currencySignOf(choice: RegionChoice): string {
  return CURRENCY_SIGN[currencyOf(choice)];
}

function isCurrency(code: string | undefined): code is Currency {
  return code !== undefined && Object.hasOwn(CURRENCY_SIGN, code);
}
