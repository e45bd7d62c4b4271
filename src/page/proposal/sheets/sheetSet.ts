// Which sheets and numbered sections a proposal has, where each section begins, and the numbers of both.
import type { KpModel } from '../../../core/proposal/content/kpModel.ts';
import type { KpKind } from '../../../core/proposal/kpPdfName.ts';
import { KP_SECTIONS, type KpSectionId, sectionOn } from '../../../core/proposal/kpSections.ts';
import {
  KP_NUMBERED_SECTIONS,
  KP_SECTION_TITLES,
  KP_SHEETS,
  type KpNumberedSection,
  type KpSheetId,
} from '../../../core/proposal/kpSheets.ts';
import type { KpCustomSection, KpState } from '../../../core/records.ts';
import type { KpPageCounts } from '../pages/pageKeeper.ts';

/** An engineering appendix behind the sales sheets. */
export interface AppendixEntry {
  /** Section of the appendix; absent: norms and limits. */
  id?: KpNumberedSection;
  /** Letter of the appendix. */
  no: string;
  title: string;
  short: string;
}

export interface SheetSetInput {
  m: Pick<
    KpModel,
    | 'rooms'
    | 'cold'
    | 'inputs'
    | 'balanceTable'
    | 'sens'
    | 'schemes'
    | 'storage'
    | 'cuts'
    | 'envelope'
    | 'elec'
    | 'needs'
    | 'equipment'
    | 'skipped'
    | 'limits'
  >;
  /** Length of the sales sheets: with appendices they are those of the short proposal. */
  variant: KpKind;
  off: KpState['off'];
  /** The engineer has written a section for this proposal. */
  hasCustom: boolean;
  /** There is a canopy or a frame to build. */
  hasBuild: boolean;
  appendices?: readonly AppendixEntry[] | undefined;
  /** The engineer has remarked something on the walls. */
  hasEnvelopeNote?: boolean;
  /** Something would stand under the heading of the firm. */
  hasCompany?: boolean;
}

export interface SheetSet {
  sections: readonly KpNumberedSection[];
  sheets: readonly KpSheetId[];
  /** The sheet on which a section begins. */
  homes: Readonly<Record<KpNumberedSection, KpSheetId>>;
}

