/*
 * Holds the typed text of one dimension in local state and settles it when the field ends. Enter
 * just moves the focus to the plan; leaving the field that way ends it once more, and that second
 * end applies the number. Escape closes the field without reading the text.
 */
import { useState } from 'react';
import { rounded, typedNumber } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../../drawings/boxes.ts';
import { type NumberEnd, NumberLine, notANumber } from '../../kit/fields/NumberLine.tsx';
import { PENDING_UNTIL_LEFT } from '../../kit/keys.ts';
import type { ExactEntry } from './dimensions.ts';
import styles from './ExactEntryField.module.css';
import { focusPlan, sayOnPlan } from './planStatus.ts';

export interface ExactEntryFieldProps {
  entry: ExactEntry;
  /** The number that it stands over. */
  box: ScreenBox;
  onValue: (value: number) => void;
  onClose: () => void;
}

/** A dimension being typed where it is read. Leaving the field applies it, Escape does not. */
export function ExactEntryField({ entry, box, onValue, onClose }: ExactEntryFieldProps) {
  const [text, setText] = useState(() => rounded(entry.value, 3));
  const end = (how: NumberEnd) => {
    if (how === 'enter') return focusPlan(); // leaves the field
    onClose();
    if (how === 'escape') return focusPlan();
    const value = typedNumber(text, 'м');
    // Empty or blank text closes the field silently; other text that gives no number is reported
    // on the plan.
    if (value === undefined) return text.trim() && sayOnPlan(notANumber(text));
    // The tolerance keeps an unchanged number from becoming an edit: 6 typed over 6 calls nothing.
    if (Math.abs(value - entry.value) > 1e-9) onValue(value);
  };
  return (
    <NumberLine
      {...PENDING_UNTIL_LEFT}
      autoFocus
      className={styles.entry}
      style={{ left: box.x + box.w / 2, top: box.y + box.h / 2 }}
      aria-label={entry.title}
      title={entry.title}
      text={text}
      onText={setText}
      onEnd={end}
    />
  );
}
