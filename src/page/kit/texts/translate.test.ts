import { afterEach, expect, it, vi } from 'vitest';
import { EN_TEXTS } from './english.ts';
import { RU_TEXTS } from './russian.ts';
import type { Text } from './text.ts';
import { translate } from './translate.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

it.each([
  ['ru', 1, '1 помещение'],
  ['ru', 3, '3 помещения'],
  ['ru', 12, '12 помещений'],
  ['ru', 21, '21 помещение'],
  ['ru', 111, '111 помещений'],
  ['ru', 0.5, '0.5 помещения'],
  ['ru', '3', '3 помещений'], // a text fills the gap but chooses no form
  ['en', 1, '1 room'],
  ['en', 0, '0 rooms'],
  ['uk', 2, '2 помещения'], // no dictionary of its own: Russian text, Russian forms
])('counts rooms in %s: %s', (lang, n, text) => {
  expect(translate('rooms.count', { n }, lang)).toBe(text);
});

it('leaves a gap it has no value for', () => {
  expect(translate('rooms.count')).toBe('{n} помещений');
  expect(translate('rooms.count', { other: 1 })).toBe('{n} помещений');
});

it('fills the same gaps in both languages', () => {
  const gaps = (text: Text) => [...new Set(JSON.stringify(text).match(/\{\w+\}/g) ?? [])].sort().join(' ');
  const russian: Record<string, Text> = RU_TEXTS;
  const differing = Object.entries<Text>(EN_TEXTS).filter(
    ([key, text]) => gaps(text) !== gaps(russian[key]!),
  );
  expect(differing).toEqual([]);
});

it.each([
  ['en', 'en'],
  ['uk', 'uk'],
  ['EN', 'ru'],
  ['xx', 'ru'],
  [null, 'ru'],
])('starts in the stored language %s as %s', async (stored, lang) => {
  const { texts, html } = await freshPage(stored);
  expect([texts.currentLang(), html.lang]).toEqual([lang, lang]);
});

it('changes the language once, also without storage', async () => {
  const { texts, html, written } = await freshPage('en');
  texts.setLang('en');
  expect(written).toEqual([]);
  texts.setLang('kk');
  expect(written).toEqual(['kk']);
  expect(html.lang).toBe('kk');
  vi.stubGlobal('localStorage', undefined);
  texts.setLang('en');
  expect(texts.translate('rooms.count', { n: 2 })).toBe('2 rooms');
});

/** The module as a page loads it that finds `stored` in its storage. */
async function freshPage(stored: string | null) {
  const html = { lang: '' };
  const written: string[] = [];
  vi.stubGlobal('document', { documentElement: html });
  vi.stubGlobal('localStorage', {
    getItem: () => stored,
    setItem: (_key: string, value: string) => written.push(value),
  });
  vi.resetModules();
  return { texts: await import('./translate.ts'), html, written };
}
