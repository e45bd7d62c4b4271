import { DEFROSTS, defrostOf } from '../../../../core/coolers/purposes.ts';
import type { ResolvedCooler } from '../../../../core/coolers/settings.ts';
import type { CoolerSettings, DefrostKindId } from '../../../../core/records.ts';
import { lowerFirst } from '../../../../core/text/words.ts';
import { LinkButton } from '../../../kit/Button.tsx';
import { FieldSection, FieldStack } from '../../../kit/fields/Field.tsx';
import { optionsOf, SelectField } from '../../../kit/fields/SelectField.tsx';
import { Note } from '../../../kit/Note.tsx';
import type { CoolerPartProps } from '../equipEdits.ts';
import { ShownValue } from '../ShownValue.tsx';
import styles from '../Specification.module.css';

const COOLER_FAN_LABELS = { AC: 'AC (обычные)', EC: 'EC (с регулированием)' };
const COOLER_COATINGS = { al: 'алюминий', epoxy: 'алюминий с эпоксидным покрытием', cu: 'медь' };
const COOLER_CASINGS = { painted: 'окрашенная сталь', stainless: 'нержавеющая сталь' };

/** What the purpose of the room makes of its coolers, and what the engineer wants otherwise. */
export function CoolerExecution({
  input,
  dsg: { r },
  setS,
  onOpenRegime,
}: CoolerPartProps & { onOpenRegime: (() => void) | undefined }) {
  const { purpose, type, defrost, fans, coating, casing } = r;
  const byPurpose = defrostOf(purpose.defrost(input.room.tRoom))!;
  const own = defrostOf(input.equipment?.cooler?.defrost);
  const hint = 'Назначение и режим камеры задаются на шаге «Продукт и режим»';
  return (
    <FieldSection title="Назначение и исполнение">
      <FieldStack className={styles.choices}>
        <ShownValue
          label="Назначение помещения"
          hint={hint}
          action={
            onOpenRegime && (
              <LinkButton title={hint} onClick={onOpenRegime}>
                изменить
              </LinkButton>
            )
          }
        >
          {purpose.title}
          {purpose.t && ` (${purpose.t[0]}…${purpose.t[1]}\u00a0°C)`}
        </ShownValue>
        <SelectField<DefrostKindId | ''>
          label={`Оттайка${purposeSuffix(r, 'defrost')}`}
          value={own?.id ?? ''}
          options={[
            { value: '', title: `по назначению: ${lowerFirst(byPurpose.title)}` },
            ...DEFROSTS.map(({ id, title }) => ({ value: id, title })),
          ]}
          onChange={(id) => setS({ defrost: id || undefined })}
        />
        <SelectField
          label={`Вентиляторы${purposeSuffix(r, 'fans')}`}
          value={fans}
          options={optionsOf(COOLER_FAN_LABELS)}
          onChange={(value) => setS({ fans: value })}
        />
        <SelectField
          label="Ламели"
          value={coating}
          options={optionsOf(COOLER_COATINGS)}
          onChange={(value) => setS({ coating: value })}
        />
        <SelectField
          label="Корпус"
          value={casing}
          options={optionsOf(COOLER_CASINGS)}
          onChange={(value) => setS({ casing: value })}
        />
      </FieldStack>
      <Note>
        {purpose.note} {type.note} Оттайка: {defrost.note} Смена назначения (шаг «Продукт и режим») возвращает
        значения по умолчанию.
      </Note>
    </FieldSection>
  );
}

/** The words behind the name of a value that the engineer has not set. */
export function purposeSuffix({ manual }: ResolvedCooler, key: keyof CoolerSettings): string {
  return manual.has(key) ? '' : ' (по назначению)';
}
