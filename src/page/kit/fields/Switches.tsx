// Yes or no, and one of a few.
import { type ComponentProps, type ReactNode, useId } from 'react';
import { classes } from '../classes.ts';
import { Icon } from '../Icon.tsx';
import type { IconName } from '../icons.ts';
import { tip } from '../tip.ts';
import { Field, type FieldFrameProps } from './Field.tsx';
import styles from './Switches.module.css';

export interface CheckBoxProps
  extends Omit<ComponentProps<'input'>, 'type' | 'value' | 'onChange' | 'title' | 'children'> {
  label: ReactNode;
  checked: boolean;
  /**
   * Gets the state the user asks for. The box goes on showing `checked` until the parent passes
   * the new one.
   */
  onChange: (checked: boolean) => void;
  hint?: string | undefined;
}

/**
 * The label wraps the input, so a press on the text toggles it without an id. `className` and the
 * tooltip belong to that label; the other props go to the input, where type, state and handler are
 * set after them and win.
 */
export function CheckBox({ label, checked, onChange, hint, className, ...rest }: CheckBoxProps) {
  return (
    <label className={classes(styles.check, className)} {...tip(hint)}>
      <input
        {...rest}
        className={styles.checkInput}
        type="checkbox"
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span>{label}</span>
    </label>
  );
}

/** Like a check box, for what takes effect on the picture at once: layers, seams, a side panel. */
export function Switch(props: CheckBoxProps) {
  // The role stands before the props, so a caller's own `role` would replace it.
  return <CheckBox role="switch" {...props} />;
}

export interface SegmentedProps<Value extends string> {
  /** The accessible name of the group. */
  label: string;
  /**
   * A value that is not among the options leaves every segment unchecked.
   */
  value: Value;
  onChange: (value: Value) => void;
  options: readonly {
    value: Value;
    title: string;
    icon?: IconName;
    hint?: string | undefined;
    disabled?: boolean;
  }[];
  className?: string | undefined;
}

/** A choice of one among two to five, all in sight. */
export function Segmented<Value extends string>(props: SegmentedProps<Value>) {
  const { label, value, onChange, options, className } = props;
  // The browser ties radios together by name. With a shared name, two groups on one page would
  // uncheck each other; the generated one keeps each group apart.
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className={classes(styles.segments, className)}>
      {options.map((option) => (
        <label key={option.value} className={styles.segment} {...tip(option.hint)}>
          <input
            className={styles.segmentInput}
            type="radio"
            name={name}
            checked={option.value === value}
            disabled={option.disabled}
            onChange={() => onChange(option.value)}
          />
          {option.icon && <Icon name={option.icon} size={14} />}
          <span>{option.title}</span>
        </label>
      ))}
    </div>
  );
}

export interface ChoicesProps<Value extends string> {
  /** The accessible name of the group. */
  label: string;
  value: Value;
  onChange: (value: Value) => void;
  options: readonly { value: Value; title: ReactNode }[];
}

/** A choice of one among a few whose names take a line each. */
export function Choices<Value extends string>({ label, value, onChange, options }: ChoicesProps<Value>) {
  // Unique to this group for the same reason as in `Segmented`: the name decides which radios
  // exclude each other.
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label}>
      {options.map((option) => (
        <label key={option.value} className={styles.check}>
          <input
            className={styles.checkInput}
            type="radio"
            name={name}
            checked={option.value === value}
            onChange={() => onChange(option.value)}
          />
          <span>{option.title}</span>
        </label>
      ))}
    </div>
  );
}

export interface SliderProps
  extends FieldFrameProps,
    Omit<ComponentProps<'input'>, 'type' | 'value' | 'onChange' | 'title' | 'className'> {
  value: number;
  /**
   * Called again and again while the handle is dragged, not just on release, so the work behind it
   * should be light.
   */
  onChange: (value: number) => void;
  min: number;
  max: number;
  /**
   * Counted from `min`, not from zero: with min 10, max 100 and step 25 the handle stops at 10,
   * 35, 60 and 85, and never reaches 100.
   */
  step: number;
  /** The value as the user reads it, at the right end. */
  text?: string | undefined;
}

export function Slider(props: SliderProps) {
  // `min`, `max` and `step` reach the input through `rest`. `text` is used twice, as the visible
  // output and as what a screen reader says in place of the bare number; without it no output is
  // drawn.
  const { label, unit, hint, note, error, className, value, onChange, text, ...rest } = props;
  return (
    <Field label={label} unit={unit} hint={hint} note={note} error={error} className={className}>
      {({ id, about }) => (
        <span className={styles.slider}>
          <input
            {...rest}
            id={id}
            className={styles.sliderInput}
            type="range"
            aria-describedby={about}
            aria-valuetext={text}
            value={value}
            onChange={(event) => onChange(event.target.valueAsNumber)}
          />
          {text !== undefined && (
            <output className={styles.sliderText} htmlFor={id}>
              {text}
            </output>
          )}
        </span>
      )}
    </Field>
  );
}
