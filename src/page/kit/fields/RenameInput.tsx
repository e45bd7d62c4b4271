import { useEffect, useRef } from 'react';
import { classes } from '../classes.ts';
import { PENDING_UNTIL_LEFT } from '../keys.ts';
import { tip } from '../tip.ts';
import fieldStyles from './Field.module.css';

export interface RenameInputProps {
  value: string;
  /** Called once: with the text on Enter or on leaving the field, with nothing on Escape. */
  onDone: (text: string | null) => void;
  label?: string | undefined;
  className?: string | undefined;
}

/** A name edited where it stands. What happens inside stays inside: the plan around it hears no key or press. */
export function RenameInput({ value, onDone, label = 'Название помещения', className }: RenameInputProps) {
  const input = useRef<HTMLInputElement>(null);
  const done = useRef(false);
  useEffect(() => input.current!.select(), []);

  const finish = (text: string | null) => {
    if (done.current) return;
    done.current = true;
    onDone(text);
  };
  const keepInside = (event: { stopPropagation(): void }) => event.stopPropagation();

  return (
    <input
      ref={input}
      {...PENDING_UNTIL_LEFT}
      className={classes(fieldStyles.rename, className)}
      aria-label={label}
      {...tip('Enter — сохранить, Esc — отменить. Пустое — название по умолчанию')}
      defaultValue={value}
      maxLength={80}
      spellCheck={false}
      autoComplete="off"
      // biome-ignore lint/a11y/noAutofocus: the user has just asked to type here
      autoFocus
      onBlur={(event) => finish(event.target.value)}
      onKeyDown={(event) => {
        event.stopPropagation();
        if (event.key === 'Enter') finish(event.currentTarget.value);
        if (event.key === 'Escape') finish(null);
      }}
      onClick={keepInside}
      onDoubleClick={keepInside}
      onPointerDown={keepInside}
      onMouseDown={keepInside}
      onDragStart={(event) => event.preventDefault()}
    />
  );
}
