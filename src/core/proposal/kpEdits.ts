// Changes of the commercial proposal by name: its settings, sections, notes and price lines.
import * as z from 'zod';
import { copyRecord, textOf } from '../plainRecords.ts';
import type { KpCustomSection, KpExtraLine, KpState } from '../records.ts';
import { decimalText, price } from '../text/numbers.ts';
import { DEFAULT_KP } from './kpDefaults.ts';
import { checked, KP_FIELDS } from './kpFields.ts';
import {
  KP_NOTE_SECTIONS,
  KP_SECTIONS,
  kpSectionNote,
  noteKeys,
  sectionOn,
  toggleSection,
} from './kpSections.ts';
import type { SoldScope } from './soldScope.ts';

export interface KpChange {
  /** Russian title of what changed. */
  field: string;
  from: string;
  to: string;
}

export interface KpEditResult {
  kp: KpState;
  /** What changed; empty when everything was already so. */
  changes: KpChange[];
  /** Id of an added section or price line. */
  id?: string;
}

interface KpAction {
  title: string;
  /** What the action takes, for the assistant. */
  help: string;
  run: (kp: KpState, edit: ActionEdit) => KpEditResult;
}

interface ActionEdit {
  title: string;
  value: unknown;
  target: string | undefined;
  /** An id for what the action adds; it begins with the letter. */
  idFor: (letter: 's' | 'x', items: readonly { id: string }[]) => string;
}

const NOTE_MAX = 600;

/** Actions in the order in which they are listed to the user. */
const KP_ACTIONS: Readonly<Record<string, KpAction>> = {
  'section.show': {
    title: 'КП: показать раздел',
    help: `value — id раздела: ${KP_SECTIONS.map(({ id, title }) => `${id} (${title})`).join(', ')}`,
    run: (kp, edit) => showSection(kp, edit, true),
  },
  'section.hide': {
    title: 'КП: скрыть раздел',
    help: 'value — id раздела',
    run: (kp, edit) => showSection(kp, edit, false),
  },
  'section.custom': {
    title: 'КП: свой раздел',
    help: 'value {id?, title, text, version: short|full|both} — без id добавить, с id изменить; {id, remove: true} — удалить',
    run: editSection,
  },
  extra: {
    title: 'КП: позиция вне расчёта',
    help: 'value {id?, title, qty, unit, price (₽ без НДС за ед.), option?} — без id добавить, с id изменить; {id, remove: true} — удалить; option: true — опция, не входит в итог',
    run: editExtraLine,
  },
  'line.hide': {
    title: 'КП: убрать строку состава из КП и стоимости',
    help: 'value — ключ строки (key из get_kp → lines)',
    run: (kp, edit) => showLine(kp, edit, false),
  },
  'line.show': {
    title: 'КП: вернуть строку состава',
    help: 'value — ключ строки',
    run: (kp, edit) => showLine(kp, edit, true),
  },
  note: {
    title: 'КП: примечание к разделу',
    help: `target — id раздела: ${KP_NOTE_SECTIONS.join(', ')}; value — текст (пусто — убрать)`,
    run: setNote,
  },
};

/** A field of the proposal or an action on it, by name. */
export interface KpEdit {
  field: string;
  value?: unknown;
  /** The section of a note. */
  target?: string;
  /** Id of what the edit adds, so that the same edit made elsewhere gives the same proposal. */
  id?: string;
}

/**
 * The proposal after one edit; `kp` stays as it was. A refusal is an error with the text for the user. `scope` says what
 * the object sells.
 */
