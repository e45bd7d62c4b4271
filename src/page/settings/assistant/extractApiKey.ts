import { KEY_MIN_CHARS, KEY_PREFIX } from '../../../core/assistant/attachments.ts';

/** White space, and signs without width that come along from mails and web pages. */
const UNSEEN = /[\s\u200B-\u200D\u2060\uFEFF]/g;
const KEY = new RegExp(`${KEY_PREFIX}[A-Za-z0-9_-]{${KEY_MIN_CHARS},}`);

/** The vendor's key within a pasted text, also one broken by a line end; "" when there is none. */
export function extractApiKey(text: string): string {
  return KEY.exec(text.replace(UNSEEN, ''))?.[0] ?? '';
}
