import { useState } from 'react';
import {
  type CatalogProduct,
  catalogByKey,
  catalogGroups,
  catalogProducts,
} from '../../../core/data/catalog.ts';
import { productsLike } from '../../../core/project/edits/findProduct.ts';
import { chooseProduct } from '../../../core/project/edits/regimeSetters.ts';
import { productOf } from '../../../core/project/edits/usualValues.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { TextField } from '../../kit/fields/TextField.tsx';
import { Icon } from '../../kit/Icon.tsx';
import { Note } from '../../kit/Note.tsx';
import { Chip } from '../Chip.tsx';
import type { RoomInputProps } from '../roomInput.ts';
import styles from './ProductPicker.module.css';

/** Most rooms are built for one of these. */
const FREQUENT_PRODUCTS = [
  'usda:apple',
  'usda:potato',
  'usda:carrot',
  'usda:cabbage',
  'usda:onion',
  'usda:grape-table',
  'tbal:Говядина постная',
  'tbal:Свинина',
  'tbal:Рыба постная',
  'tbal:Молоко',
  'tbal:Сыры',
  'tbal:Мороженое',
  'tbal:Пельмени',
].flatMap((key) => catalogByKey.get(key) ?? []);

/** The product of the room: one of the usual ones, or found by name or category. */
export function ProductPicker({ input, update }: RoomInputProps) {
  const current = productOf(input);
  const [search, setSearch] = useState('');
  const [byGroup, setByGroup] = useState(false);
  const [group, setGroup] = useState(current?.group ?? catalogGroups[0]!);
  const isSearching = search.trim() !== '';
  const isRare = current && !FREQUENT_PRODUCTS.includes(current);
  const found = isSearching
    ? productsLike(search)
    : catalogProducts.filter((product) => product.group === group);

  const choose = ({ key }: CatalogProduct) => update((room) => chooseProduct(room, key));
  const chip = (product: CatalogProduct) => (
    <Chip key={product.key} on={product === current} onClick={() => choose(product)}>
      {product.nameRu}
    </Chip>
  );

  return (
    <FieldSection title="Продукт">
      <FieldStack>
        <TextField
          label="Поиск по всем продуктам"
          type="search"
          placeholder="например, черешня или cherry"
          value={search}
          onChange={setSearch}
          onKeyDown={({ key }) => {
            if (key === 'Enter' && isSearching && found[0]) choose(found[0]);
          }}
        />
      </FieldStack>
      {!isSearching && (
        <>
          <fieldset aria-label="Частые продукты" className={styles.frequent}>
            {isRare && chip(current)}
            {FREQUENT_PRODUCTS.map(chip)}
          </fieldset>
          <button
            type="button"
            className={styles.toggle}
            aria-expanded={byGroup}
            onClick={() => setByGroup(!byGroup)}
          >
            <Icon name={byGroup ? 'down' : 'right'} size={14} /> Все продукты по категориям
          </button>
        </>
      )}
      {!isSearching && byGroup && (
        <SelectField
          label="Категория"
          value={group}
          options={catalogGroups.map((name) => ({
            value: name,
            title: `${name} (${catalogProducts.filter((product) => product.group === name).length})`,
          }))}
          onChange={setGroup}
        />
      )}
      {(isSearching || byGroup) &&
        (found.length > 0 ? (
          <fieldset aria-label="Продукты" className={styles.found}>
            {found.map((product) => (
              <button
                key={product.key}
                type="button"
                className={styles.product}
                aria-pressed={product === current}
                onClick={() => choose(product)}
              >
                {product.nameRu}
                {isSearching && <small>{product.group}</small>}
              </button>
            ))}
          </fieldset>
        ) : (
          <Note>Ничего не найдено.</Note>
        ))}
    </FieldSection>
  );
}
