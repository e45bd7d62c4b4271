/*
 * Asks for the type, name, city and customer of a new project in a dialog. The answers live with
 * the parent and are changed through `onForm`, while the dialog itself remembers only whether
 * submitting was tried and whether it succeeded. The answers are checked at every render, but
 * errors appear after the first attempt. Submitting then either passes the form to `onCreate` or
 * moves the focus to the first wrong field.
 */
import { type FormEvent, type ReactNode, useId, useRef, useState } from 'react';
import { EMPTY_FORM, type NewProjectForm, validateNewProject } from '../../core/project/newProjectForm.ts';
import { OBJECT_TYPES } from '../../core/project/objectTypes.ts';
import type { SiteKind } from '../../core/records.ts';
import { Button } from '../kit/Button.tsx';
import { Dialog } from '../kit/Dialog.tsx';
import { FieldStack } from '../kit/fields/Field.tsx';
import { TextField } from '../kit/fields/TextField.tsx';
import { CityField } from '../project/CityField.tsx';
import { ObjectTypeIcon } from '../project/ObjectTypeIcon.tsx';
import { objectTypeDesc, objectTypeTitle } from '../project/objectTypeTexts.ts';
import styles from './NewProjectDialog.module.css';

/**
 * Offered only while the type is a warehouse, in this order.
 */
const KINDS: readonly { id: SiteKind; title: string; about: string }[] = [
  { id: 'new', title: 'Новый склад', about: 'камеры под навесом или отдельно стоящие' },
  {
    id: 'reconstruction',
    title: 'Реконструкция здания',
    about: 'камеры в существующем здании с осями и колоннами',
  },
];

export interface NewProjectDialogProps {
  /** Names of the projects there are. */
  names: readonly string[];
  /** The answers so far: they outlast a dialog that was closed by mistake. */
  form: NewProjectForm;
  /**
   * Takes a function of the previous answers and not a finished form, so that two changes in a row
   * do not overwrite each other.
   */
  onForm: (change: (form: NewProjectForm) => NewProjectForm) => void;
  /**
   * Called only with a form whose name and city have passed the check.
   */
  onCreate: (form: NewProjectForm) => void;
  onClose: () => void;
}

/** The few answers that a new project needs. */
export function NewProjectDialog({ names, form, onForm, onCreate, onClose }: NewProjectDialogProps) {
  const [tried, setTried] = useState(false);
  const name = useRef<HTMLInputElement>(null);
  // A ref and not state: it has to be readable at the moment the dialog closes, without waiting
  // for another render.
  const isDone = useRef(false);
  // Ties the submit button to the form. The button stands in the footer, outside the form element,
  // and would not submit it otherwise.
  const formId = useId();
  // Start of the names of both radio groups, which end in "type" and "kind". With one shared name
  // the browser would let a choice in one group clear the other.
  const groups = useId();
  // Lays the given answers over the previous ones, so a field has to pass only its own.
  const change = (answers: Partial<NewProjectForm>) => onForm((before) => ({ ...before, ...answers }));
  const errors = validateNewProject(form, names);
  // Before the first attempt nothing is marked, though `errors` may already be filled.
  const shown = tried ? errors : {};

  const submit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault();
    setTried(true);
    // Uses the errors of this render, as `setTried` changes only what is shown. The customer may
    // stay empty and is not looked at.
    if (!errors.name && !errors.city) {
      // Set before `onCreate`, which may close the dialog at once; `givesFocusBack` then already
      // finds it true.
      isDone.current = true;
      return onCreate(form);
    }
    // Taken out of the event now, because React clears `currentTarget` once the handler has
    // returned and the callback runs later.
    const { currentTarget } = event;
    // The fields get their `aria-invalid` only with the render that `setTried` causes, so the
    // search for the first one waits for the next frame.
    requestAnimationFrame(() => currentTarget.querySelector<HTMLElement>('[aria-invalid=true]')?.focus());
  };
  /** After the pointer has chosen a type the name is next. The arrow keys stay among the types. */
  const goOn = () => {
    // A name that was already typed keeps the focus from jumping. The frame in between lets the
    // click that follows the release of the pointer set its own focus first.
    if (form.name === '') requestAnimationFrame(() => name.current?.focus());
  };

  // Empties the answers before closing. Closing the dialog in another way calls `onClose` alone,
  // and the answers are there again next time.
  const cancel = () => {
    onForm(() => EMPTY_FORM);
    onClose();
  };

  return (
    <Dialog
      title="Новый проект"
      width="800px"
      onClose={onClose}
      initialFocus={name}
      // A second Enter would press the button that has opened this, while the project is being made.
      givesFocusBack={() => !isDone.current}
      footer={
        <>
          <Button onClick={cancel}>Отмена</Button>
          <Button type="submit" form={formId} look="main">
            Создать и открыть
          </Button>
        </>
      }
    >
      <form id={formId} noValidate onSubmit={submit}>
        <FieldStack>
          <div>
            <p className={styles.label}>Что проектируем *</p>
            <div role="radiogroup" aria-label="Тип объекта" className={styles.types}>
              {OBJECT_TYPES.map(({ id }) => (
                <Choice
                  key={id}
                  group={`${groups}type`}
                  title={objectTypeTitle(id)}
                  about={objectTypeDesc(id)}
                  checked={form.type === id}
                  onChoose={() => change({ type: id })}
                  onPointerUp={goOn}
                >
                  <ObjectTypeIcon id={id} />
                </Choice>
              ))}
            </div>
          </div>
          {form.type === 'warehouse' && (
            <div role="radiogroup" aria-label="Здание склада" className={styles.kinds}>
              {KINDS.map(({ id, title, about }) => (
                <Choice
                  key={id}
                  group={`${groups}kind`}
                  {...{ title, about }}
                  checked={form.kind === id}
                  onChoose={() => change({ kind: id })}
                />
              ))}
            </div>
          )}
          <TextField
            ref={name}
            label="Название проекта *"
            placeholder="например, Склад фруктов «Кубань»"
            value={form.name}
            onChange={(text) => change({ name: text })}
            error={shown.name}
          />
          <div className={styles.pair}>
            <CityField
              label="Город * (климат по СП 131)"
              value={form.city}
              onChange={(city) => change({ city })}
              error={shown.city}
            />
            <TextField
              label="Заказчик"
              placeholder="можно позже"
              value={form.customer}
              onChange={(customer) => change({ customer })}
            />
          </div>
        </FieldStack>
      </form>
    </Dialog>
  );
}

/**
 * Serves both radio groups; the types also pass an icon as children and `onPointerUp`, the kinds
 * of building neither.
 */
interface ChoiceProps {
  /** The name that its radio buttons share. */
  group: string;
  title: string;
  about: string;
  checked: boolean;
  onChoose: () => void;
  onPointerUp?: () => void;
  children?: ReactNode;
}

/** One answer of several, with what it means. */
function Choice({ group, title, about, checked, onChoose, onPointerUp, children }: ChoiceProps) {
  // The radio button lies inside its label, so a click on the icon or the text chooses it as well.
  // The pointer is listened to on the label, apart from `onChange`, which the arrow keys trigger
  // too.
  return (
    <label className={styles.type} onPointerUp={onPointerUp}>
      <input type="radio" name={group} checked={checked} onChange={onChoose} />
      {children}
      <strong>{title}</strong>
      <span>{about}</span>
    </label>
  );
}
