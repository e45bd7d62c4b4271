import { useState } from 'react';
import { catalogByKey } from '../../../core/data/catalog.ts';
import {
  LOADING_KINDS,
  type LoadingKind,
  type LoadingOptions,
  storedMass,
} from '../../../core/storage/loading.ts';
import { num, roundTo } from '../../../core/text/numbers.ts';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { optionsOf, SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import type { ProductProps } from './productProps.ts';
import { SubHeading } from './SubHeading.tsx';

/** What a full room would hold, by its floor; nothing of it is stored but the mass that is taken over. */
export function FullLoad({ input, load, change }: ProductProps) {
  const [options, setOptions] = useState<LoadingOptions>({ kind: 'pallets' });
  const { kind } = options;
  const method = input.method ?? 'modern';
  const group = catalogByKey.get(load.key)?.group ?? 'Прочие';
  const room = { ...input.room, takenM2: input.inner?.floorM2 };
  const full = storedMass(room, { name: load.name, group }, options, method);
  const isTyped = Object.keys(options).length > 1;
  /** What the estimate knows by itself as long as nobody types it. */
  const number = (name: Exclude<keyof LoadingOptions, 'kind'>, value: number, most: number) => ({
    value,
    range: [0, most] as const,
    auto: options[name] === undefined,
    onAuto: () => {
      const { [name]: _, ...others } = options;
      setOptions(others);
    },
    onChange: (typed: number) => setOptions({ ...options, [name]: typed }),
  });
  return (
    <>
      <SubHeading
        title="Полная загрузка камеры"
        about={
          method === 'tbal'
            ? 'как в TBAL: F·0,84·hшт·ρ'
            : 'F·βF·hшт·ρ, βF учитывает проходы и отступы (СНиП 2.11.02 / СП 109)'
        }
      />
      <FieldStack>
        <SelectField<LoadingKind>
          label="Способ хранения"
          value={kind}
          options={optionsOf(LOADING_KINDS)}
          onChange={(next) => {
            const { stackHeight } = options;
            setOptions({ kind: next, ...(stackHeight !== undefined && { stackHeight }) });
          }}
        />
      </FieldStack>
      {kind !== 'hanging' && (
        <NumberField label="Высота штабеля" unit="м" {...number('stackHeight', full.stackHeight, 30)} />
      )}
      <NumberField
        label={kind === 'hanging' ? 'Загрузка путей' : 'Плотность укладки'}
        unit={kind === 'hanging' ? 'кг/м²' : 'кг/м³'}
        {...number('density', full.density, 5000)}
      />
      <NumberField
        label="Коэффициент использования площади"
        {...number('areaFactor', roundTo(full.areaFactor, 0.01), 1)}
      />
      <Note>
        {full.formula} = {num(full.mass)} кг.{' '}
        {isTyped && <LinkButton onClick={() => setOptions({ kind })}>сбросить к нормам</LinkButton>}
      </Note>
      <Button onClick={() => change({ storedMass: roundTo(full.mass, 1) })}>
        Подставить {num(full.mass)} кг в массу на хранении
      </Button>
    </>
  );
}
