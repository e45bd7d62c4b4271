import { packagingMaterials } from '../../../core/data/tbal/tables.ts';
import { setPackagingMass, setPackagingMaterial } from '../../../core/storage/packaging.ts';
import { storageLayout } from '../../../core/storage/storage.ts';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import type { RoomInputProps } from '../roomInput.ts';
import { SubHeading } from './SubHeading.tsx';

/** What the product is packed in: cooled with it, and counted with it. */
export function Packaging({ input, update }: RoomInputProps) {
  const { mode, packaging, storage } = input;
  const [first] = packaging;
  const follow = () =>
    update((room) => {
      delete room.storage?.tareManual;
    });
  // Some ways to store have no packaging of their own to offer.
  const byPlaces = (storageLayout(input)?.tareKg ?? 0) > 0;
  const choice = byPlaces ? { auto: !storage?.tareManual, onAuto: follow } : {};
  return (
    <>
      <SubHeading title="Тара" />
      <SelectField
        label="Материал тары"
        value={first?.material ?? ''}
        {...choice}
        options={[
          { value: '', title: 'Нет' },
          ...packagingMaterials.map(({ name }) => ({ value: name, title: name })),
        ]}
        onChange={(material) => update((room) => setPackagingMaterial(room, material))}
      />
      {first && (
        <NumberField
          label={mode === 'storage' ? 'Масса тары' : 'Масса тары в партии'}
          unit={mode === 'storage' ? 'кг/сут' : 'кг'}
          range={[0, 10_000_000]}
          value={first.mass}
          {...choice}
          onChange={(mass) => update((room) => setPackagingMass(room, mass))}
        />
      )}
    </>
  );
}
