// What the firm's settings may hold. Many computers share them as one file, and one damaged record must not stop the
// proposals of all.
import { isNumber, isRecord } from '../../plainRecords.ts';
import type { CompanyBrand, CompanyPerson } from '../../proposal/company.ts';
import { each, list, type Mend, number, record, text, yesNo } from './mending.ts';
import { storedKp, storedMemory, storedSettings, texts } from './storedCost.ts';

const any = number();

const supplier = record(
  { ...each(text, 'name', 'loadedAt'), discountPct: any, pricesWithVat: yesNo, items: any },
  () => ({
    name: undefined,
    discountPct: 0,
    pricesWithVat: false,
    loadedAt: '',
    items: 0,
  }),
);

/** An article of a price list. A price book has tens of thousands of them, so none is copied. */
const article: Mend = (value) => {
  const isWhole =
    isRecord(value) && isNumber(value.price) && ARTICLE_TEXTS.every((key) => typeof value[key] === 'string');
  return isWhole ? value : undefined;
};
const ARTICLE_TEXTS = ['supplier', 'sku', 'name', 'unit', 'currency'];

/** The parts of the company file by their names there. */
export const STORED_COMPANY = {
  priceBook: record({ suppliers: list(supplier), items: list(article) }, () => ({
    suppliers: [],
    items: [],
  })),
  memory: storedMemory,
  kp: storedKp,
  costSettings: storedSettings,
  brand: record<CompanyBrand>({
    ...each(text, 'name', 'legal', 'inn', 'kpp', 'ogrn', 'address', 'director', 'directorPost', 'bik'),
    ...each(text, 'account', 'bank', 'phone', 'email', 'site', 'logo', 'kpFolder', 'country', 'currency'),
    photos: list(record(each(text, 'src', 'caption'), () => ({ src: undefined, caption: '' }))),
    facts: list(texts('big', 'title', 'text')),
    person: record<CompanyPerson>(each(text, 'name', 'position', 'phone', 'email')),
  }),
};
