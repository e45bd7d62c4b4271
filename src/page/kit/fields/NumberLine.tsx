import { type ComponentProps, type MouseEvent, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { classes } from '../classes.ts';
import styles from './Field.module.css';

/** What ends a number: Enter, the way to something else, or Escape, which wants the former one back. */
export type NumberEnd = 'enter' | 'leave' | 'escape';

export interface NumberLineProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  text: string;
  onText: (text: string) => void;
  onEnd: (how: NumberEnd) => void;
}

/**
 * The line of every field in which a number is typed. The digits of two numbers never run together: what the user has
 * not typed himself is selected, and so is what he has ended by Enter. The next digit takes its place.
 */
export function NumberLine({ ref, text, onText, onEnd, className = LOOK, ...rest }: NumberLineProps) {
  const line = useRef<HTMLInputElement>(null);
  useImperativeHandle(ref, () => line.current!);
  const typed = useRef<string>(undefined);
  const isEscaped = useRef(false);
  /** The number has been reached by keys: a click has yet to come. */
  const isFresh = useRef(false);

  useLayoutEffect(() => {
    if (text !== typed.current) selectIfFocused(line.current!);
  }, [text]);

  const release = (event: MouseEvent<HTMLInputElement>) => {
    const { currentTarget: input, button, clientX, clientY } = event;
    const { selectionStart, selectionEnd } = input;
    const isPartMarked = selectionStart !== selectionEnd && !isWhole(input);
    if (button !== 0 || isPartMarked) return;
    const place = document.caretPositionFromPoint(clientX, clientY)?.offset;
    // Beside the digits a click means the number; a second one behind them goes on with it.
    if (place === 0 || (isFresh.current && place === text.length)) {
      event.preventDefault(); // the browser would place the cursor
      input.select();
    }
  };

  return (
    <input
      spellCheck={false}
      autoComplete="off"
      {...rest}
      ref={line}
      className={className}
      inputMode="decimal"
      value={text}
      onChange={({ target }) => {
        typed.current = target.value.replace(LONG_DASH, '-');
        isFresh.current = false;
        onText(typed.current);
      }}
      onFocus={(event) => {
        event.target.select();
        isFresh.current = true;
        rest.onFocus?.(event);
      }}
      onMouseUp={release}
      onClick={(event) => {
        isFresh.current = false;
        rest.onClick?.(event);
      }}
      onKeyDown={(event) => {
        const { key, currentTarget: input } = event;
        if (key === 'Enter') {
          typed.current = undefined;
          isFresh.current = true;
          onEnd('enter');
          selectIfFocused(input);
        } else if (key === 'Escape') {
          // Whoever takes a number back does not mean the dialog around it.
          if (text === typed.current) event.stopPropagation();
          isEscaped.current = true;
          input.blur();
        }
        rest.onKeyDown?.(event);
      }}
      onBlur={(event) => {
        onEnd(isEscaped.current ? 'escape' : 'leave');
        isEscaped.current = false;
        typed.current = undefined;
        rest.onBlur?.(event);
      }}
    />
  );
}

const LOOK = classes(styles.input, styles.number);

/** The sign that word processors and people who know them write for a minus. */
const LONG_DASH = /[−–—]/;

function isWhole({ selectionStart, selectionEnd, value }: HTMLInputElement): boolean {
  return selectionStart === 0 && selectionEnd === value.length;
}

/** `select` alone would also bring the focus back. */
export function selectIfFocused(input: HTMLInputElement): void {
  if (input === document.activeElement) input.select();
}

/** What a field says of a text that it cannot read. */
export function notANumber(text: string): string {
  return `«${text.trim()}» — не число`;
}
