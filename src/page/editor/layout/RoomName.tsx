import { useRef, useState } from 'react';
import { finalName, setChamberName } from '../../../core/plan/names.ts';
import { TextInput } from '../../kit/fields/TextField.tsx';
import type { EditorProps } from '../editor.ts';
import { focusPlan } from './planStatus.ts';
import styles from './RoomCard.module.css';

const LONGEST_NAME = 80;

/** The name of the open room. Every letter counts at once; leaving the field ends the naming. */
export function RoomName({ editor }: EditorProps) {
  const { id, name } = editor.room;
  const [before, setBefore] = useState<string>();
  const isEscaped = useRef(false);
  const rename = (text: string, isFinal: boolean) =>
    editor.edit((now) => ({ ...now, chambers: setChamberName(now.chambers, id, text, isFinal) }));

  const willBe = before === undefined ? name : finalName(editor.project.chambers, id, name).name;
  const leave = () => {
    // The name that Esc brings back is final, too: a numbered name goes on following its number.
    rename(isEscaped.current ? (before ?? name) : name, true);
    isEscaped.current = false;
    setBefore(undefined);
  };
  return (
    <>
      <TextInput
        {...{ [NAME_MARK]: '' }}
        className={styles.name}
        aria-label="Название помещения"
        title="Название — везде: планы, 3D, раскрой, смета, КП. Пустое — по умолчанию"
        maxLength={LONGEST_NAME}
        value={name}
        onChange={(text) => rename(text, false)}
        onFocus={() => setBefore(name)}
        onBlur={leave}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' && event.key !== 'Escape') return;
          isEscaped.current = event.key === 'Escape';
          focusPlan();
        }}
      />
      {willBe !== name.trim() && (
        <p className={styles.willBe}>
          {name.trim() ? 'Такое название уже есть' : 'Пустое'} — будет «{willBe}»
        </p>
      )}
    </>
  );
}

const NAME_MARK = 'data-room-name';

/** Lets the name be typed over, as after a double click on the room. */
export function focusRoomName(): void {
  const field = document.querySelector<HTMLInputElement>(`[${NAME_MARK}]`);
  field?.focus();
  field?.select();
}
