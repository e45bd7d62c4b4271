// The edits that are made on the sheets, as functions over the newest proposal. The document's look is none of them.
import { kpStages, withStages } from '../../core/proposal/kpDefaults.ts';
import { type KpNoteSection, kpSectionNote, noteKeys } from '../../core/proposal/kpSections.ts';
import type { SoldScope } from '../../core/proposal/soldScope.ts';
import type { KpCustomSection, KpExtraLine, KpPitch, KpState, PitchCard, Stage } from '../../core/records.ts';

export type KpChange = (kp: KpState) => KpState;

/** A new id: that of the engineer's own section begins with "s", that of a price line with "x". */
export function newKpId(letter: 's' | 'x', now: number = Date.now()): string {
  return letter + now.toString(36);
}

export function patchKp(patch: Partial<KpState>): KpChange {
  return (kp) => ({ ...kp, ...patch });
}

/** A text of the pitch, which from then on is the engineer's. */
export function patchPitch(patch: (pitch: KpPitch) => KpPitch, now: Date = new Date()): KpChange {
  return (kp) => ({
    ...kp,
    pitch: { ...patch(kp.pitch ?? {}), by: 'engineer', at: now.toISOString() },
  });
}

export function patchPitchCard(index: number, patch: Partial<PitchCard>): KpChange {
  return patchPitch((pitch) => ({ ...pitch, key: patched(pitch.key ?? [], index, patch) }));
}

/** The proposal without its own texts: the automatic ones come back. */
export function withoutPitch({ pitch: _, ...kp }: KpState): KpState {
  return kp;
}

/** The note as it is typed: a blank at its end must not vanish. */
export function typedNote(kp: KpState, section: KpNoteSection): string {
  const { texts = {} } = kp;
  const textOf = (key: string) => (Object.hasOwn(texts, key) ? texts[key]! : '');
  const isOlder = noteKeys(section).some((key) => key !== section && textOf(key).trim() !== '');
  return isOlder ? kpSectionNote(kp, section) : textOf(section);
}

/** The note of a section; it also takes the place of those that older projects keep under other names. */
export function setNote(section: KpNoteSection, text: string): KpChange {
  return (kp) => {
    const texts = { ...kp.texts };
    for (const key of noteKeys(section)) delete texts[key];
    return { ...kp, texts: { ...texts, [section]: text } };
  };
}

/** Sets the look. Without one the document has the first look. */
export function setLook(id: string): KpChange {
  return ({ look: _, ...kp }) => (id === 'mix' ? kp : { ...kp, look: id });
}

// ---------------------------------------------------------------- lists

export function patchStage(index: number, patch: Partial<Stage>, scope?: SoldScope): KpChange {
  return (kp) => withStages(kp, patched(kpStages(kp, scope), index, patch), scope);
}

export function addSection(version: KpCustomSection['version'], id: string): KpChange {
  return (kp) => ({ ...kp, sections: [...(kp.sections ?? []), { id, title: '', text: '', version }] });
}

export function patchSection(id: string, patch: Partial<KpCustomSection>): KpChange {
  return (kp) => ({ ...kp, sections: patchedById(kp.sections, id, patch) });
}

export function removeSection(id: string): KpChange {
  return (kp) => ({ ...kp, sections: (kp.sections ?? []).filter((section) => section.id !== id) });
}

/** A line outside the calculation, or an option, which is in no total. */
export function addExtraLine(isOption: boolean, id: string): KpChange {
  const line = { id, title: '', qty: 1, unit: 'шт', price: 0, ...(isOption && { option: true }) };
  return (kp) => ({ ...kp, extra: [...(kp.extra ?? []), line] });
}

export function patchExtraLine(id: string, patch: Partial<KpExtraLine>): KpChange {
  return (kp) => ({ ...kp, extra: patchedById(kp.extra, id, patch) });
}

export function setOption(id: string, isOption: boolean): KpChange {
  return (kp) => ({
    ...kp,
    extra: (kp.extra ?? []).map((line) => {
      if (line.id !== id) return line;
      const { option: _, ...rest } = line;
      return isOption ? { ...rest, option: true } : rest;
    }),
  });
}

export function removeExtraLine(id: string): KpChange {
  return (kp) => ({ ...kp, extra: (kp.extra ?? []).filter((line) => line.id !== id) });
}

function patched<Item>(items: readonly Readonly<Item>[], index: number, patch: Partial<Item>): Item[] {
  return items.map((item, i) => (i === index ? { ...item, ...patch } : item));
}

function patchedById<Item extends { id: string }>(
  items: readonly Item[] = [],
  id: string,
  patch: Partial<Item>,
): Item[] {
  return items.map((item) => (item.id === id ? { ...item, ...patch } : item));
}
