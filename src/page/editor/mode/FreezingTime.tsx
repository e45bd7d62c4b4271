import { DEFAULT_GEOMETRY, heatTransferFromVelocity, SHAPE_TITLES } from '../../../core/loads/freezing.ts';
import type { ProductGeometry } from '../../../core/records.ts';
import { numFixed, roundTo } from '../../../core/text/numbers.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { optionsOf, SelectField } from '../../kit/fields/SelectField.tsx';
import { Note } from '../../kit/Note.tsx';
import { Remark } from '../Remark.tsx';
import { freezingCheck } from './processing.ts';
import type { ProductProps } from './productProps.ts';
import { SubHeading } from './SubHeading.tsx';

/** How long a batch takes to freeze through, by the shape of the product and the air around it. */
export function FreezingTime({ input, load, change }: ProductProps) {
  const stored = load.geometry ?? DEFAULT_GEOMETRY;
  const { h, ...geometry } = stored;
  const { shape, airVelocity } = geometry;
  const set = (values: Partial<ProductGeometry>) => change({ geometry: { ...stored, ...values } });
  const check = freezingCheck(load, input.room.tRoom);
  return (
    <>
      <SubHeading title="Оценка времени заморозки (Pham, ASHRAE)" />
      <FieldStack>
        <SelectField<ProductGeometry['shape']>
          label="Форма продукта"
          value={shape}
          options={optionsOf(SHAPE_TITLES)}
          onChange={(next) => set({ shape: next })}
        />
      </FieldStack>
      <NumberField
        label={shape === 'slab' ? 'Толщина' : 'Диаметр'}
        unit="мм"
        value={geometry.thicknessMm}
        onChange={(mm) => set({ thicknessMm: Math.max(1, mm) })}
      />
      <NumberField
        label="Скорость воздуха"
        unit="м/с"
        value={airVelocity}
        // A heat transfer that was typed belonged to the old speed.
        onChange={(speed) => change({ geometry: { ...geometry, airVelocity: speed } })}
      />
      <NumberField
        label="Теплоотдача h, Вт/(м²·К)"
        value={h ?? roundTo(heatTransferFromVelocity(airVelocity), 0.1)}
        auto={h === undefined}
        onAuto={() => change({ geometry })}
        onChange={(value) => set({ h: value })}
      />
      <NumberField
        label="Плотность"
        unit="кг/м³"
        value={geometry.density}
        onChange={(density) => set({ density })}
      />
      <NumberField
        label="λ замороженного"
        unit="Вт/(м·К)"
        value={geometry.kFrozen}
        onChange={(kFrozen) => set({ kFrozen })}
      />
      {check && (
        <Remark kind={check.ok ? 'ok' : 'warn'}>
          {check.text}{' '}
          {check.hours !== undefined && (
            <LinkButton onClick={() => change({ processHours: check.hours! })}>
              принять {numFixed(check.hours, 1)} ч
            </LinkButton>
          )}
        </Remark>
      )}
      <Note>
        Температура воздуха — в разделе «Назначение и режим» выше. Для шоковой заморозки обычно −30…−40 °C при
        3–6 м/с.
      </Note>
    </>
  );
}
