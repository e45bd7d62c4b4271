import { defrostFollowsCooler, fansFollowCooler } from '../../../core/coolers/settings.ts';
import type { DefrostInput, FansInput } from '../../../core/records.ts';
import { roundTo } from '../../../core/text/numbers.ts';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import type { RoomInputProps } from '../roomInput.ts';

/** What fans and defrost add to the heat balance: as the chosen coolers have it, or as typed here. */
export function FansAndDefrost(room: RoomInputProps) {
  return (
    <FieldSection title="Вентиляторы и оттайка в балансе">
      <Fans {...room} />
      <Defrost {...room} />
      <Note>
        Значения, которые сейчас идут в тепловой баланс. По подобранным ВО они пересчитываются сами (число и
        мощность вентиляторов, тип оттайки, ТЭНы); любая правка здесь — вручную, до галочки «по подобранным
        ВО». Оттайка: мощность ТЭНов × циклы × длительность / 24 × доля тепла в камеру (ASHRAE: обычно
        0,3–0,5).
      </Note>
    </FieldSection>
  );
}

function Fans({ input: { fans }, update }: RoomInputProps) {
  // The values shown come from the coolers while they follow them: an edit starts from what is seen.
  const set = (change: Partial<FansInput>) =>
    update((room) => {
      room.fans = { ...fans, manual: true, ...change };
    });
  return (
    <>
      <CheckBox
        label="Вентиляторы — по подобранным ВО"
        checked={fansFollowCooler(fans)}
        onChange={(follow) => set({ manual: !follow })}
      />
      <FieldStack>
        <SelectField<FansInput['method']>
          label="Вентиляторы воздухоохладителей"
          value={fans.method}
          options={[
            { value: 'detailed', title: 'По фактической мощности' },
            { value: 'percent', title: 'Процентом от ΣQ (как в TBAL)' },
          ]}
          onChange={(method) => set({ method })}
        />
      </FieldStack>
      {fans.method === 'percent' ? (
        <NumberField
          label="Доля от ΣQ"
          unit="%"
          value={fans.percent}
          onChange={(percent) => set({ percent })}
        />
      ) : (
        <>
          <NumberField
            label="Число вентиляторов"
            value={fans.count}
            onChange={(count) => set({ count: Math.max(0, roundTo(count, 1)) })}
          />
          <NumberField
            label="Мощность одного"
            unit="кВт"
            value={fans.powerKwEach}
            onChange={(powerKwEach) => set({ powerKwEach })}
          />
        </>
      )}
    </>
  );
}

const DEFROST = [
  { name: 'heaterKw', label: 'Мощность ТЭНов', unit: 'кВт' },
  { name: 'cyclesPerDay', label: 'Циклов', unit: 'в сутки' },
  { name: 'minutesPerCycle', label: 'Длительность', unit: 'мин' },
  { name: 'fractionToRoom', label: 'Доля тепла в камеру', unit: undefined },
] as const;

function Defrost({ input: { defrost }, update }: RoomInputProps) {
  const set = (change: Partial<DefrostInput>) =>
    update((room) => {
      room.defrost = { ...defrost, manual: true, ...change };
    });
  return (
    <>
      <CheckBox
        label="Оттайка — по подобранным ВО"
        checked={defrostFollowsCooler(defrost)}
        onChange={(follow) => set({ manual: !follow })}
      />
      <CheckBox
        label="Учитывать оттайку (в TBAL нет)"
        checked={defrost.enabled}
        onChange={(enabled) => set({ enabled })}
      />
      {defrost.enabled &&
        DEFROST.map(({ name, label, unit }) => (
          <NumberField
            key={name}
            label={label}
            unit={unit}
            value={defrost[name]}
            onChange={(value) => set({ [name]: value })}
          />
        ))}
    </>
  );
}
