import { useState } from 'react';
import { inRange, type NumberRange, rangeText, rounded, typedNumber } from '../../../core/text/numbers.ts';
import { PENDING_UNTIL_LEFT } from '../keys.ts';
import styles from './Field.module.css';
import { Field, type FieldFrameProps } from './Field.tsx';
import { FieldBox } from './FieldBox.tsx';
import { type NumberEnd, NumberLine, notANumber } from './NumberLine.tsx';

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
  const [typed, setTyped] = useState<{ text: string; over: number; refused?: string }>();
  const entry = typed && Object.is(typed.over, value) ? typed : undefined;

  const end = (how: NumberEnd) => {
    if (!entry) return;
    const isGivenUp = how === 'escape' || entry.text.trim() === '' || (how === 'leave' && entry.refused);
    if (isGivenUp) return setTyped(undefined);
    const number = typedNumber(entry.text, frame.unit);
    if (number === undefined) return setTyped({ ...entry, refused: notANumber(entry.text) });
    if (range && !inRange(number, range))
      return setTyped({ ...entry, refused: rangeText(range, frame.unit) });
    setTyped(undefined);
    if (Math.abs(number - value) > 1e-9) onCommit(number);
  };

  return (
    <Field {...frame} error={entry?.refused}>
      {({ id, about }) => (
        <FieldBox bad={entry?.refused !== undefined}>
          <NumberLine
            id={id}
            {...(entry ? PENDING_UNTIL_LEFT : {})}
            disabled={disabled}
            aria-invalid={entry?.refused !== undefined}
            aria-describedby={about}
            text={entry?.text ?? rounded(value, 3)}
            onText={(text) => setTyped({ text, over: value })}
            onEnd={end}
          />
          {frame.unit && <span className={styles.unit}>{frame.unit}</span>}
        </FieldBox>
      )}
    </Field>
  );
}
