// Fields on the sheets. They look like the text that they become, and show that they are fields when one comes near.
import { type ComponentProps, useMemo } from 'react';
import {
  KP_SECTIONS,
  type KpNoteSection,
  type KpSectionId,
  kpSectionNote,
  toggleSection,
} from '../../../core/proposal/kpSections.ts';
import { classes } from '../../kit/classes.ts';
import { NumberInput, type NumberInputProps } from '../../kit/fields/NumberField.tsx';
import { type KpChange, newKpId, setNote, typedNote } from '../editing.ts';
import { useProposal } from '../proposalInHand.ts';
import type { SheetProps } from './sheetDoc.ts';
import { KpLines } from './sheetParts.tsx';

interface TextFieldProps {
  /** The accessible name. */
  label: string;
  value: string;
  onChange: (text: string) => void;
}

export function KpInput({
  label,
  value,
  onChange,
  className,
  ...rest
}: TextFieldProps & Omit<ComponentProps<'input'>, keyof TextFieldProps>) {
  return (
    <input
      {...rest}
      className={classes('kpd-field', className)}
      aria-label={label}
      autoComplete="off"
      value={value}
      onChange={(event) => onChange(event.target.value)}
    />
  );
}

/** A field as high as its text, and never lower than `rows`. */
export function KpArea({
  label,
  value,
  onChange,
  rows = 1,
  className,
  ...rest
}: TextFieldProps & Omit<ComponentProps<'textarea'>, keyof TextFieldProps>) {
  return (
    <textarea
      {...rest}
      className={classes('kpd-field kpd-area', className)}
      style={{ minHeight: `${rows}lh` }}
      aria-label={label}
      value={value}
      onChange={(event) => onChange(event.target.value)}
    />
  );
}

export function KpNumber({ label, className, ...rest }: NumberInputProps & { label: string }) {
  return <NumberInput {...rest} aria-label={label} className={classes('kpd-number', className)} />;
}

// ---------------------------------------------------------------- what the engineer adds

/** The line or section that was added last, until its first field has been entered. */
let added: string | undefined;

export interface KpAddButtonProps {
  /** With which its id begins. */
  letter: Parameters<typeof newKpId>[0];
  add: (id: string) => KpChange;
  children: string;
}

/** Adds a line or a section, and what is typed next stands in it. */
export function KpAddButton({ letter, add, children }: KpAddButtonProps) {
  const { edit } = useProposal();
  const onClick = () => {
    added = newKpId(letter);
    edit?.change(add(added));
  };
  return (
    <button type="button" onClick={onClick}>
      {children}
    </button>
  );
}

/** Ref of the first field of a line or section: one that has just been added gets the cursor. */
export function enterAdded(id: string): (field: HTMLInputElement | null) => void {
  return (field) => {
    if (!field || id !== added) return;
    added = undefined;
    field.focus();
  };
}

// ---------------------------------------------------------------- tools of a section

/** `hide` and `note` of the sheets. They read what is typed by themselves, so that the sheets need not. */
export function useSectionTools(editing: boolean): Pick<SheetProps, 'hide' | 'note'> {
  return useMemo(
    () => ({
      hide: (section) => editing && <HideButton section={section} />,
      note: (section) => (editing ? <NoteField section={section} /> : <PrintedNote section={section} />),
    }),
    [editing],
  );
}

function HideButton({ section }: { section: KpSectionId }) {
  const { edit } = useProposal();
  const { title } = KP_SECTIONS.find(({ id }) => id === section)!;
  return (
    <button
      type="button"
      className="kpd-x"
      data-tip={`Убрать из КП: ${title}. Вернуть можно в меню «Разделы».`}
      onClick={() => edit?.change((kp) => toggleSection(kp, section))}
    >
      скрыть раздел
    </button>
  );
}

function NoteField({ section }: { section: KpNoteSection }) {
  const { kp, edit } = useProposal();
  return (
    <KpArea
      className="kpd-note"
      label="Примечание инженера"
      placeholder="Примечание инженера к разделу (необязательно)"
      rows={2}
      value={typedNote(kp, section)}
      onChange={(text) => edit?.change(setNote(section, text))}
    />
  );
}

function PrintedNote({ section }: { section: KpNoteSection }) {
  const text = kpSectionNote(useProposal().kp, section);
  return text && <KpLines className="kpd-note" text={text} />;
}
