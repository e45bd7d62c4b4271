import { type ComponentProps, useContext, useEffect, useRef, useState } from 'react';
import {
  decimalText,
  inRange,
  type NumberRange,
  rangeText,
  typedNumber,
} from '../../../core/text/numbers.ts';
import { PENDING } from '../keys.ts';
import styles from './Field.module.css';
import { type Choice, ChoiceMark, Field, type FieldFrameProps } from './Field.tsx';
import { FieldBox } from './FieldBox.tsx';
import { type NumberEnd, NumberLine, notANumber } from './NumberLine.tsx';
import { Refusal } from './Refusal.tsx';
import { TraceContext } from './trace.ts';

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
  /** The unit that may be typed behind the number where none stands beside it. */
  labelUnit?: string | undefined;
  range?: NumberRange | undefined;
  /** What an emptied field means; without it a cleared field keeps its value. */
  emptyValue?: number | undefined;
}

/**
 * One number, typed with comma or point, which counts at each keystroke. What lies outside its range is not reported,
 * and the field says so.
 */
export function NumberInput({
  value,
  onChange,
  title,
  unit,
  labelUnit = unit,
  range,
  emptyValue,
  auto,
  onAuto,
  className,
  ...rest
}: NumberInputProps) {
  const [entry, setEntry] = useState<Entry>(() => entryOf(value));
  const box = useRef<HTMLSpanElement>(null);
  const isTold = entry.text === decimalText(value) || typedNumber(entry.text, labelUnit) === value;
  if (!Object.is(entry.value, value)) {
    // The answer to a keystroke leaves the text as typed, "12," too. Any other change of the value shows at
    // once, also in a focused field: after an undo it must not go on showing the undone number.
    setEntry(entry.typing || isTold ? { ...entry, value, typing: false } : entryOf(value));
  } else if (entry.typing) setEntry({ ...entry, typing: false });

  // What held before the number in hand: its first digits counted at once, and are taken back if the whole is refused.
  const trace = useContext(TraceContext);
  const held = () => ({ value, auto, emptyValue, waysBack: [] as (() => void)[] });
  const before = useRef(held());
  const begin = () => {
    if (!entry.bad) before.current = held();
  };
  const report = (number: number) => {
    const wayBack = trace(() => onChange(number));
    if (wayBack) before.current.waysBack.unshift(wayBack);
  };
  const takeBack = (): number | undefined => {
    const { value: old, auto: wasAuto, emptyValue: none, waysBack } = before.current;
    if (!entry.counts) return undefined;
    const back = Number.isNaN(old) ? none : old;
    if (waysBack.length > 0) for (const goBack of waysBack.splice(0)) goBack();
    else if (wasAuto && onAuto) onAuto();
    else if (back !== undefined) onChange(back);
    return back;
  };

  const type = (text: string) => {
    // Nor does a number go on that somebody else has put here since.
    const goesOn = entry.counts && (text.startsWith(entry.text) || entry.text.startsWith(text));
    if (!goesOn) begin();
    const number = typedNumber(text, labelUnit);
    const fits = number !== undefined && inRange(number, range);
    const bad = number === undefined ? entry.bad : !fits;
    const told = fits ? number : text.trim() === '' ? emptyValue : undefined;
    const counts = entry.counts || told !== undefined;
    setEntry({ text, value, typing: true, counts, bad, refused: undefined });
    if (told !== undefined) report(told);
  };

  const end = (how: NumberEnd) => {
    const isEmpty = entry.text.trim() === '';
    const isGivenUp = how === 'escape' || (isEmpty && emptyValue === undefined);
    const refused = isGivenUp || isEmpty || isTold ? undefined : whyRefused();
    const back = isGivenUp || refused ? takeBack() : undefined;
    setEntry({ ...entryOf(back ?? value), value, typing: back !== undefined, refused });
    if (back === undefined) before.current = held();
  };
  const whyRefused = () => {
    if (typedNumber(entry.text, labelUnit) === undefined) return notANumber(entry.text);
    return entry.bad && range ? `${entry.text} не принято: допустимо ${rangeText(range, unit)}` : undefined;
  };

  useEffect(() => {
    if (!entry.refused) return;
    const timer = setTimeout(() => setEntry((now) => ({ ...now, refused: undefined })), REFUSED_MS);
    return () => clearTimeout(timer);
  }, [entry.refused]);

  const refusal = entry.refused ?? (entry.bad && range ? `Допустимо ${rangeText(range, unit)}` : undefined);
  return (
    <FieldBox ref={box} className={className} auto={auto} bad={entry.bad} title={title}>
      <ChoiceMark auto={auto} onAuto={onAuto} />
      <NumberLine
        {...rest}
        {...(isTold ? {} : PENDING)}
        aria-invalid={entry.bad || undefined}
        text={entry.text}
        onText={type}
        onEnd={end}
        onClick={begin}
        onFocus={(event) => {
          begin();
          setEntry({ ...entry, refused: undefined });
          rest.onFocus?.(event);
        }}
      />
      {unit && <span className={styles.unit}>{unit}</span>}
      {refusal && <Refusal at={box}>{refusal}</Refusal>}
    </FieldBox>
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
        <NumberInput
          // "Наценка, %": some labels hold the unit.
          labelUnit={unit ?? label.split(', ').at(-1)}
          {...input}
          id={id}
          unit={unit}
          emptyValue={emptyValue}
          aria-describedby={about}
        />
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
  /** Something of it has been reported and can be taken back. */
  counts: boolean;
  /** The typed number lies outside the range. */
  bad: boolean;
  /** Why the text that stood here when the field was left has given way to the old number. */
  refused: string | undefined;
}

function entryOf(value: number): Entry {
  return { text: decimalText(value), value, typing: false, counts: false, bad: false, refused: undefined };
}
