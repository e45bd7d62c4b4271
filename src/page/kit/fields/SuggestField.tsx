import { Autocomplete } from '@base-ui/react/autocomplete';
import { useLayoutEffect, useRef, useState } from 'react';
import { searchKey } from '../../../core/text/words.ts';
import { classes } from '../classes.ts';
import { PENDING } from '../keys.ts';
import styles from '../popup.module.css';
import fieldStyles from './Field.module.css';
import { Field, type FieldFrameProps } from './Field.tsx';
import { FieldBox } from './FieldBox.tsx';
import { selectIfFocused } from './NumberLine.tsx';

export interface Suggestion {
  value: string;
  /** Tells apart what is named alike: the region of a town. */
  about?: string | undefined;
}

export interface SuggestFieldProps extends FieldFrameProps {
  /** The accepted value; an unfinished text gives way to it when the field is left. */
  value: string;
  /** Called with what was typed or chosen as soon as `accept` knows it. */
  onChange: (value: string) => void;
  /** The value that a text names, or nothing while it names none. */
  accept: (text: string) => string | undefined;
  suggestions: readonly Suggestion[];
  /** What to do when none of them fits what is typed. */
  noneFits?: string | undefined;
  placeholder?: string | undefined;
  disabled?: boolean | undefined;
}

/** A text that has to be one of many known ones: typed in part, chosen from the list under it. */
export function SuggestField(props: SuggestFieldProps) {
  const { value, onChange, accept, suggestions, noneFits, placeholder, disabled, ...frame } = props;
  const [entry, setEntry] = useState({ text: value, value });
  if (entry.value !== value) {
    // What the typed text was accepted as leaves the text alone; any other new value shows at once.
    setEntry({ text: accept(entry.text) === value ? entry.text : value, value });
  }
  // Nobody adds letters to a town: what the user has not typed himself is selected, and the next text takes its place.
  const line = useRef<HTMLInputElement>(null);
  const typed = useRef(entry.text);
  useLayoutEffect(() => {
    if (entry.text !== typed.current) selectIfFocused(line.current!);
  }, [entry.text]);
  const highlighted = useRef<Suggestion>(undefined);
  const type = (text: string) => {
    setEntry({ text, value });
    const known = accept(text);
    if (known !== undefined && known !== value) onChange(known);
  };
  return (
    <Field {...frame}>
      {({ id, about }) => (
        <Autocomplete.Root
          items={suggestions}
          itemToStringValue={(item: Suggestion) => item.value}
          filter={matches}
          limit={40}
          autoHighlight
          disabled={disabled ?? false}
          value={entry.text}
          onValueChange={type}
          onItemHighlighted={(item) => {
            highlighted.current = item;
          }}
        >
          <FieldBox bad={Boolean(frame.error)}>
            <Autocomplete.Input
              ref={line}
              id={id}
              className={fieldStyles.input}
              placeholder={placeholder}
              spellCheck={false}
              aria-describedby={about}
              aria-invalid={frame.error ? true : undefined}
              {...(accept(entry.text) === value ? {} : PENDING)}
              onFocus={({ currentTarget }) => currentTarget.select()}
              onInput={({ currentTarget }) => {
                typed.current = currentTarget.value;
              }}
              onKeyDown={({ key }) => {
                // Who types a part and goes on means the suggestion that is marked.
                if (key === 'Tab' && highlighted.current) type(highlighted.current.value);
              }}
              onBlur={() => setEntry({ text: value, value })}
            />
          </FieldBox>
          <Autocomplete.Portal>
            <Autocomplete.Positioner className={styles.positioner} sideOffset={4}>
              <Autocomplete.Popup className={classes(styles.popup, styles.suggestions)}>
                <Autocomplete.Empty className={styles.empty}>{noneFits}</Autocomplete.Empty>
                <Autocomplete.List>
                  {(item: Suggestion) => (
                    <Autocomplete.Item
                      key={`${item.value}|${item.about}`}
                      value={item}
                      className={styles.item}
                    >
                      {item.value}
                      {item.about && <small>{item.about}</small>}
                    </Autocomplete.Item>
                  )}
                </Autocomplete.List>
              </Autocomplete.Popup>
            </Autocomplete.Positioner>
          </Autocomplete.Portal>
        </Autocomplete.Root>
      )}
    </Field>
  );
}

/** Whether every typed word begins a word of the suggestion; "ё" may be typed as "е". */
function matches(item: Suggestion, query: string): boolean {
  const words = searchKey(item.value).split(/[\s-]+/);
  return searchKey(query)
    .split(/[\s-]+/)
    .every((part) => words.some((word) => word.startsWith(part)));
}
