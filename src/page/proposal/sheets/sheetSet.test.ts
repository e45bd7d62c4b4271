import { expect, it } from 'vitest';
import { PRICES, potatoes, project, proposalObjects } from '../../../../tools/objects/proposalObjects.ts';
import { kpModelOf } from '../../../core/project/derived.ts';
import type { ProjectState } from '../../../core/records.ts';
import { type AppendixEntry, type SheetSetInput, sheetNumbers, sheetSet } from './sheetSet.ts';

function setOf(of: ProjectState, input: Partial<SheetSetInput> = {}) {
  const m = kpModelOf(of, PRICES);
  return sheetSet({ m, variant: 'short', off: undefined, hasCustom: false, hasBuild: false, ...input });
}

const oneChamber = project('Хранение картофеля', [potatoes()]);

it('numbers what a short proposal of one chamber shows, and shifts what follows a long sheet', () => {
  const set = setOf(oneChamber);
  expect(set.sections).toEqual([
    'customer',
    'params',
    'tz',
    'equip',
    'envelope',
    'electric',
    'price',
    'scope',
    'terms',
    'company',
  ]);
  const { no, sec, pageOf, total } = sheetNumbers(set, { tz: 2, price: 3, 'sec:company': 0 });
  expect(set.sheets.map((id) => [id, no(id)])).toEqual([
    ['cover', 1],
    ['object', 2],
    ['tz', 3],
    ['equipment', 5],
    ['envelope', 6],
    ['price', 7],
    ['terms', 10],
  ]);
  expect(total).toBe(10);
  expect([sec('electric'), pageOf('electric'), no('canopy'), sec('build')]).toEqual([
    6,
    6,
    undefined,
    undefined,
  ]);
});

it('gives a section the page inside its sheet on which it begins', () => {
  const { pageOf } = sheetNumbers(setOf(oneChamber), { terms: 2, 'sec:company': 1 });
  expect([pageOf('scope'), pageOf('company')]).toEqual([7, 8]);
});

it('numbers a sheet that begins under another from the page which they share', () => {
  const { no, pageOf, total } = sheetNumbers(setOf(oneChamber), { object: 2, tz: 1, 'on:tz': 1 });
  expect([no('object'), no('tz'), pageOf('tz'), no('equipment'), total]).toEqual([2, 3, 3, 5, 8]);
});

it('leaves to the appendices what they carry', () => {
  const entry = (id: AppendixEntry['id'], no: string) => ({ id, no, title: '', short: '' }) as AppendixEntry;
  const appendices = [entry('envelope', 'А'), entry('electric', 'Б')];
  const { sections, sheets, homes } = setOf(oneChamber, { appendices });
  expect(sections).not.toContain('electric');
  expect(sheets).not.toContain('envelope');
  expect([sections.includes('envelope'), homes.envelope]).toEqual([true, 'equipment']);
  // A dry store says nothing of its panels but in the appendix.
  expect(setOf(proposalObjects()['сухой склад']!, { appendices }).sections).not.toContain('envelope');
});

it('has no equipment where nothing is cooled', () => {
  const { sheets } = setOf(proposalObjects()['сухой склад']!, { variant: 'full', hasBuild: true });
  expect(sheets).toEqual(['cover', 'object', 'storage', 'envelope', 'canopy', 'price', 'terms']);
});
