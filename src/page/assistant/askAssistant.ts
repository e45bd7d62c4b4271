// Questions that other screens put to the assistant.
import { pageState } from '../kit/pageState.ts';
import { openSidePanel } from '../project/sidePanel.ts';
import type { Draft } from './draft.ts';

export const ASSISTANT_PANEL = 'assistant';

const waiting = pageState<Draft | undefined>(undefined);

export const useWaitingQuestion = waiting.use;

/** Opens the panel, which asks as soon as it can. What the user is writing there stays. */
export function askAssistant(text: string, files: Draft['files'] = []): void {
  waiting.set({ text, files });
  openSidePanel(ASSISTANT_PANEL);
}

export function takeWaitingQuestion(): Draft | undefined {
  const question = waiting.get();
  waiting.set(undefined);
  return question;
}