export function applyKpEdit(
  kp: KpState | undefined,
  { field: name, value, target, id: newId }: KpEdit,
  scope?: () => SoldScope,
  now = Date.now(),
): KpEditResult {
  const before = copyRecord(kp ?? DEFAULT_KP);
  if (Object.hasOwn(KP_FIELDS, name)) {
    const { title, read, write } = KP_FIELDS[name]!;
    const after = write(before, value, scope);
    const to = name === 'pitch.reset' ? `автотекст (${value})` : short(read(after, scope));
    return { kp: after, changes: [{ field: title, from: short(read(before, scope)), to }] };
  }
  if (!Object.hasOwn(KP_ACTIONS, name)) {
    const names = [...Object.keys(KP_FIELDS), ...Object.keys(KP_ACTIONS)];
    throw new Error(`Нет поля КП «${name}». Поля: ${names.join(', ')}.`);
  }
  const { title, run } = KP_ACTIONS[name]!;
  return run(before, {
    title,
    value,
    target,
    idFor(letter, items) {
      const isTaken = (id: string) => items.some((item) => item.id === id);
      if (newId && !isTaken(newId)) return newId;
      let time = now; // several edits of one call fall into the same millisecond
      while (isTaken(letter + time.toString(36))) time += 1;
      return letter + time.toString(36);
    },
  });
}

/** A value on one line of at most `n` characters. */
export function short(value: unknown, n = 160): string {
  const line = lineOf(value);
  return line.length > n ? `${line.slice(0, n - 1)}…` : line;
}

/** What can be edited, for the assistant. */
export function kpFieldsHelp(): string {
  const lines = [...Object.entries(KP_FIELDS), ...Object.entries(KP_ACTIONS)].map(
    ([name, { title, help }]) => `- ${name}: ${title}; ${help}`,
  );
  return ['Поля КП (action "kp", field, value, target?):', ...lines].join('\n');
}

function lineOf(value: unknown): string {
  if (value === undefined || value === null || value === '') return '—';
  if (typeof value === 'boolean') return value ? 'да' : 'нет';
  if (!Array.isArray(value)) return String(value);
  return value
    .map((item) =>
      typeof item === 'object' && item !== null ? Object.values(item).join(': ') : String(item),
    )
    .join(' · ');
}

function showSection(kp: KpState, { title, value }: ActionEdit, show: boolean): KpEditResult {
  const wanted = textOf(value);
  const section = KP_SECTIONS.find(
    (one) => one.id === wanted || one.title.toLowerCase() === wanted.toLowerCase(),
  );
  if (!section) {
    throw new Error(`Нет раздела «${wanted}». Разделы: ${KP_SECTIONS.map(({ id }) => id).join(', ')}.`);
  }
  if (sectionOn(kp, section.id) === show) return { kp, changes: [] };
  const [from, to] = show ? ['скрыт', 'показан'] : ['показан', 'скрыт'];
  return {
    kp: toggleSection(kp, section.id),
    changes: [{ field: `${title}: ${section.title}`, from: from!, to: to! }],
  };
}

/** Shows or hides a line of the estimate. Its key is taken as it is: the estimate may get such a line later. */
function showLine(kp: KpState, { title, value }: ActionEdit, show: boolean): KpEditResult {
  const key = textOf(value).trim();
  if (key === '') throw new Error('Нужен ключ строки (key из get_kp → lines).');
  const hidden = kp.hidden ?? [];
  if (hidden.includes(key) !== show) return { kp, changes: [] };
  return {
    kp: { ...kp, hidden: show ? hidden.filter((other) => other !== key) : [...hidden, key] },
    changes: [{ field: title, from: key, to: show ? 'возвращена' : 'убрана' }],
  };
}

function setNote(kp: KpState, { title, value, target }: ActionEdit): KpEditResult {
  if (!target) throw new Error('note: укажите target — id раздела.');
  const id = KP_NOTE_SECTIONS.find((one) => one === target);
  if (!id) {
    throw new Error(
      `Примечание к «${target}» не печатается. Разделы с примечанием: ${KP_NOTE_SECTIONS.join(', ')}.`,
    );
  }
  const text = textOf(value).trim();
  if (text.length > NOTE_MAX) throw new Error(`Примечание длиннее ${NOTE_MAX} знаков.`);
  const texts = { ...kp.texts };
  for (const key of noteKeys(id)) delete texts[key];
  if (text !== '') texts[id] = text;
  const section = KP_SECTIONS.find((one) => one.id === id)!;
  return {
    kp: { ...kp, texts },
    changes: [{ field: `${title}: ${section.title}`, from: short(kpSectionNote(kp, id)), to: short(text) }],
  };
}

