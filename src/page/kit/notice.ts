// A line that tells what has just happened, and goes by itself.
import { useSyncExternalStore } from 'react';

const SHOWN_MS = 4000;

let shown = '';
let timer: ReturnType<typeof setTimeout> | undefined;
const subscribers = new Set<() => void>();

/** What may be missed; `tell` is for the rest. A new line replaces the last. */
export function say(text: string): void {
  clearTimeout(timer);
  timer = setTimeout(() => show(''), SHOWN_MS);
  show(text);
}

/** The line to show now, "" when there is none. */
export function useNotice(): string {
  return useSyncExternalStore(subscribe, () => shown);
}

function show(text: string): void {
  shown = text;
  for (const redraw of [...subscribers]) redraw();
}

function subscribe(redraw: () => void): () => void {
  subscribers.add(redraw);
  return () => subscribers.delete(redraw);
}
