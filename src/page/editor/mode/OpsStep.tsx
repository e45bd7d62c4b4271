import { autoAirChanges } from '../../../core/loads/airExchange.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import type { ChamberInput, InternalLoads, OperationsInput } from '../../../core/records.ts';
import { DEFAULT_OPERATIONS } from '../../../core/room/defaults.ts';
import { roomVolume } from '../../../core/room/roof.ts';
import { numFixed } from '../../../core/text/numbers.ts';
import { FieldSection } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { Note } from '../../kit/Note.tsx';
import type { EditorProps } from '../editor.ts';
import type { RoomInputProps } from '../roomInput.ts';

/** The step "Эксплуатация" of a room: who works there, when, and how often the air is changed. */
export function OpsStep({ editor }: EditorProps) {
  const room = { input: editor.room.input, update: editor.editRoom };
  return (
    <>
      {isModern(room.input) && <Shift {...room} />}
      <PeopleAndLight {...room} />
      <AirExchange {...room} />
    </>
  );
}

/** Changes the working pattern. The record is stored whole: what it leaves out counts as usual. */
function setOperations(input: ChamberInput, change: Partial<OperationsInput>): void {
  input.operations = { ...DEFAULT_OPERATIONS, ...input.operations, ...change };
}

function isModern({ method = 'modern' }: ChamberInput): boolean {
  return method === 'modern';
}

function Shift({ input, update }: RoomInputProps) {
  const { shiftHours, productInflowHours } = input.operations ?? DEFAULT_OPERATIONS;
  return (
    <FieldSection title="Смена и приёмка">
      <NumberField
        label="Рабочая смена"
        unit="ч"
        value={shiftHours}
        onChange={(hours) => update((room) => setOperations(room, { shiftHours: Math.max(1, hours) }))}
      />
      <NumberField
        label="Приёмка суточного объёма за"
        unit="ч"
        value={productInflowHours}
        onChange={(hours) =>
          update((room) => setOperations(room, { productInflowHours: Math.max(1, hours) }))
        }
      />
      <Note>
        Для пиковой нагрузки: в смену открывается дверь, работают люди, свет и погрузчики; продукт поступает
        за время приёмки.
      </Note>
    </FieldSection>
  );
}

const INTERNAL = [
  { name: 'lightingWPerM2', label: 'Освещение', unit: 'Вт/м²' },
  { name: 'lightingHours', label: 'Часы освещения', unit: 'ч/сут' },
  { name: 'people', label: 'Персонал', unit: 'чел.' },
  { name: 'forkliftKw', label: 'Мощность ПТС', unit: 'кВт' },
] as const satisfies readonly { name: keyof InternalLoads; label: string; unit: string }[];

function PeopleAndLight({ input, update }: RoomInputProps) {
  const { forkliftHours } = input.operations ?? DEFAULT_OPERATIONS;
  return (
    <FieldSection title="Люди, свет, погрузчики">
      {INTERNAL.map(({ name, label, unit }) => (
        <NumberField
          key={name}
          label={label}
          unit={unit}
          range={fieldRange(`internal.${name}`)}
          value={input.internal[name]}
          onChange={(value) => update((room) => Object.assign(room.internal, { [name]: value }))}
        />
      ))}
      {isModern(input) && (
        <NumberField
          label="Работа ПТС в камере"
          unit="ч/сут"
          range={[0, 24]}
          value={forkliftHours}
          onChange={(hours) => update((room) => setOperations(room, { forkliftHours: hours }))}
        />
      )}
    </FieldSection>
  );
}

function AirExchange({ input, update }: RoomInputProps) {
  const byVolume = autoAirChanges(roomVolume(input));
  return (
    <FieldSection title="Воздухообмен">
      <NumberField
        label="Кратность"
        unit="1/сут"
        value={input.ventilation.airChangesPerDay ?? Number.NaN}
        emptyValue={Number.NaN}
        onChange={(changes) =>
          update(({ ventilation }) => {
            if (changes > 0) ventilation.airChangesPerDay = changes;
            else delete ventilation.airChangesPerDay;
          })
        }
      />
      <Note>Пустое поле — по объёму камеры: 70/√V = {numFixed(byVolume, 1)} в сутки.</Note>
    </FieldSection>
  );
}
