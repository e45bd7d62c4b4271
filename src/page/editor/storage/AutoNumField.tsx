import type { StorageSettings } from '../../../core/records.ts';
import { NumberField } from '../../kit/fields/NumberField.tsx';

/** Settings that the kind of storage, the load unit or the product fill while nobody typed them. */
export type AutoSetting = Exclude<
  keyof StorageSettings,
  'kind' | 'unit' | 'along' | 'fillPct' | 'massManual' | 'tareManual'
>;

export interface AutoNumFieldProps {
  name: AutoSetting;
  storage: StorageSettings;
  edit: (change: { [name in AutoSetting]?: number | undefined }) => void;
  label: string;
  unit?: string | undefined;
  hint?: string | undefined;
  /** What is shown, and how a typed number is stored. */
  value: number;
  toStored: (value: number) => number;
}

/** A number of the layout that the program knows as long as the engineer does not say otherwise. */
export function AutoNumField({ name, storage, edit, toStored, ...field }: AutoNumFieldProps) {
  return (
    <NumberField
      {...field}
      auto={storage[name] === undefined}
      onAuto={() => edit({ [name]: undefined })}
      onChange={(value) => edit({ [name]: toStored(value) })}
    />
  );
}