const SECTION = z.object({
  id: z.string().exactOptional(),
  remove: z.boolean().exactOptional(),
  title: z.string().trim().max(80).exactOptional(),
  text: z.string().trim().max(3000).exactOptional(),
  version: z.enum(['short', 'full', 'both']).exactOptional(),
});

function editSection(kp: KpState, { title: action, value, idFor }: ActionEdit): KpEditResult {
  const { id, remove, ...given } = checked(SECTION, value, 'Свой раздел', '');
  const sections = kp.sections ?? [];
  const old = itemWith(id, remove, sections, 'своего раздела');
  if (!old) {
    const { title = '', text = '', version = 'both' } = given;
    if (title === '' && text === '') throw new Error('Новый раздел: нужны title и text.');
    const added: KpCustomSection = { id: idFor('s', sections), title, text, version };
    return {
      kp: { ...kp, sections: [...sections, added] },
      changes: [{ field: action, from: '—', to: `«${title}»: ${short(text, 100)}` }],
      id: added.id,
    };
  }
  if (remove) {
    return {
      kp: { ...kp, sections: sections.filter((section) => section !== old) },
      changes: [{ field: action, from: old.title, to: 'удалён' }],
    };
  }
  const next = { ...old, ...given };
  return {
    kp: { ...kp, sections: sections.map((section) => (section === old ? next : section)) },
    changes: [{ field: `${action} «${old.title}»`, from: short(old.text), to: short(next.text) }],
  };
}

const EXTRA = z.object({
  id: z.string().exactOptional(),
  remove: z.boolean().exactOptional(),
  title: z.string().trim().max(120).exactOptional(),
  qty: z.number().gt(0).exactOptional(),
  unit: z.string().trim().max(12).exactOptional(),
  price: z.number().exactOptional(), // negative: a discount
  option: z.boolean().exactOptional(),
});

function editExtraLine(kp: KpState, { title: action, value, idFor }: ActionEdit): KpEditResult {
  const { id, remove, ...given } = checked(EXTRA, value, 'Позиция', '');
  const lines = kp.extra ?? [];
  const old = itemWith(id, remove, lines, 'позиции');
  if (!old) {
    const { title, price: perUnit, qty = 1, unit = 'шт', option } = given;
    if (!title || perUnit === undefined) throw new Error('Новая позиция: нужны title и price.');
    const added: KpExtraLine = { id: idFor('x', lines), title, qty, unit, price: perUnit };
    if (option) added.option = true;
    return {
      kp: { ...kp, extra: [...lines, added] },
      changes: [{ field: action, from: '—', to: lineText(added) }],
      id: added.id,
    };
  }
  if (remove) {
    return {
      kp: { ...kp, extra: lines.filter((line) => line !== old) },
      changes: [{ field: action, from: lineText(old), to: 'удалена' }],
    };
  }
  const next = { ...old, ...given };
  return {
    kp: { ...kp, extra: lines.map((line) => (line === old ? next : line)) },
    changes: [{ field: action, from: lineText(old), to: lineText(next) }],
  };
}

/** The item that an edit names; nothing when it adds one. */
function itemWith<Item extends { id: string; title: string }>(
  id: string | undefined,
  remove: boolean | undefined,
  items: readonly Item[],
  what: string,
): Item | undefined {
  if (!id) {
    if (remove) throw new Error('Чтобы удалить, укажите id.');
    return undefined;
  }
  const found = items.find((item) => item.id === id);
  if (found) return found;
  const known = items.map((item) => `${item.id} «${item.title}»`).join(', ') || 'нет';
  throw new Error(`Нет ${what} с id «${id}». Есть: ${known}.`);
}

function lineText({ title, qty, unit, price: perUnit, option }: KpExtraLine): string {
  return `${title}: ${decimalText(qty)} ${unit} × ${price(perUnit)} без НДС${option ? ' (опция)' : ''}`;
}
