import { Tabs } from '@base-ui/react/tabs';
import { COOLER_BRANDS, type CoolerBrand } from '../../../../core/coolers/coolerCatalog.ts';
import type { CoolerKind } from '../../../../core/data/coolerModels.ts';
import { tip } from '../../../kit/tip.ts';
import styles from './CoolerPicker.module.css';
import { modelsOf } from './modelChoice.ts';

export interface BrandTabsProps {
  on: string;
  /** Type of the models that are counted; absent: no catalogue has the type. */
  kind: CoolerKind | undefined;
  onBrand: (name: string) => void;
}

/** The makers, each with the number of its models that could be meant. */
export function BrandTabs({ on, kind, onBrand }: BrandTabsProps) {
  return (
    <Tabs.Root value={on} onValueChange={onBrand}>
      <Tabs.List className={styles.brands} aria-label="Производители">
        {COOLER_BRANDS.map((brand) => (
          <Tabs.Tab
            key={brand.name}
            value={brand.name}
            disabled={!brand.available}
            className={styles.brand}
            {...tip(brand.note)}
          >
            {brand.name}
            <small>{countText(brand, kind)}</small>
          </Tabs.Tab>
        ))}
      </Tabs.List>
    </Tabs.Root>
  );
}

function countText({ name, available }: CoolerBrand, kind: CoolerKind | undefined): string {
  if (!available) return 'нет данных';
  const n = modelsOf(name, kind).length;
  return n > 0 ? `${n} мод.` : 'нет такого типа';
}
