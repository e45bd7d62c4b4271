/*
 * Draws a labelled password input with a button at its end that switches the characters between
 * hidden and readable. The text lives with the parent: each keystroke goes out through `onChange`
 * and shows once it comes back as `value`. Only the shown or hidden state is kept here.
 */
import { useState } from 'react';
import { classes } from '../classes.ts';
import { Icon } from '../Icon.tsx';
import { translate } from '../texts/translate.ts';
import { tip } from '../tip.ts';
import fieldStyles from './Field.module.css';
import { Field } from './Field.tsx';
import { FieldBox } from './FieldBox.tsx';
import styles from './PasswordField.module.css';
import type { TextFieldProps } from './TextField.tsx';

/** A password with an eye that shows what was typed. */
export function PasswordField(props: Omit<TextFieldProps, 'type' | 'mono'>) {
  const { label, hint, note, error, className, value, onChange, ...rest } = props;
  // Starts hidden at each mount, and the parent never learns of it. Switching swaps only the
  // input's `type`, so the typed text stays.
  const [shown, setShown] = useState(false);
  // Names what a press will do, not the present state.
  const eye = translate(shown ? 'account.hidePassword' : 'account.showPassword');
  return (
    <Field label={label} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <FieldBox bad={Boolean(error)}>
          <input
            spellCheck={false}
            {...rest}
            id={id}
            className={fieldStyles.input}
            type={shown ? 'text' : 'password'}
            aria-describedby={about}
            aria-invalid={error ? true : undefined}
            value={value ?? ''}
            onChange={(event) => onChange(event.target.value)}
          />
          <button
            type="button"
            className={classes(styles.eye, shown && styles.open)}
            aria-label={eye}
            {...tip(eye)}
            onClick={() => setShown(!shown)}
          >
            <Icon name="eye" size={15} />
          </button>
        </FieldBox>
      )}
    </Field>
  );
}