export function sheetSet(input: SheetSetInput): SheetSet {
  const { m, hasCustom, hasBuild, appendices = [], hasEnvelopeNote = false, hasCompany = true } = input;
  const on = sectionTest(input);
  const isFull = input.variant === 'full';
  const hasRooms = m.rooms.length > 0;
  const isCold = m.cold.length > 0;
  const inAppendix = (id: KpNumberedSection) => appendices.some((entry) => entry.id === id);
  /** The panels are in the appendix, what is said of them stands beside the equipment. */
  const isEnvelopeMoved = inAppendix('envelope') && isCold && on('summary');
  /** Whether nothing but a reference would stand under its heading. */
  const isEnvelopeEmpty = inAppendix('envelope') && m.envelope.length === 0 && !hasEnvelopeNote;

  const wanted: Record<KpNumberedSection, boolean> = {
    customer: true,
    params: hasRooms && on('params'),
    tz: isCold && on('basis') && m.inputs.some(({ rows }) => rows.length > 0),
    calc:
      isFull &&
      isCold &&
      ((on('loads') && m.balanceTable !== undefined) || (on('sens') && m.sens !== undefined)),
    equip: isCold && (on('summary') || (isFull && (on('system') || on('options')))),
    layout:
      isFull &&
      ((m.schemes.length > 0 && (on('layout') || on('scheme'))) || (on('storage') && m.storage.length > 0)),
    envelope:
      hasRooms && !isEnvelopeEmpty && (on('envelope') || (isFull && on('cutting') && m.cuts.length > 0)),
    electric: m.elec.length > 0 && on('electric') && !inAppendix('electric'),
    build: isFull && hasBuild && on('canopy'),
    price: on('price'),
    custom: hasCustom,
    scope: on('scope') || (on('need') && m.needs.length > 0),
    terms: on('terms'),
    company: hasCompany,
  };
  const shown: Record<KpSheetId, boolean> = {
    cover: true,
    object: wanted.params,
    tz: wanted.tz,
    loads: wanted.calc,
    equipment: isCold && on('summary'),
    passports:
      isFull &&
      isCold &&
      ((on('system') && m.equipment.length > 0) ||
        (on('options') && m.skipped.some(({ rows }) => rows.length > 0))),
    layout: isFull && m.schemes.length > 0 && on('layout'),
    storage: isFull && on('storage') && m.storage.length > 0,
    scheme: isFull && m.schemes.length > 0 && on('scheme'),
    envelope: (wanted.envelope && !isEnvelopeMoved) || (!isFull && wanted.electric),
    electric: isFull && wanted.electric,
    canopy: wanted.build,
    price: wanted.price,
    custom: wanted.custom,
    terms: true,
    appendix: isFull && (on('sources') || (on('limits') && m.limits.length > 0)),
  };
  const sheets = KP_SHEETS.filter((id) => shown[id]);
  const firstOf = (...ids: KpSheetId[]) => ids.find((id) => sheets.includes(id)) ?? ids[0]!;
  const homes: Record<KpNumberedSection, KpSheetId> = {
    customer: 'cover',
    params: 'object',
    tz: 'tz',
    calc: 'loads',
    equip: firstOf('equipment', 'passports'),
    layout: firstOf('layout', 'storage', 'scheme'),
    envelope: isEnvelopeMoved ? 'equipment' : 'envelope',
    electric: isFull ? 'electric' : 'envelope',
    build: 'canopy',
    price: 'price',
    custom: 'custom',
    scope: 'terms',
    terms: 'terms',
    company: 'terms',
  };
  const sections = KP_NUMBERED_SECTIONS.filter((id) => wanted[id] && sheets.includes(homes[id]));
  return { sections, sheets, homes };
}

/** Whether a section of the proposal is shown in this variant. */
export function sectionTest({
  variant,
  off,
}: Pick<SheetSetInput, 'variant' | 'off'>): (id: KpSectionId) => boolean {
  const kp = off ? { off } : {};
  return (id) => KP_SECTIONS.some((section) => section.id === id && section[variant]) && sectionOn(kp, id);
}

/** The engineer's own sections that belong to the proposal. */
export function customSections(
  { sections = [] }: Pick<KpState, 'sections'>,
  kind: KpKind,
): KpCustomSection[] {
  return sections.filter(({ version }) => version === 'both' || version === kind);
}

/** What the section of these is called: a single one gives its own title. */
export function customTitle(sections: readonly KpCustomSection[]): string {
  const [first, ...others] = sections;
  return (others.length === 0 && first?.title.trim()) || KP_SECTION_TITLES.custom;
}

export interface SheetNumbers {
  /** The first page of a sheet, from 1; nothing for one that is not shown. */
  no: (sheet: KpSheetId) => number | undefined;
  /** The number of a section. */
  sec: (section: KpNumberedSection) => number | undefined;
  /** The page on which it begins. */
  pageOf: (section: KpNumberedSection) => number | undefined;
  total: number;
}

/** The numbers of sheets and sections. A sheet whose pages are not counted yet has one. */
export function sheetNumbers({ sections, sheets, homes }: SheetSet, pages: KpPageCounts): SheetNumbers {
  const firstPages = new Map<KpSheetId, number>();
  let total = 0;
  for (const sheet of sheets) {
    firstPages.set(sheet, total + 1 - (pages[`on:${sheet}`] ?? 0));
    total += pages[sheet] ?? 1;
  }
  const sec = (section: KpNumberedSection) => sections.indexOf(section) + 1 || undefined;
  return {
    no: (sheet) => firstPages.get(sheet),
    sec,
    pageOf: (section) => sec(section) && firstPages.get(homes[section])! + (pages[`sec:${section}`] ?? 0),
    total,
  };
}
