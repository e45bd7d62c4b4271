/*
 * Draws text inputs of one or several lines as controlled React components that hand the bare
 * string to `onChange`, not the event. TextInput is the box without a label; TextField puts it
 * into a `Field`, whose render function supplies the ids that tie the label and the messages to
 * the input. No text is kept here: it goes up through `onChange` and comes back as `value`.
 */
import type { ComponentProps } from 'react';
import styles from './Field.module.css';
import { Field, type FieldFrameProps } from './Field.tsx';
import { FieldBox } from './FieldBox.tsx';

export interface TextInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'title'> {
  /** An absent value shows as an empty field. */
  value: string | undefined;
  onChange: (value: string) => void;
  title?: string | undefined;
  /** Figures of one width, for numbers of documents and paths. */
  mono?: boolean | undefined;
}

export function TextInput(props: TextInputProps) {
  // `rest` is spread after `spellCheck`, so a caller can turn that back on. `className` is taken
  // out for the box around the input.
  const { value, onChange, title, mono, className, ...rest } = props;
  return (
    <FieldBox className={className} bad={Boolean(rest['aria-invalid'])} title={title}>
      <input
        spellCheck={false}
        {...rest}
        className={mono ? `${styles.input} ${styles.mono}` : styles.input}
        value={value ?? ''}
        onChange={(event) => onChange(event.target.value)}
      />
    </FieldBox>
  );
}

export interface TextFieldProps
  extends Omit<FieldFrameProps, 'unit'>,
    Omit<TextInputProps, 'title' | 'className'> {}

/**
 * The attributes after the spread win over a caller's own. TextInput reads `aria-invalid` again to
 * mark its box.
 */
export function TextField({ label, hint, note, error, className, ...input }: TextFieldProps) {
  return (
    <Field label={label} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <TextInput {...input} id={id} aria-describedby={about} aria-invalid={error ? true : undefined} />
      )}
    </Field>
  );
}

export interface TextAreaFieldProps
  extends FieldFrameProps,
    Omit<ComponentProps<'textarea'>, 'value' | 'onChange' | 'title' | 'className'> {
  /**
   * An absent value is drawn as '', which keeps the textarea controlled.
   */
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
