import { catalogByKey } from '../../../core/data/catalog.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { Note } from '../../kit/Note.tsx';
import { heatText } from './processing.ts';
import type { ProductProps } from './productProps.ts';
import { SubHeading } from './SubHeading.tsx';

/** Properties in the order of their fields. */
const PROPERTIES = [
  { name: 'cpAbove', label: 'cp до замерзания', unit: 'кДж/(кг·К)' },
  { name: 'cpBelow', label: 'cp после замерзания', unit: 'кДж/(кг·К)' },
  { name: 'latent', label: 'Скрытая теплота замерзания', unit: 'кДж/кг' },
  { name: 'tFreeze', label: 'Криоскопическая t', unit: '°C' },
] as const;

/** What a kilogram of the product gives off, and from which figures. */
export function ThermalProperties({ input, load, change }: ProductProps) {
  const known = catalogByKey.get(load.key);
  const isChanged = known && PROPERTIES.some(({ name }) => load[name] !== known[name]);
  const reset = () => {
    const { cpAbove, cpBelow, latent, tFreeze } = known!;
    change({ cpAbove, cpBelow, latent, tFreeze });
  };
  return (
    <>
      <SubHeading
        title="Теплофизические свойства"
        about={known && `из справочника: ${known.thermoSource}`}
        action={isChanged && <LinkButton onClick={reset}>вернуть из справочника</LinkButton>}
      />
      {PROPERTIES.map(({ name, label, unit }) => (
        <NumberField
          key={name}
          label={label}
          unit={unit}
          value={load[name]}
          onChange={(value) => change({ [name]: value })}
        />
      ))}
      <Note>{heatText(load, input.mode)}</Note>
    </>
  );
}
