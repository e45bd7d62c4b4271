import { expect, it } from 'vitest';
import type { KpState } from '../records.ts';
import { companyKp, DEFAULT_KP, kpCompanyFacts, kpStages } from './kpDefaults.ts';
import { KP_SECTIONS, kpSectionNote, sectionOn, toggleSection } from './kpSections.ts';

it('hides three sections until the engineer decides, and none by an empty list', () => {
  const hidden = (kp: Pick<KpState, 'off'>) =>
    KP_SECTIONS.filter(({ id }) => !sectionOn(kp, id)).map(({ id }) => id);
  expect(hidden({})).toEqual(['options', 'sources', 'limits']);
  expect(hidden({ off: [] })).toEqual([]);
});

it('keeps the list of hidden sections in the order of the decisions', () => {
  expect(toggleSection(DEFAULT_KP, 'sources').off).toEqual(['options', 'limits']);
  const hidden = toggleSection(DEFAULT_KP, 'price');
  expect(hidden.off).toEqual(['options', 'sources', 'limits', 'price']);
  expect(toggleSection({ ...DEFAULT_KP, off: ['price'] }, 'price').off).toEqual([]);
});

it.each([
  { texts: { coolers: 'Медь', system: '  ' }, id: 'system', note: 'Медь' },
  { texts: { coolers: 'Медь', system: 'Два контура\n' }, id: 'system', note: 'Медь\nДва контура' },
  { texts: { coolers: 'Медь' }, id: 'layout', note: '' },
  { texts: {}, id: 'system', note: '' },
] as const)('reads the note $note under $id', ({ texts, id, note }) => {
  expect(kpSectionNote({ ...DEFAULT_KP, texts }, id)).toBe(note);
});

it('takes an empty list for a decision, not for a missing one', () => {
  expect(kpStages({ ...DEFAULT_KP, stages: [] })).toEqual([]);
  const company = [{ big: '15', title: 'лет', text: 'на рынке' }];
  expect(kpCompanyFacts({ ...DEFAULT_KP, company }, { facts: [] })).toEqual([]);
  expect(kpCompanyFacts({ ...DEFAULT_KP, company }, {})).toBe(company);
});

it('takes the terms of a proposal over to the company, not what one project says', () => {
  const terms = { ...DEFAULT_KP, warranty: '36 месяцев', off: ['why'], vatIncl: false };
  const project = {
    ...terms,
    number: '17',
    pitch: { lead: 'Для сада' },
    view3d: { by: 'ai' },
    extra: [],
    sections: [],
    texts: { basis: 'По звонку' },
    hidden: ['eq|c1|3'],
  } satisfies KpState;
  expect(companyKp(project)).toEqual(terms);
  expect(project.number).toBe('17');
});
