import type { ComponentProps } from 'react';
import { classes } from './classes.ts';
import styles from './Field.module.css';
import { type Choice, ChoiceMark, Field, type FieldFrameProps, PRESSES_LINE } from './Field.tsx';
import { tip } from './tip.ts';

export interface TextInputProps
  extends Choice,
    Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'title'> {
  /** An absent value shows as an empty field. */
  value: string | undefined;
  onChange: (value: string) => void;
  title?: string | undefined;
  unit?: string | undefined;
  /** Figures of one width, for numbers of documents and paths. */
  mono?: boolean | undefined;
}

export function TextInput(props: TextInputProps) {
  const { value, onChange, title, unit, mono, auto, onAuto, className, ...rest } = props;
  return (
    <span
      className={classes(styles.box, className)}
      data-auto={auto || undefined}
      data-bad={rest['aria-invalid'] || undefined}
      {...PRESSES_LINE}
      {...tip(title)}
    >
      <input
        spellCheck={false}
        {...rest}
        className={mono ? `${styles.input} ${styles.mono}` : styles.input}
        value={value ?? ''}
        onChange={(event) => onChange(event.target.value)}
      />
      {unit && <span className={styles.unit}>{unit}</span>}
      <ChoiceMark auto={auto} onAuto={onAuto} />
    </span>
  );
}

export interface TextFieldProps
  extends FieldFrameProps,
    Omit<TextInputProps, 'title' | 'unit' | 'className'> {}

export function TextField({ label, unit, hint, note, error, className, ...input }: TextFieldProps) {
  return (
    <Field label={label} unit={unit} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <TextInput
          {...input}
          id={id}
          unit={unit}
          aria-describedby={about}
          aria-invalid={error ? true : undefined}
        />
      )}
    </Field>
  );
}

export interface TextAreaFieldProps
  extends FieldFrameProps,
    Omit<ComponentProps<'textarea'>, 'value' | 'onChange' | 'title' | 'className'> {
  value: string | undefined;
  onChange: (value: string) => void;
}

/** Text of several lines. */
export function TextAreaField(props: TextAreaFieldProps) {
  const { label, unit, hint, note, error, className, value, onChange, ...rest } = props;
  return (
    <Field label={label} unit={unit} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <textarea
          rows={3}
          {...rest}
          id={id}
          className={styles.area}
          aria-describedby={about}
          value={value ?? ''}
          onChange={(event) => onChange(event.target.value)}
        />
      )}
    </Field>
  );
}
