import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BrowserStorage } from '../../../tools/madeUpOffice.ts';
import { newProject } from '../../core/project/projectFile.ts';
import type { ProjectState } from '../../core/records.ts';
import { type Draft, keepDraft, lastDraft } from './projectDraft.ts';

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
    windowId: 'w',
    keptAt: 'now',
  };
}

it('keeps the open project with its file and whether that holds it', () => {
  expect(lastDraft()).toBeUndefined();
  keepDraft(draft('p-a'));
  expect(lastDraft()).toEqual(draft('p-a'));
  storage.setItem('nivalo-calc:autosave', '{"format":');
  expect(lastDraft()).toBeUndefined();
});

it('drops a link that belongs to another project', () => {
  keepDraft(draft('p-b'));
  expect(lastDraft()!.link).toBeNull();
});

it('leaves all of the older draft when the browser has no room for the new one', () => {
  keepDraft(draft('p-a'));
  storage.setItem = () => {
    throw new Error('QuotaExceededError');
  };
  expect(keepDraft({ ...draft('p-a'), link: null })).toBe(false);
  expect(lastDraft()!.link).toMatchObject({ file: 'А' });
});

it('takes a draft of an earlier version as unsaved, with the prices that the user chose before', () => {
  storage.setItem('nivalo-calc:autosave', '{"format":"nivalo-calc","version":2,"chambers":[{"id":"c1"}]}');
  storage.setItem(
    'nivalo-calc:price-memory',
    '{"eq|Модуль удалённого мониторинга":{"supplier":"А","sku":"M-1"}}',
  );
  const { project, unsaved } = lastDraft()!;
  expect([project.chambers[0]!.input.equipment!.options, unsaved]).toEqual([
    { remoteMonitoring: true },
    true,
  ]);
});
