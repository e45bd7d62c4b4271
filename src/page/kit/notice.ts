// A line that tells what has just happened, and goes by itself.
import { pageState } from './pageState.ts';

const SHOWN_MS = 4000;

const shown = pageState('');
let timer: ReturnType<typeof setTimeout> | undefined;

/** What may be missed; `tell` is for the rest. A new line replaces the last. */
export function say(text: string): void {
  clearTimeout(timer);
  timer = setTimeout(() => shown.set(''), SHOWN_MS);
  shown.set(text);
}

/** The line to show now, "" when there is none. */
export const useNotice = shown.use;
