import { type ReactNode, useId } from 'react';
import { classes } from '../classes.ts';
import { Icon } from '../Icon.tsx';
import { tip } from '../tip.ts';
import styles from './Field.module.css';

/** Who chose the value of a field. Fields that the program never fills leave both out. */
export interface Choice {
  /** The program chose what is shown; false: the engineer did, and `onAuto` gives the choice back. */
  auto?: boolean | undefined;
  onAuto?: (() => void) | undefined;
}

export interface FieldFrameProps {
  label: string;
  /** Stands muted beside the value. */
  unit?: string | undefined;
  /** Tooltip of the whole field. */
  hint?: string | undefined;
  /** A quiet line under the field. */
  note?: ReactNode;
  /** What is wrong and what to do; replaces the note. */
  error?: string | undefined;
  className?: string | undefined;
}

/** A labelled row: the label left, the control right; stacked inside `FieldStack`. */
export function Field({
  label,
  unit,
  hint,
  note,
  error,
  className,
  children,
}: FieldFrameProps & {
  /** Draws the control; `about` names the line under it. */
  children: (ids: { id: string; about: string | undefined }) => ReactNode;
}) {
  const id = useId();
  const line = error ?? note;
  const about = line ? `${id}-about` : undefined;
  return (
    <div className={classes(styles.field, className)} {...tip(hint)}>
      <label className={styles.label} htmlFor={id}>
        {label}
        {unit && <span className={styles.spoken}>, {unit}</span>}
      </label>
      <div className={styles.control}>{children({ id, about })}</div>
      {line && (
        <div id={about} className={error ? styles.error : styles.note}>
          {line}
        </div>
      )}
    </div>
  );
}

/** Fields of a dialog or a form: every label stands above its control, controls take the whole width. */
export function FieldStack({ className, children }: { className?: string | undefined; children: ReactNode }) {
  return <div className={classes(styles.stack, className)}>{children}</div>;
}

export interface FieldSectionProps {
  title?: string | undefined;
  /** Stands at the right end of the title: a switch, a link, a count. */
  extra?: ReactNode;
  className?: string | undefined;
  children: ReactNode;
}

/** A framed group of fields under its title. */
export function FieldSection({ title, extra, className, children }: FieldSectionProps) {
  const id = useId();
  return (
    <fieldset className={classes(styles.section, className)} aria-labelledby={title && id}>
      {(title || extra) && (
        <div className={styles.heading}>
          <h3 id={id}>{title}</h3>
          {extra}
        </div>
      )}
      {children}
    </fieldset>
  );
}

/** The sign inside a field of whose choice its value is. On the engineer's own it is the way back. */
export function ChoiceMark({ auto, onAuto }: Choice) {
  if (auto) return <span className={styles.auto}>авто</span>;
  if (!onAuto) return null;
  return (
    <button type="button" className={styles.byHand} onClick={onAuto} aria-label="Вернуть авто" {...tip(BACK)}>
      <Icon name="pencil" size={12} />
      <Icon name="undo" size={13} />
    </button>
  );
}

/** The sign of a choice that has no field of its own: "вручную · вернуть авто" under a table cell or in a line. */
export function ByHand({ back = 'вернуть авто', title = BACK, onAuto }: ByHandProps) {
  return (
    <span className={styles.byHandLine}>
      {'вручную\u00a0· '}
      <button type="button" className={styles.back} onClick={onAuto} {...tip(title)}>
        {back}
      </button>
    </span>
  );
}

export interface ByHandProps {
  /** Where the choice goes back to: "по плану". */
  back?: string;
  title?: string;
  onAuto: () => void;
}

const BACK = 'Задано вручную. Вернуть автоматическое значение';
