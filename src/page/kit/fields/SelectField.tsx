/*
 * Draws a native select in the shared field frame, either bare or as a labelled row that passes
 * its error on to the control. The parent holds the value: a pick goes out through `onChange` and
 * stays only if the parent hands it back.
 */
import type { ComponentProps } from 'react';
import { classes } from '../classes.ts';
import { Icon } from '../Icon.tsx';
import fieldStyles from './Field.module.css';
import { type Choice, ChoiceMark, Field, type FieldFrameProps } from './Field.tsx';
import { FieldBox } from './FieldBox.tsx';
import styles from './SelectField.module.css';

export interface Option<Value extends string = string> {
  value: Value;
  title: string;
  disabled?: boolean | undefined;
}

/** Options under a heading. */
export interface OptionGroup<Value extends string = string> {
  /**
   * The presence of this key tells a group from a plain option. The heading is also the React key,
   * so it must be unique in the list.
   */
  group: string;
  options: readonly Option<Value>[];
}

/** The values of a table of titles, in its order. */
export function optionsOf<Value extends string>(titles: Readonly<Record<Value, string>>): Option<Value>[] {
  // Keys that look like whole numbers come first, in ascending order, whatever the table says:
  // `b`, `10`, `2` gives `2`, `10`, `b`.
  return (Object.keys(titles) as Value[]).map((value) => ({ value, title: titles[value] }));
}

export interface SelectInputProps<Value extends string>
  extends Choice,
    Omit<ComponentProps<'select'>, 'value' | 'onChange' | 'title' | 'children'> {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly (Option<Value> | OptionGroup<Value>)[];
  title?: string | undefined;
}

export function SelectInput<Value extends string>(props: SelectInputProps<Value>) {
  const { value, onChange, options, title, auto, onAuto, className, ...rest } = props;
  return (
    <FieldBox className={className} auto={auto} bad={Boolean(rest['aria-invalid'])} title={title}>
      <select
        {...rest}
        className={classes(fieldStyles.input, styles.select)}
        value={value}
        onChange={(event) => onChange(event.target.value as Value)}
      >
        {options.map((entry) =>
          'group' in entry ? (
            <optgroup key={entry.group} label={entry.group}>
              {entry.options.map(option)}
            </optgroup>
          ) : (
            option(entry)
          ),
        )}
      </select>
      <span className={styles.arrow}>
        <Icon name="down" size={12} />
      </span>
      {/* An empty choice stands in the list by its own words: "Авто: 80 мм". */}
      {!(auto && value === '') && <ChoiceMark auto={auto} onAuto={onAuto} />}
    </FieldBox>
  );
}

/**
 * Called as a plain function, also straight from `map`, so the key has to be set here.
 */
function option({ value, title, disabled }: Option) {
  return (
    <option key={value} value={value} disabled={disabled}>
      {title}
    </option>
  );
}

export interface SelectFieldProps<Value extends string>
  extends FieldFrameProps,
    Omit<SelectInputProps<Value>, 'title' | 'className'> {}

export function SelectField<Value extends string>(props: SelectFieldProps<Value>) {
  // `hint` and `className` go to the whole row, not to the select. The unit reaches only the
  // label.
  const { label, unit, hint, note, error, className, ...input } = props;
  return (
    <Field label={label} unit={unit} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <SelectInput {...input} id={id} aria-describedby={about} aria-invalid={error ? true : undefined} />
      )}
    </Field>
  );
}
