import { PURPOSES } from '../../../core/coolers/purposes.ts';
import { fieldRange } from '../../../core/project/edits/fieldTable.ts';
import { setHumidity, setPurpose } from '../../../core/project/edits/regimeSetters.ts';
import type { PurposeId } from '../../../core/records.ts';
import { purposeIn } from '../../../core/room/purpose.ts';
import { LinkButton } from '../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../kit/fields/Field.tsx';
import { NumberField } from '../../kit/fields/NumberField.tsx';
import { SelectField } from '../../kit/fields/SelectField.tsx';
import { Remark } from '../Remark.tsx';
import { RoomTemperature } from '../RoomTemperature.tsx';
import type { RoomInputProps } from '../roomInput.ts';
import { degrees, regimeChecks } from './regimeChecks.ts';

/** What the room is for, the air in it, and whether the two suit each other and the product. */
export function PurposeRegime({ input, update }: RoomInputProps) {
  const { room, runHours, safetyFactor } = input;
  return (
    <FieldSection title="Назначение и режим">
      <FieldStack>
        <SelectField<PurposeId>
          label="Назначение"
          hint="Назначение задаёт тип воздухоохладителей, оттайку и нормы (шаг «Воздухоохладители»)"
          value={purposeIn(input)}
          options={PURPOSES.filter(({ id }) => id !== 'none').map(({ id, title, t }) => ({
            value: id,
            title: t ? `${title} (${degrees(t)})` : title,
          }))}
          onChange={(purpose) => update((changed) => setPurpose(changed, purpose))}
        />
      </FieldStack>
      <RoomTemperature label="Температура воздуха" input={input} update={update} />
      <NumberField
        label="Влажность"
        unit="%"
        range={fieldRange('room.rhRoom')}
        value={room.rhRoom}
        onChange={(rh) => update((changed) => setHumidity(changed, rh))}
      />
      <NumberField
        label="Работа оборудования"
        unit="ч/сут"
        hint="Обычно 16–20 ч/сут: остальное время — оттайка и запас"
        range={fieldRange('runHours')}
        value={runHours}
        onChange={(hours) => update((changed) => Object.assign(changed, { runHours: hours }))}
      />
      <NumberField
        label="Коэффициент запаса"
        hint="Множитель к суммарным теплопритокам"
        range={fieldRange('safetyFactor')}
        value={safetyFactor}
        onChange={(factor) => update((changed) => Object.assign(changed, { safetyFactor: factor }))}
      />
      <RegimeChecks input={input} update={update} />
    </FieldSection>
  );
}

/** Whether purpose, air and product suit each other, with what mends it a click away. */
function RegimeChecks({ input, update }: RoomInputProps) {
  return regimeChecks(input).map(({ ok, says }) => (
    <Remark key={String(says[0])} kind={ok ? 'ok' : 'warn'}>
      {says.map((part) =>
        typeof part === 'string' ? (
          part
        ) : (
          <LinkButton key={part.text} onClick={() => update(part.apply)}>
            {part.text}
          </LinkButton>
        ),
      )}
    </Remark>
  ));
}
