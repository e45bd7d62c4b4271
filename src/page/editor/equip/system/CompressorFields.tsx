/*
 * Lets the user set the compressor type, the maker and the number of compressors in the unit. The
 * values shown come from the calculated design, and each change goes through `choose`, which
 * builds the new stored choice from `stored` and hands it to `set`. The design passed in
 * afterwards is what the fields show next.
 */
import type { CompressorChoice, CompressorType } from '../../../../core/records.ts';
import { MOST_COMPRESSORS } from '../../../../core/refrigeration/equipment.ts';
import {
  BRANDS,
  COMPRESSOR_TYPE_TITLES,
  DEFAULT_BRAND,
} from '../../../../core/refrigeration/unit/compressors.ts';
import { classes } from '../../../kit/classes.ts';
import { FieldStack } from '../../../kit/fields/Field.tsx';
import { NumberField } from '../../../kit/fields/NumberField.tsx';
import { SelectField } from '../../../kit/fields/SelectField.tsx';
import { compressorChoice, wholeWithin } from '../equipEdits.ts';
import styles from '../Specification.module.css';
import { makerOf } from './compressorDuty.ts';
import type { SystemPartProps } from './systemPartProps.ts';

/** What the table of models below shows: of which type and maker, and for how many compressors. */
export function CompressorFields({
  stored,
  system,
  set,
}: Pick<SystemPartProps, 'stored' | 'system' | 'set'>) {
  const { unit } = system.design;
  // The type also selects the list of makers, since `BRANDS` is keyed by it. That is why a change
  // of type stores `DEFAULT_BRAND` for the new type along with it: the old maker may not be in the
  // new list.
  const { type, count } = unit;
  // Takes only the fields that change; the typed count is first passed through `wholeWithin` with
  // `MOST_COMPRESSORS` as its bound.
  const choose = (change: CompressorChoice) => set(compressorChoice(stored, change));
  return (
    <FieldStack className={classes(styles.choices, styles.inRow)}>
      <SelectField<CompressorType>
        label="Тип"
        value={type}
        options={COMPRESSOR_TYPE_TITLES.map(({ id, title }) => ({ value: id, title }))}
        onChange={(id) => choose({ type: id, brand: DEFAULT_BRAND[id] })}
      />
      <SelectField
        label="Производитель"
        value={makerOf(unit).name}
        options={BRANDS[type].map(({ name, available }) => ({
          value: name,
          title: available ? name : `${name} — нет таблиц`,
        }))}
        onChange={(brand) => choose({ brand })}
      />
      <NumberField
        label="Компрессоров в агрегате"
        unit="шт"
        value={count}
        onChange={(typed) => choose({ count: wholeWithin(typed, MOST_COMPRESSORS) })}
      />
    </FieldStack>
  );
}
