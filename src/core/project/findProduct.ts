// The product that somebody names.
import { type CatalogProduct, catalogByKey, catalogProducts } from '../data/catalog.ts';
import { searchKey } from '../text/words.ts';

/** How many products a refusal lists. */
const LISTED = 12;

/** By key, by its whole name, or by a part of it that no other name has; else an error with what to do. */
export function findProduct(query: string): CatalogProduct {
  const wanted = searchKey(query);
  const named =
    catalogByKey.get(query.trim()) ?? catalogProducts.find(({ nameRu }) => searchKey(nameRu) === wanted);
  if (named) return named;
  const matches = productsLike(query);
  const [only] = matches;
  if (!only) throw new Error(`Продукта «${query}» нет в справочнике. Уточните название.`);
  if (matches.length === 1) return only;
  const list = matches.slice(0, LISTED).map(({ key, nameRu }) => `«${nameRu}» (${key})`);
  const more = matches.length > LISTED ? '…' : '';
  throw new Error(
    `Под «${query}» подходит несколько продуктов: ${list.join(', ')}${more}. Укажите точнее (можно ключ).`,
  );
}

/** The products with the text in one of their names, Russian or English. */
export function productsLike(text: string): CatalogProduct[] {
  const wanted = searchKey(text);
  return catalogProducts.filter(({ nameRu, otherNames = [], usda }) =>
    [nameRu, ...otherNames, usda?.nameEn ?? ''].some((name) => searchKey(name).includes(wanted)),
  );
}
