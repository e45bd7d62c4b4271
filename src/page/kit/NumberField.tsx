import { type ComponentProps, useEffect, useRef, useState } from 'react';
import { decimalText, inRange, type NumberRange, parseDecimal, rangeText } from '../../core/text/numbers.ts';
import { classes } from './classes.ts';
import styles from './Field.module.css';
import { type Choice, ChoiceMark, Field, type FieldFrameProps } from './Field.tsx';
import { PENDING } from './keys.ts';
import { Refusal } from './Refusal.tsx';
import { tip } from './tip.ts';

/** How long a field that was left says why it has its old number again. */
const REFUSED_MS = 6000;

export interface NumberInputProps
  extends Choice,
    Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'title' | 'type'> {
  value: number;
  /** Called at each keystroke that leaves a number inside the range. */
  onChange: (value: number) => void;
  title?: string | undefined;
  unit?: string | undefined;
  range?: NumberRange | undefined;
  /** What an emptied field means; without it a cleared field keeps its value. */
  emptyValue?: number | undefined;
}

/**
 * One number, typed with comma or point. Whoever comes into the field types over the old number. What lies outside its
 * range is not reported, and the field says so.
 */
export function NumberInput({
  value,
  onChange,
  title,
  unit,
  range,
  emptyValue,
  auto,
  onAuto,
  className,
  ...rest
}: NumberInputProps) {
  const [entry, setEntry] = useState<Entry>(() => entryOf(value));
  const box = useRef<HTMLSpanElement>(null);
  if (!Object.is(entry.value, value)) {
    // The answer to a keystroke leaves the text as typed, "12," too. Any other change of the value shows at
    // once, also in a focused field: after an undo it must not go on showing the undone number.
    const answered = entry.typing || parseDecimal(entry.text) === value;
    setEntry(answered ? { ...entry, value, typing: false } : entryOf(value));
  } else if (entry.typing) setEntry({ ...entry, typing: false });

  // What held before the number in hand: its first digits counted at once, and are taken back if the whole is refused.
  const before = useRef({ value, auto });
  const begin = () => {
    if (!entry.bad) before.current = { value, auto };
  };
  const takeBack = (): number | undefined => {
    const { value: old, auto: wasAuto } = before.current;
    const back = Number.isNaN(old) ? emptyValue : old;
    if (back === undefined || Object.is(back, value)) return undefined;
    if (wasAuto && onAuto) onAuto();
    else onChange(back);
    return back;
  };

  const type = (typed: string) => {
    const text = typed.replace('−', '-');
    if (!text.startsWith(entry.text) && !entry.text.startsWith(text)) begin();
    const number = parseDecimal(text);
    const fits = number !== undefined && inRange(number, range);
    const bad = number === undefined ? entry.bad : !fits;
    setEntry({ text, value, typing: true, bad, refused: undefined });
    if (fits) onChange(number);
    else if (text.trim() === '' && emptyValue !== undefined) onChange(emptyValue);
  };

  useEffect(() => {
    if (!entry.refused) return;
    const timer = setTimeout(() => setEntry((now) => ({ ...now, refused: undefined })), REFUSED_MS);
    return () => clearTimeout(timer);
  }, [entry.refused]);

  const refusal = entry.refused ?? (entry.bad && range ? `Допустимо ${rangeText(range, unit)}` : undefined);
  return (
    <span
      ref={box}
      className={classes(styles.box, className)}
      data-auto={auto || undefined}
      data-bad={entry.bad || undefined}
      {...tip(title)}
    >
      <ChoiceMark auto={auto} onAuto={onAuto} />
      <input
        spellCheck={false}
        autoComplete="off"
        {...rest}
        {...(isTold(entry.text, value) ? {} : PENDING)}
        className={classes(styles.input, styles.number)}
        inputMode="decimal"
        aria-invalid={entry.bad || undefined}
        value={entry.text}
        onChange={(event) => type(event.target.value)}
        onFocus={(event) => {
          event.target.select();
          begin();
          setEntry({ ...entry, refused: undefined });
          rest.onFocus?.(event);
        }}
        onClick={begin}
        onBlur={(event) => {
          const refused = whyRefused(entry, value, range, unit);
          const back = refused === undefined ? undefined : takeBack();
          setEntry({ ...entryOf(back ?? value), value, typing: back !== undefined, refused });
          rest.onBlur?.(event);
        }}
      />
      {unit && <span className={styles.unit}>{unit}</span>}
      {refusal && <Refusal at={box}>{refusal}</Refusal>}
    </span>
  );
}

export interface NumberFieldProps
  extends FieldFrameProps,
    Omit<NumberInputProps, 'title' | 'unit' | 'className'> {}

export function NumberField({ label, unit, hint, note, error, className, ...input }: NumberFieldProps) {
  // An optional number that is not set may be emptied again: nothing is what it was.
  const emptyValue = input.emptyValue ?? (Number.isNaN(input.value) && !input.range ? Number.NaN : undefined);
  return (
    <Field label={label} unit={unit} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <NumberInput {...input} id={id} unit={unit} emptyValue={emptyValue} aria-describedby={about} />
      )}
    </Field>
  );
}

/** The text in the field and the value it was typed over. */
interface Entry {
  text: string;
  value: number;
  /** A keystroke was reported and its answer, the next value, is still to come. */
  typing: boolean;
  /** The typed number lies outside the range. */
  bad: boolean;
  /** Why the text that stood here when the field was left has given way to the old number. */
  refused: string | undefined;
}

function entryOf(value: number): Entry {
  return { text: decimalText(value), value, typing: false, bad: false, refused: undefined };
}

function whyRefused({ text, bad }: Entry, value: number, range?: NumberRange, unit?: string) {
  if (text.trim() === '' || isTold(text, value)) return undefined;
  if (parseDecimal(text) === undefined) return `«${text}» — не число`;
  return bad && range ? `${text} не принято: допустимо ${rangeText(range, unit)}` : undefined;
}

function isTold(text: string, value: number): boolean {
  return text === decimalText(value) || parseDecimal(text) === value;
}
