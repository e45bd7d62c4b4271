// Which sections the engineering proposal has, in both of its forms: as a document of its own, and as the lettered
// appendices of a sales proposal.
import type { KpBuildFlags } from '../../../core/proposal/content/context.ts';
import type { KpModel } from '../../../core/proposal/content/kpModel.ts';
import { buildTitle } from '../../../core/proposal/content/vocabulary.ts';
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import {
  KP_NUMBERED_SECTIONS,
  KP_SECTION_TITLES,
  type KpNumberedSection,
  layoutSectionTitle,
} from '../../../core/proposal/kpSheets.ts';
import type { KpState } from '../../../core/records.ts';
import { lowerFirst } from '../../../core/text/words.ts';
import { type AppendixEntry, customSections, customTitle, sectionTest } from '../sheets/sheetSet.ts';

export type TkpMode = 'doc' | 'appendix';
/** What of the construction part is built. */
export type BuiltParts = Pick<KpBuildFlags, 'canopy' | 'frame'>;

/** The settings of the proposal that decide which sections are shown. */
type ShownParts = Pick<KpState, 'off' | 'sections'>;

export interface SectionPlan {
  /** Sections in the order of the document. */
  list: readonly KpNumberedSection[];
  /** "4", or the letter of an appendix; "" for a section that is not shown. */
  no: (id: KpNumberedSection) => string;
  title: (id: KpNumberedSection) => string;
  /** The appendix of norms and limits is shown, under this letter. */
  norms: boolean;
  normsNo: string;
}

/** Ё, З, Й and О are no letters of appendices. */
const LETTERS = 'АБВГДЕЖИКЛМНПРСТУФ';

export const NORMS_TITLE = 'Нормы, источники и границы точности';

const APPENDICES: Partial<Record<KpNumberedSection, { title?: string; short: string }>> = {
  calc: { short: 'расчёт' },
  equip: {
    title: 'Холодильное оборудование: решения, проверки, паспорта',
    short: 'решения и паспорта оборудования',
  },
  layout: { title: 'Расстановка оборудования и схемы холодильных систем', short: 'расстановка и схемы' },
  envelope: { title: 'Ограждающие конструкции и раскрой панелей', short: 'раскрой панелей' },
  electric: { title: 'Электроснабжение: щиты управления', short: 'щиты' },
  build: { short: 'стройка' },
};

export function tkpSections(
  m: KpModel,
  kp: ShownParts,
  variant: KpKind,
  built: BuiltParts,
  mode: TkpMode = 'doc',
): SectionPlan {
  const isDoc = mode === 'doc';
  const shown = isDoc ? documentSections(m, kp, variant, built) : appendixSections(m, kp, built);
  const list = KP_NUMBERED_SECTIONS.filter((id) => shown[id]);
  const on = sectionTest({ variant: isDoc ? variant : 'full', off: kp.off });
  return {
    list,
    no: (id) => {
      const place = list.indexOf(id);
      if (place < 0) return '';
      return isDoc ? String(place + 1) : (LETTERS[place] ?? String(place + 1));
    },
    title: (id) => {
      if (id === 'build') return buildTitle(built);
      if (id === 'layout' && m.schemes.length === 0) return layoutSectionTitle(m);
      if (id === 'custom') return customTitle(customSections(kp, variant));
      return (!isDoc && APPENDICES[id]?.title) || KP_SECTION_TITLES[id];
    },
    norms: (!isDoc || variant === 'full') && (on('sources') || (on('limits') && m.limits.length > 0)),
    normsNo: isDoc ? 'А' : (LETTERS[list.length] ?? 'Я'),
  };
}

/** The appendices as the contents of the sales proposal name them. */
export function appendixList(m: KpModel, kp: ShownParts, built: BuiltParts): AppendixEntry[] {
  const { list, no, title, norms, normsNo } = tkpSections(m, kp, 'full', built, 'appendix');
  const shortOf = (id: KpNumberedSection) =>
    id === 'layout' && m.schemes.length === 0 ? lowerFirst(title(id)) : (APPENDICES[id]?.short ?? title(id));
  return [
    ...list.map((id) => ({ id, no: no(id), title: title(id), short: shortOf(id) })),
    ...(norms ? [{ no: normsNo, title: NORMS_TITLE, short: 'нормы' }] : []),
  ];
}

type Shown = Partial<Record<KpNumberedSection, boolean>>;

function documentSections(
  m: KpModel,
  kp: ShownParts,
  variant: KpKind,
  built: BuiltParts,
): Record<KpNumberedSection, boolean> {
  const on = sectionTest({ variant, off: kp.off });
  const isFull = variant === 'full';
  const isCold = m.cold.length > 0;
  return {
    ...technicalSections(m, kp, variant, built),
    customer: true,
    params: m.rooms.length > 0 && on('params') && m.object.rows.length > 0,
    tz: isCold && on('basis') && m.inputs.some(({ rows }) => rows.length > 0),
    equip: isCold && (on('summary') || (isFull && (on('system') || on('options')))),
    envelope: m.rooms.length > 0 && (on('envelope') || (on('cutting') && m.cuts.length > 0)),
    price: on('price'),
    custom: customSections(kp, variant).length > 0,
    scope: on('scope') || (on('need') && m.needs.length > 0),
    terms: on('terms'),
    company: true,
  };
}

function appendixSections(m: KpModel, kp: ShownParts, built: BuiltParts): Shown {
  const on = sectionTest({ variant: 'full', off: kp.off });
  const isSkippedTold = on('options') && m.skipped.some(({ rows }) => rows.length > 0);
  return {
    ...technicalSections(m, kp, 'full', built),
    equip: m.cold.length > 0 && ((on('system') && m.equipment.length > 0) || isSkippedTold),
    envelope:
      m.rooms.length > 0 && ((on('cutting') && m.cuts.length > 0) || (on('envelope') && m.spec.length > 0)),
  };
}

/**
 * The technical sections, which both forms show under the same conditions. The short proposal has no item but the
 * panels.
 */
function technicalSections(m: KpModel, kp: ShownParts, variant: KpKind, { canopy, frame }: BuiltParts) {
  const on = sectionTest({ variant, off: kp.off });
  const isCold = m.cold.length > 0;
  return {
    calc: isCold && ((on('loads') && m.balanceTable !== undefined) || (on('sens') && m.sens !== undefined)),
    layout:
      (m.schemes.length > 0 && (on('layout') || on('scheme'))) || (on('storage') && m.storage.length > 0),
    electric: m.elec.length > 0 && on('electric'),
    build: (canopy || frame) && on('canopy'),
  };
}
