// The question that is being written, with its files. It stays while the panel is closed.
import type { Attachment } from '../../core/assistant/attachments.ts';
import { pageState } from '../kit/pageState.ts';

/** A file that waits for its question. */
export interface PendingAttachment extends Attachment {
  id: string;
  /** Bytes that will be sent. */
  size: number;
  /** Data URL of a picture. */
  preview?: string;
}

export interface Draft {
  text: string;
  files: readonly PendingAttachment[];
}

const EMPTY: Draft = { text: '', files: [] };
const draft = pageState(EMPTY);

export const draftNow = draft.get;
export const useDraft = draft.use;

export function changeDraft(change: Partial<Draft>): void {
  draft.set({ ...draft.get(), ...change });
}

export function takeDraft(): Draft {
  const taken = draft.get();
  draft.set(EMPTY);
  return taken;
}

/** Puts a question that was not answered back into the field, unless something else stands there by now. */
export function giveBack(question: Draft): void {
  const { text, files } = draft.get();
  if (text === '' && files.length === 0) draft.set(question);
}

/** Adds what was dictated behind what is there. */
export function addToDraft(said: string): void {
  const { text } = draft.get();
  changeDraft({ text: text === '' || /\s$/.test(text) ? text + said : `${text} ${said}` });
}
