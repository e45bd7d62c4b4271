// Prints the product catalogue or localities to be read by eye:
//   npx node tools/look/printCatalog.ts            all products with regimes, properties and sources
//   npx node tools/look/printCatalog.ts advice     what the user reads about each kind of produce
//   npx node tools/look/printCatalog.ts Тверь …    the climate of these localities
import { type CatalogProduct, catalogGroups, catalogProducts } from '../../src/core/data/catalog.ts';
import { findCity } from '../../src/core/data/ru/climate.ts';
import { produceRangeText, respirationHeatWPerT, storageAdvice } from '../../src/core/data/usda/produce.ts';
import { num } from '../../src/core/text/numbers.ts';

const names = process.argv.slice(2);
if (names[0] === 'advice') printAdvice();
else if (names.length > 0) for (const name of names) console.log(name, findCity(name) ?? 'не найден');
else printProducts();

function printProducts(): void {
  for (const group of catalogGroups) {
    console.log(`\n${group}`);
    for (const product of catalogProducts) if (product.group === group) console.log(productLine(product));
  }
}

function productLine(product: CatalogProduct): string {
  const { nameRu, regime, frozenT, tFreeze, cpAbove, cpBelow, latent, thermoSource } = product;
  const breath = product.respirationCurve
    ? [0, 5, 15].map((t) => respirationHeatWPerT(product.respirationCurve!, t, tFreeze))
    : undefined;
  return [
    nameRu.slice(0, 36).padEnd(36),
    (regime
      ? `${num(regime.t, 1)} ${regime.range ? `(${produceRangeText(regime.range, ')')}` : ''}`
      : '—'
    ).padEnd(17),
    (regime?.rh === undefined ? '—' : `${regime.rh} %`).padEnd(5),
    (frozenT === undefined ? '' : `замор. ${frozenT}`).padEnd(11),
    `tзам ${num(tFreeze, 1)}`.padEnd(10),
    `cp ${num(cpAbove, 2)}/${num(cpBelow, 2)} L ${num(latent)}`.padEnd(22),
    `Вт/т ${row(breath)} | ${row(product.respirationTbal)}`.padEnd(36),
    `${regime?.source ?? ''}; ${thermoSource.replace(/ \(влаго.*/, '')}`,
  ].join(' ');
}

function row(values: readonly number[] | undefined): string {
  return values ? values.map((value) => num(value)).join(' ') : '—';
}

function printAdvice(): void {
  for (const { nameRu, usda } of catalogProducts) {
    if (usda)
      console.log(`\n${nameRu} (${usda.nameEn}, с. ${usda.page})\n  ${storageAdvice(usda).join('\n  ')}`);
  }
}
