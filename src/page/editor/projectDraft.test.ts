import { afterEach, expect, it, vi } from 'vitest';
import { newProject } from '../../core/project/projectFile.ts';
import { loadAutosave, saveAutosave } from './projectDraft.ts';

/** A browser's storage with these texts in it. */
function storage(texts: Record<string, string> = {}) {
  const kept = new Map(Object.entries(texts));
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
  });
  return kept;
}
afterEach(() => vi.unstubAllGlobals());

it('keeps the open project as a draft, without blanks', () => {
  const kept = storage();
  expect(loadAutosave()).toBeUndefined();
  saveAutosave(newProject());
  expect(loadAutosave()).toEqual(newProject());
  expect(kept.get('nivalo-calc:autosave')).toMatch(/^\{"format":"nivalo-calc","version":4,/);
});

it('gives nothing for a draft that cannot be read, and survives a full storage', () => {
  storage({ 'nivalo-calc:autosave': '{"format":' });
  expect(loadAutosave()).toBeUndefined();
  vi.stubGlobal('localStorage', {
    setItem() {
      throw new Error('QuotaExceededError');
    },
  });
  saveAutosave(newProject());
});

it('opens an old draft with the prices that the user chose before', () => {
  storage({
    'nivalo-calc:autosave': '{"format":"nivalo-calc","version":2,"chambers":[{"id":"c1"}]}',
    'nivalo-calc:price-memory': '{"eq|Модуль удалённого мониторинга":{"supplier":"А","sku":"M-1"}}',
  });
  const { chambers, fixes } = loadAutosave()!;
  expect(chambers[0]!.input.equipment!.options).toEqual({ remoteMonitoring: true });
  expect(fixes).toBeUndefined();
});
