import { type KeyboardEvent, useRef, useState } from 'react';
import { inRange, type NumberRange, parseDecimal, rangeText, rounded } from '../../core/text/numbers.ts';
import { classes } from './classes.ts';
import styles from './Field.module.css';
import { Field, type FieldFrameProps } from './Field.tsx';
import { PENDING_UNTIL_LEFT } from './keys.ts';

export interface CommitNumberFieldProps extends Omit<FieldFrameProps, 'error'> {
  value: number;
  /** Called on Enter and on leaving the field, with a number inside the range that differs from the value. */
  onCommit: (value: number) => void;
  range?: NumberRange | undefined;
  disabled?: boolean | undefined;
}

/** A number that moves other things and therefore counts only when it is complete: the length of a room. */
export function CommitNumberField(props: CommitNumberFieldProps) {
  const { value, onCommit, range, disabled, ...frame } = props;
  // What is typed belongs to the value it was typed over: any new value shows at once.
  const [typed, setTyped] = useState<{ text: string; over: number; refused?: boolean }>();
  const escaped = useRef(false);
  const entry = typed && Object.is(typed.over, value) ? typed : undefined;

  const commit = () => {
    if (!entry) return;
    const number = parseDecimal(entry.text.replace('−', '-'));
    if (number !== undefined && !inRange(number, range)) return setTyped({ ...entry, refused: true });
    setTyped(undefined);
    if (number !== undefined && Math.abs(number - value) > 1e-9) onCommit(number);
  };
  const leave = () => {
    if (escaped.current || entry?.refused) setTyped(undefined);
    else commit();
    escaped.current = false;
  };
  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key === 'Enter') commit();
    if (event.key !== 'Escape') return;
    escaped.current = true;
    event.currentTarget.blur();
  };

  return (
    <Field {...frame} error={entry?.refused && range ? rangeText(range, frame.unit) : undefined}>
      {({ id, about }) => (
        <span className={styles.box} data-bad={entry?.refused}>
          <input
            id={id}
            {...(entry ? PENDING_UNTIL_LEFT : {})}
            className={classes(styles.input, styles.number)}
            inputMode="decimal"
            autoComplete="off"
            spellCheck={false}
            disabled={disabled}
            aria-invalid={entry?.refused}
            aria-describedby={about}
            value={entry?.text ?? rounded(value, 3)}
            onFocus={(event) => event.target.select()}
            onChange={(event) => setTyped({ text: event.target.value, over: value })}
            onBlur={leave}
            onKeyDown={press}
          />
          {frame.unit && <span className={styles.unit}>{frame.unit}</span>}
        </span>
      )}
    </Field>
  );
}
