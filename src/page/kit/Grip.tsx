import { useRef, useState } from 'react';
import { clamp } from '../../core/text/numbers.ts';
import { classes } from './classes.ts';
import styles from './Grip.module.css';
import { tip } from './tip.ts';
import { documentZoom } from './uiScale.ts';

const KEY_STEP_PX = 16;
/** Keys that make the panel smaller and larger, by the edge that moves. */
const KEYS = {
  left: ['ArrowRight', 'ArrowLeft'],
  right: ['ArrowLeft', 'ArrowRight'],
  top: ['ArrowDown', 'ArrowUp'],
};

export interface GripProps {
  /** The edge of its panel that the grip moves. */
  edge: 'left' | 'right' | 'top';
  label: string;
  title: string;
  /** The panel's present size, px. */
  size: () => number;
  min: number;
  max: () => number;
  onSize: (size: number) => void;
  /** A double click: the size as it was by default. */
  onReset: () => void;
}

/** Drags one edge of a panel. */
export function Grip({ edge, label, title, size, min, max, onSize, onReset }: GripProps) {
  const drag = useRef<{ at: number; size: number } | undefined>(undefined);
  // Read only for who listens: to measure the panel at every keystroke would lay out the page once more.
  const [said, setSaid] = useState(min);
  const say = () => setSaid(size());
  const along = ({ clientX, clientY }: { clientX: number; clientY: number }) =>
    ({ left: -clientX, right: clientX, top: -clientY })[edge];
  const set = (value: number) => onSize(Math.round(clamp(value, min, max())));
  const keys = KEYS[edge];
  return (
    // biome-ignore lint/a11y/useSemanticElements: a separator that can be moved is no <hr>
    <div
      role="separator"
      tabIndex={0}
      aria-label={label}
      aria-orientation={edge === 'top' ? 'horizontal' : 'vertical'}
      aria-valuenow={said}
      aria-valuemin={min}
      className={classes(styles.grip, styles[edge])}
      {...tip(title)}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        event.currentTarget.setPointerCapture(event.pointerId);
        drag.current = { at: along(event), size: size() };
      }}
      onPointerMove={(event) => {
        if (drag.current) set(drag.current.size + (along(event) - drag.current.at) / documentZoom());
      }}
      onLostPointerCapture={() => {
        drag.current = undefined;
      }}
      onDoubleClick={onReset}
      onFocus={say}
      onKeyUp={say}
      onKeyDown={(event) => {
        const step = keys.indexOf(event.key);
        if (step < 0) return;
        event.preventDefault();
        set(size() + (step ? KEY_STEP_PX : -KEY_STEP_PX));
      }}
    />
  );
}
