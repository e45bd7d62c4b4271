import type { StackKindId } from '../../../core/records.ts';
import { placeWord, resolveStorage } from '../../../core/storage/stackKinds.ts';
import { setStorage } from '../../../core/storage/storageEdits.ts';
import type { StorageLayout } from '../../../core/storage/storageLayout.ts';
import { clamp, roundTo } from '../../../core/text/numbers.ts';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { AutoNumField } from './AutoNumField.tsx';
import type { LayoutProps } from './layoutProps.ts';

/** What is asked of every way to store: how high, how much a place, how wide the aisle, how full. */
export function MainFields({ update, storage, layout }: LayoutProps) {
  const { kind, maxTiers } = resolveStorage(storage);
  const edit = (change: Parameters<typeof setStorage>[1]) => update((room) => setStorage(room, change));
  const field = { storage, edit };
  return (
    <>
      {kind.id === 'bulk' && (
        <NumberField
          label="Высота насыпи"
          unit="м"
          hint="Картофель — до 4–5 м при активной вентиляции, лук и корнеплоды — 2,5–3,5 м"
          value={roundTo(layout.stackH, 0.01)}
          onChange={(m) => edit({ pileMm: roundTo(m * 1000, 1), kgPerUnit: undefined })}
        />
      )}
      {kind.id !== 'bulk' && kind.id !== 'hanging' && (
        <AutoNumField
          {...field}
          name="maxTiers"
          label="Ярусов не больше"
          hint={
            kind.maxTiers ? 'Ярусов стеллажа' : 'Сколько мест можно ставить друг на друга (прочность тары)'
          }
          value={maxTiers}
          toStored={(tiers) => Math.max(1, roundTo(tiers, 1))}
        />
      )}
      <AutoNumField
        {...field}
        name="kgPerUnit"
        hint="По умолчанию — норма загрузки продукта на полезный объём тары"
        {...loadField(kind.id, layout)}
      />
      <AutoNumField
        {...field}
        name="aisleMm"
        label="Проход под погрузчик"
        unit="м"
        hint="0 — плотно, без проходов (загрузка от дальней стены к двери). Ричтрак 2,8–3,0 м, вилочный погрузчик 3,5–4,0 м, штабелёр 2,2–2,5 м, ручная тележка 1,0–1,5 м"
        value={roundTo(layout.aisleM, 0.01)}
        toStored={(m) => Math.max(0, roundTo(m * 1000, 1))}
      />
      <NumberField
        label="Загрузка камеры"
        unit="%"
        hint="Доля вместимости на хранении — масса на хранении в расчёте"
        value={storage.fillPct ?? 100}
        onChange={(pct) => edit({ fillPct: clamp(pct, 0, 100) })}
      />
    </>
  );
}

/** The product of a place, in the words of the way to store. */
function loadField(kind: StackKindId, { kgPerUnit, sizeU }: StorageLayout) {
  const kg = { value: kgPerUnit, toStored: (value: number) => Math.max(0, value) };
  if (kind === 'bulk') return { ...kg, label: 'Продукта на м² пола', unit: 'кг' };
  if (kind !== 'hanging') {
    return { ...kg, label: `Продукта в одном месте (${placeWord(1, kind)})`, unit: 'кг' };
  }
  // A place of track may be longer or shorter than a metre.
  return {
    label: 'Загрузка пути',
    unit: 'кг/м',
    value: roundTo(kgPerUnit / sizeU, 0.1),
    toStored: (value: number) => Math.max(0, value * sizeU),
  };
}
