// An answer of the assistant as the panel shows it, growing with each record of its stream.
import type { ChatEvent } from '../../assistant/messages.ts';
import type { EditChange } from '../../core/project/edits/editState.ts';
import type { AppliedEdits } from '../project/assistantEdits.ts';

export interface Answer {
  /** The name under which its edits are undone. */
  turn: string;
  text: string;
  /** What the model did, in words. */
  tools: readonly string[];
  /** What its edits have really changed in the open project. */
  changes: readonly EditChange[];
  /** Why other edits were not made. */
  refused: readonly string[];
  /** The edits of the answer were taken back. */
  undone?: true;
  /** Whole, failed or stopped: nothing more comes. */
  ended?: 'done' | 'failed' | 'stopped';
  /** What went wrong, for the user. */
  error?: string;
  /** Price of the answer, $; only where the user pays for it. */
  usd?: number;
}

export function newAnswer(turn: string): Answer {
  return { turn, text: '', tools: [], changes: [], refused: [] };
}

/** The answer after one more record. `applied` is what became of its edits in the open project. */
export function foldEvent(answer: Answer, event: ChatEvent, applied?: AppliedEdits): Answer {
  switch (event.type) {
    case 'text':
      return { ...answer, text: answer.text + event.text };
    case 'tool':
      // What the model says after it is a paragraph of its own.
      return { ...answer, tools: [...answer.tools, event.label], text: answer.text && `${answer.text}\n\n` };
    case 'edit':
      if (!applied) return answer;
      return {
        ...answer,
        changes: [...answer.changes, ...applied.changes],
        refused: [...answer.refused, ...applied.errors],
      };
    case 'done':
      return { ...answer, ended: 'done', usd: event.usd };
    case 'error':
      return { ...answer, ended: 'failed', error: event.message };
    default:
      return answer; // of a newer service
  }
}
