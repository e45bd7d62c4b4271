// The sections of the commercial proposal: which are shown, and which carry a note of the engineer.
import type { KpState } from '../records.ts';

export interface KpSectionDef<Id extends string = KpSectionId> {
  id: Id;
  title: string;
  /** Belongs to the short proposal too; the full one has every section. */
  short: boolean;
  full: true;
  /** Hidden until the engineer shows it. */
  defaultOff?: boolean;
}

const SECTIONS = [
  inBoth('model3d', 'Титул: общий вид склада (3D)'),
  inBoth('key', 'Общие параметры: три решения, которые определяют проект'),
  inBoth('params', 'Общие параметры объекта'),
  inBoth('basis', 'Техническое задание'),
  inFull('loads', 'Расчёт: тепловой баланс'),
  inFull('sens', 'Расчёт: что изменит мощность'),
  inBoth('summary', 'Оборудование: итог по камерам и решения'),
  inFull('system', 'Оборудование: паспорта'),
  { ...inFull('options', 'Оборудование: что не включили и почему'), defaultOff: true },
  inFull('layout', 'План расстановки оборудования'),
  inFull('storage', 'Складирование: расстановка стеллажей и тары'),
  inFull('scheme', 'Схема холодильной системы'),
  inBoth('envelope', 'Ограждающие конструкции'),
  inFull('cutting', 'Раскрой панелей'),
  inBoth('electric', 'Электроснабжение и автоматика'),
  inFull('canopy', 'Строительная часть и навес'),
  inFull('drawings', 'КР: чертежи стройки (упрощённо)'),
  inBoth('price', 'Стоимость по системам'),
  inBoth('priceNotes', 'Стоимость: опции строками (в итог не входят)'),
  inBoth('scope', 'Состав работ: входит и не входит'),
  inBoth('need', 'Что нужно от заказчика'),
  inBoth('terms', 'Сроки, оплата, гарантия'),
  inBoth('why', 'О компании'),
  inBoth('requisites', 'Реквизиты'),
  { ...inFull('sources', 'Приложение: нормы и источники'), defaultOff: true },
  { ...inFull('limits', 'Приложение: границы точности'), defaultOff: true },
];

export type KpSectionId = (typeof SECTIONS)[number]['id'];

/** Sections in the order of the document. */
export const KP_SECTIONS: readonly KpSectionDef[] = SECTIONS;

/** Sections whose sheets print the engineer's note. */
export const KP_NOTE_SECTIONS = [
  'params',
  'basis',
  'loads',
  'sens',
  'summary',
  'system',
  'options',
  'layout',
  'storage',
  'scheme',
  'envelope',
  'cutting',
  'electric',
  'canopy',
] as const satisfies readonly KpSectionId[];
export type KpNoteSection = (typeof KP_NOTE_SECTIONS)[number];

const OFF_AT_FIRST: readonly string[] = KP_SECTIONS.filter((section) => section.defaultOff).map(
  ({ id }) => id,
);

/** Whether the engineer shows the section; the short proposal leaves some of them out nevertheless. */
export function sectionOn(kp: Pick<KpState, 'off'>, id: KpSectionId): boolean {
  return !offIn(kp).includes(id);
}

export function toggleSection(kp: KpState, id: KpSectionId): KpState {
  const off = offIn(kp);
  return { ...kp, off: off.includes(id) ? off.filter((other) => other !== id) : [...off, id] };
}

/** The engineer's note under a section. */
export function kpSectionNote({ texts = {} }: KpState, id: KpNoteSection): string {
  return noteKeys(id)
    .map((key) => (Object.hasOwn(texts, key) ? texts[key]! : ''))
    .filter((text) => text.trim() !== '')
    .join('\n')
    .trim();
}

/** Where the notes of a section are stored: older projects have one on the coolers, now part of the system. */
export function noteKeys(id: KpNoteSection): string[] {
  return id === 'system' ? ['coolers', 'system'] : [id];
}

/** The sections switched off: an empty list hides nothing, a missing one what starts hidden. */
function offIn({ off }: Pick<KpState, 'off'>): readonly string[] {
  return off ?? OFF_AT_FIRST;
}

function inBoth<Id extends string>(id: Id, title: string): KpSectionDef<Id> {
  return { id, title, short: true, full: true };
}

function inFull<Id extends string>(id: Id, title: string): KpSectionDef<Id> {
  return { id, title, short: false, full: true };
}
