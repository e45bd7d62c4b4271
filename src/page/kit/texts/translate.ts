// The interface texts of the page: the chosen language, and a text by its key.
import { readText, writeText } from '../browserStorage.ts';
import { pageState } from '../pageState.ts';
import { EN_TEXTS } from './english.ts';
import { RU_TEXTS } from './russian.ts';
import type { Text } from './text.ts';

export interface Language {
  code: string;
  /** The language's name written in that language. */
  name: string;
}

/** What the user may choose. Languages without a dictionary show every text in Russian. */
export const LANGUAGES: readonly Language[] = [
  { code: 'ru', name: 'Русский' },
  { code: 'en', name: 'English' },
  { code: 'uk', name: 'Українська' },
  { code: 'be', name: 'Беларуская' },
  { code: 'kk', name: 'Қазақша' },
  { code: 'uz', name: 'Oʻzbekcha' },
  { code: 'hy', name: 'Հայերեն' },
  { code: 'ka', name: 'ქართული' },
  { code: 'az', name: 'Azərbaycanca' },
  { code: 'ky', name: 'Кыргызча' },
  { code: 'tg', name: 'Тоҷикӣ' },
  { code: 'tk', name: 'Türkmençe' },
  { code: 'ro', name: 'Română' },
  { code: 'tr', name: 'Türkçe' },
];

const DICTIONARIES = new Map<string, Readonly<Record<string, Text>>>([
  ['ru', RU_TEXTS],
  ['en', EN_TEXTS],
]);

export type TextKey = keyof typeof RU_TEXTS;

/** The text of a key, `{name}` replaced by the parameter of that name; `n` also chooses the plural form. */
export function translate(
  key: TextKey,
  params?: Readonly<Record<string, string | number>>,
  lang: string = currentLang(),
): string {
  const own = DICTIONARIES.get(lang);
  const translated = own !== undefined && Object.hasOwn(own, key);
  const text: Text = translated ? own[key]! : RU_TEXTS[key];
  // A Russian text that stands in for a missing translation keeps its Russian forms.
  const form = typeof text === 'string' ? text : pluralForm(text, translated ? lang : 'ru', params?.n);
  if (!params) return form;
  return form.replace(/\{(\w+)\}/g, (written, name: string) =>
    Object.hasOwn(params, name) ? String(params[name]) : written,
  );
}

export function currentLang(): string {
  return language.get();
}

export function setLang(code: string): void {
  if (code === currentLang()) return;
  writeText(LANG_KEY, code);
  markDocument(code);
  language.set(code);
}

const LANG_KEY = 'nivalo-calc:lang';
const language = pageState(storedLang());
markDocument(currentLang());

/** The chosen language; the component is drawn again when it changes. */
export const useLang = language.use;

function storedLang(): string {
  const stored = readText(LANG_KEY);
  return LANGUAGES.some(({ code }) => code === stored) ? stored : 'ru';
}

function markDocument(code: string): void {
  if (typeof document !== 'undefined') document.documentElement.lang = code;
}

const pluralRules = new Map<string, Intl.PluralRules>();

function pluralForm(text: Exclude<Text, string>, lang: string, n: unknown): string {
  let rules = pluralRules.get(lang);
  if (!rules) {
    rules = new Intl.PluralRules(lang);
    pluralRules.set(lang, rules);
  }
  return text[rules.select(typeof n === 'number' ? n : 0)] ?? text.other;
}
