import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BrowserStorage } from '../../../tools/testing/madeUpOffice.ts';
import { newProject } from '../../core/project/file/projectFile.ts';
import type { ProjectState } from '../../core/records.ts';
import {
  type Draft,
  draftIn,
  dropSavedDrafts,
  keepDraft,
  leftDrafts,
  placesByDraft,
} from './projectDraft.ts';

let storage: BrowserStorage;
beforeEach(() => {
  storage = new BrowserStorage();
  vi.stubGlobal('localStorage', storage);
});
afterEach(() => vi.unstubAllGlobals());

function draft(id?: string): Draft {
  const { meta, ...rest } = newProject();
  const project: ProjectState = { ...rest, meta: { ...meta, ...(id && { id }) } };
  return {
    project,
    link: { file: 'А', modified: 1, id: 'p-a' },
    first: undefined,
    unsaved: false,
    builtOn: ['today'],
    versions: { s1: 3, s2: 1 },
    windowId: 'w',
    keptAt: 'now',
  };
}

it('keeps the open project with its file and whether that holds it', () => {
  expect(draftIn(1)).toBeUndefined();
  keepDraft(1, draft('p-a'));
  expect(draftIn(1)).toEqual(draft('p-a'));
  storage.setItem('nivalo-calc:autosave', '{"format":');
  expect(draftIn(1)).toBeUndefined();
});

it('drops a link that belongs to another project', () => {
  keepDraft(1, draft('p-b'));
  expect(draftIn(1)!.link).toBeNull();
});

it('leaves all of the older draft when the browser has no room for the new one', () => {
  keepDraft(1, draft('p-a'));
  storage.setItem = () => {
    throw new Error('QuotaExceededError');
  };
  expect(keepDraft(1, { ...draft('p-a'), link: null })).toBe(false);
  expect(draftIn(1)!.link).toMatchObject({ file: 'А' });
});

it('takes a draft of an earlier version as unsaved, with the prices that the user chose before', () => {
  storage.setItem('nivalo-calc:autosave', '{"format":"nivalo-calc","version":2,"chambers":[{"id":"c1"}]}');
  storage.setItem(
    'nivalo-calc:price-memory',
    '{"eq|Модуль удалённого мониторинга":{"supplier":"А","sku":"M-1"}}',
  );
  const { project, unsaved } = draftIn(1)!;
  expect([project.chambers[0]!.input.equipment!.options, unsaved]).toEqual([
    { remoteMonitoring: true },
    true,
  ]);
});

it('keeps the drafts of several windows apart, and offers what closed ones have left', () => {
  const save = (place: number, name: string, change: Partial<Draft>) => {
    const { project, ...rest } = draft('p-a');
    const named = { ...project, meta: { ...project.meta, name } };
    vi.setSystemTime(Date.UTC(2027, 2, 3) + place);
    keepDraft(place, { ...rest, project: named, ...change });
  };
  vi.useFakeTimers({ toFake: ['Date'] });
  save(1, 'открыт', { unsaved: true });
  save(2, 'сохранён', {});
  save(3, 'с файлом', { unsaved: true });
  save(4, 'без файла', { unsaved: true, link: null });
  vi.useRealTimers();
  expect(placesByDraft().slice(0, 5)).toEqual([4, 3, 2, 1, 5]);
  const left = leftDrafts(new Set([1])).map(({ project, link }) => [project.meta.name, link?.file]);
  expect(left).toEqual([
    ['без файла', undefined],
    ['с файлом', 'А'],
  ]);
  dropSavedDrafts(new Set([1]));
  expect([1, 2, 3, 4].filter(draftIn)).toEqual([1, 3, 4]);
});
