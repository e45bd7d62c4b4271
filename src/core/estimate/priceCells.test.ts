import { expect, it } from 'vitest';
import { currencyStated, isOfOtherMoney, parsePrice, unitIn, vatIn } from './priceCells.ts';

it.each([
  ['2 000,5 руб', 2000.5],
  ['12 500,00 руб.', 12_500],
  ['3,150.00', 3150],
  ['1.250,00 ₽', 1250],
  ['1.234,5', 1234.5],
  ['12.500', 12.5],
  ['€ 99', 99],
  ['3 150 р.', 3150],
  ['3150 руб./шт', 3150],
  ['3150 руб. за 1 кв. м', 3150],
  ['1500 рублей', 1500],
  ['3 150.-', 3150],
  ['3 150,-', 3150],
  ['3 150,00 руб. РФ', 3150],
  ["3'150.00 EUR", 3150],
  ['1 890,00 у.е. с НДС', 1890],
  ['1 890 руб. (без НДС)', 1890],
  [',5', 0.5],
  ['р.5', 5],
  ['от 3150', undefined],
  ['1000–1500', undefined],
  ['-5', undefined],
  ['R404A', undefined],
  ['по запросу', undefined],
  ['', undefined],
])('%s is %s', (text, value) => {
  expect(parsePrice(text)).toBe(value);
});

it.each([
  ['Цена с НДС', true],
  ['Цена, руб. (с учётом НДС 22 %)', true],
  ['Цена, в т. ч. НДС', true],
  ['Цена (НДС включён)', true],
  ['Цена с уч. НДС', true],
  ['НДС в том числе', true],
  ['Стоимость (вкл. НДС)', true],
  ['Цены указаны в том числе НДС 22%', true],
  ['Цена без НДС, руб.', false],
  ['Цена без учета НДС', false],
  ['Цена (НДС не включён)', false],
  ['Цена + НДС', false],
  ['Цены c НДС', true], // a Latin letter
  ['Цена с учётом 22 % НДС', true],
  ['НДС входит в стоимость', true],
  ['Prices: EUR, VAT included', true],
  ['Prices: EUR, VAT excluded', false],
  ['Не облагается НДС', false],
  ['Без налога (НДС)', false],
  ['EUR, tax included', true],
  ['НДС в цены не включён', false],
  ['Цены с НДС не включают доставку', true],
  ['Цены без НДС (с НДС дороже на 22 %)', false],
  ['К ценам добавляется НДС', false],
  ['НДС (налог на добавленную стоимость) учтён', true],
  ['VAT is not included', false],
  ['Preise zzgl. gesetzlicher MwSt.', false],
  ['Prezzi IVA inclusa', true],
  ['Fiyatlara KDV dahil değildir', false],
  ['Работаем с НДС и без НДС', undefined],
  ['Прайс НДС', undefined],
  ['Цена', undefined],
])('"%s" has the tax in it: %s', (title, isIn) => {
  expect(vatIn(title)).toBe(isIn);
});

it.each([
  ['3150 руб./м2', 'м2'],
  ['Цена за 1 кв. м с НДС, руб.', 'кв. м'],
  ['Цена за 1 м.п. в рублях', 'м.п.'],
  ['Цена за 100 шт., руб.', '100 шт.'],
  ['Цена за м2,руб.', 'м2'],
  ['Цена за 0,5 л,руб.', '0,5 л'],
  ['Цена с НДС/без НДС', undefined],
  ['Цена 80 мм, руб.', undefined],
  ['Цена за упаковку, руб.', 'упаковку'],
])('"%s" is for one %s', (text, unit) => {
  expect(unitIn(text)).toBe(unit);
});

it.each([
  ['Все цены указаны в евро с НДС, доставка 500 руб.', 'EUR'],
  ['Прайс-лист ООО "Евро-Холод" в долларах США', 'USD'],
  ['Прайс USD 2026', 'USD'],
  ['Импорт (EUR)', 'EUR'],
  ['Цены в у.е. (1 у.е. = 1 USD по курсу ЦБ + 2 %)', 'USD'],
  ['Цены в у.е. (1 у.е. = 105 руб.)', undefined],
  ['Цены действительны при курсе не выше 105 руб./евро', undefined],
  ['Цены с НДС, могут быть изменены при изменении курса доллара или евро', undefined],
  ['Цены действительны 5 дней, оплата в рублях', undefined],
  ['Цены действительны при заказе от 1 000 EUR', undefined],
  ['ООО "Евро"', undefined],
  ['Terms: FOB Ningbo, US Dollars, 30% deposit', 'USD'],
  ['Prices are Euro, transport not included', 'EUR'],
  ['Above are RMB prices', 'CNY'],
  ['Alle Preise in Euro zzgl. MwSt.', 'EUR'],
  ['ИП Орлов П. Р., УСН', undefined],
  ['Стоимость указана в €', 'EUR'],
  ['Стоимость доставки — в рублях', undefined],
  ['Аванс 30 % (в рублях по курсу ЦБ на день оплаты)', undefined],
  ['Insurance: 0.5 % of the value in USD', undefined],
  ['Прайс составлен в условных единицах. 1 у.е. = 1 евро', 'EUR'],
  ['Цены в белорусских рублях', undefined],
  ['Прайс Евро Холод', undefined],
  ['Bank account in USD', undefined],
  ['Commerzbank, IBAN DE89 3704 0044 (EUR)', undefined],
  ['Принимаем рубли, доллары, евро', undefined],
  ['E-mail: euro2000@holod.ru, сайт: euro.ru', undefined],
  ['Замки - евро цилиндр', undefined],
  ['Агрегаты, евро без НДС', 'EUR'],
  ['Цены на импорт в евро, на остальное в рублях', undefined],
  ['Цены в евро, в рублях по курсу ЦБ на день оплаты', 'EUR'],
])('"%s" states the currency %s', (text, currency) => {
  expect(currencyStated(text)?.currency).toBe(currency);
});

it.each([
  ['Оплата в рублях по курсу ЦБ', true, false],
  ['Цены действительны при курсе не выше 105 руб./евро', false, false],
  ['Курс: 1 EUR = 98,5 руб.', true, false],
  ['Принимаем рубли, доллары, евро', true, true],
  ['Возможна оплата в юанях', true, true],
  ['Доставка 500 руб.', false, true],
  ['Оплата в рублях', false, false],
  ['Фильтры (silica gel)', false, false],
  ['Компания Евро Холод', false, false],
  ['Invoices of GBP 500 and more', true, true],
])('"%s" speaks of another currency than roubles: %s, than dollars: %s', (text, thanRoubles, thanDollars) => {
  expect(isOfOtherMoney(text, new Set(['RUB']))).toBe(thanRoubles);
  expect(isOfOtherMoney(text, new Set(['USD']))).toBe(thanDollars);
});
