import { BUILD_RANGES } from '../../../core/construction/buildSettings.ts';
import { NumberField, type NumberFieldProps } from '../../kit/fields/NumberField.tsx';
import type { BuildPart } from './buildPart.ts';

interface BuildNumberProps extends Omit<NumberFieldProps, 'value' | 'onChange' | 'range' | 'part'> {
  part: BuildPart;
  name: keyof typeof BUILD_RANGES;
}

/** A setting that is just a number. */
export function BuildNumber({ part: { build, set }, name, ...field }: BuildNumberProps) {
  return (
    <NumberField
      {...field}
      range={BUILD_RANGES[name]}
      value={build[name] ?? Number.NaN}
      onChange={(value) => set({ [name]: value })}
    />
  );
}
