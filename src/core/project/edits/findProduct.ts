// The product that somebody names.
import { type CatalogProduct, catalogByKey, catalogProducts } from '../../data/catalog.ts';
import { searchKey } from '../../text/words.ts';

/** How many products a refusal lists. */
const LISTED = 12;

/**
 * The product by its key, by its whole name, or by a part of it that no other name has; else an error with what to do.
 */
export function findProduct(query: string): CatalogProduct {
  const byKey = catalogByKey.get(query.trim());
  if (byKey) return byKey;
  const matches = productsLike(query);
  const [first] = matches;
  if (!first) throw new Error(`Продукта «${query}» нет в справочнике. ${wayOn(query)}`);
  if (matches.length === 1 || isCalled(first, query)) return first;
  const list = matches.slice(0, LISTED).map(({ key, nameRu }) => `«${nameRu}» (${key})`);
  const more = matches.length > LISTED ? '…' : '';
  throw new Error(
    `Под «${query}» подходит несколько продуктов: ${list.join(', ')}${more}. Укажите точнее (можно ключ).`,
  );
}

/** The products with the text in one of their names, Russian or English; the one that is called just so comes first. */
export function productsLike(text: string): CatalogProduct[] {
  const wanted = searchKey(text);
  return catalogProducts
    .filter(({ nameRu, otherNames = [], usda }) =>
      [nameRu, ...otherNames, usda?.nameEn ?? ''].some((name) => searchKey(name).includes(wanted)),
    )
    .sort((a, b) => Number(isCalled(b, text)) - Number(isCalled(a, text)));
}

function isCalled({ nameRu }: CatalogProduct, text: string): boolean {
  return searchKey(nameRu) === searchKey(text);
}

// ---------------------------------------------------------------- names that the catalogue does not have

/** Two words are alike when this many of their first letters are equal; of a short word all but its ending. */
const ALIKE = 4;

/**
 * What to write instead: the products called most like the query, "Картофель" for "картошка" and all meat for "мясо";
 * else the groups there are.
 */
function wayOn(query: string): string {
  const wanted = wordsOf(query);
  const counted = catalogProducts.map((product) => {
    const names = wordsOf([product.nameRu, product.group, ...(product.otherNames ?? [])].join(' '));
    return { product, alike: wanted.filter((word) => names.some((name) => isAlike(word, name))).length };
  });
  const most = Math.max(...counted.map(({ alike }) => alike));
  if (most === 0) {
    const groups = new Set(catalogProducts.map(({ group }) => group));
    return `Уточните название. Группы справочника: ${[...groups].join(', ')}.`;
  }
  const nearest = counted.filter(({ alike }) => alike === most);
  return `Ближайшие: ${nearest.map(({ product }) => `«${product.nameRu}»`).join(', ')}. Укажите один из них.`;
}

function isAlike(word: string, name: string): boolean {
  return name.startsWith(word.slice(0, Math.min(ALIKE, word.length - 1)));
}

function wordsOf(text: string): string[] {
  return searchKey(text).match(/\p{L}{3,}/gu) ?? [];
}
