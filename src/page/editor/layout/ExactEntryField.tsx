import { useRef, useState } from 'react';
import { parseDecimal, rounded } from '../../../core/text/numbers.ts';
import type { ScreenBox } from '../../drawings/boxes.ts';
import { PENDING_UNTIL_LEFT } from '../../kit/keys.ts';
import type { ExactEntry } from './dimensions.ts';
import styles from './ExactEntryField.module.css';
import { focusPlan } from './planStatus.ts';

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
  const isEscaped = useRef(false);
  const leave = () => {
    onClose();
    const value = isEscaped.current ? undefined : parseDecimal(text.replace('−', '-'));
    if (value !== undefined && Math.abs(value - entry.value) > 1e-9) onValue(value);
  };
  return (
    <input
      {...PENDING_UNTIL_LEFT}
      // biome-ignore lint/a11y/noAutofocus: the click that opened it asked for it
      autoFocus
      className={styles.entry}
      style={{ left: box.x + box.w / 2, top: box.y + box.h / 2 }}
      aria-label={entry.title}
      title={entry.title}
      inputMode="decimal"
      autoComplete="off"
      value={text}
      onFocus={(event) => event.target.select()}
      onChange={(event) => setText(event.target.value)}
      onBlur={leave}
      onKeyDown={(event) => {
        if (event.key !== 'Enter' && event.key !== 'Escape') return;
        isEscaped.current = event.key === 'Escape';
        focusPlan();
      }}
    />
  );
}
