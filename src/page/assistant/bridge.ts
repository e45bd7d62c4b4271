// The line from the assistant's service to the open project, for other programs that ask the service about it.
import { useEffect } from 'react';
import type { BridgeMessage, BridgeReply } from '../../assistant/messages.ts';
import type { AssistantProjectPayload } from '../../core/assistant/assistantProject.ts';
import { parseJson } from '../../core/plainRecords.ts';
import type { AssistantEdits } from '../project/assistantEdits.ts';

const ADDRESS = '/api/bridge';
/** Time until a refused line is asked for again. The browser gives it up, but the service may be about to start. */
const AGAIN_MS = 3000;

export type BridgeEdits = Pick<AssistantEdits, 'assistantPayload' | 'applyAssistantEdits'>;

/** Holds the line while it is on and the component is shown. */
export function usePageBridge(isOn: boolean, edits: BridgeEdits): void {
  useEffect(() => (isOn ? holdBridge((message) => replyTo(message, edits)) : undefined), [isOn, edits]);
}

/** Holds the line to the service, and gives the way to let go. */
function holdBridge(answer: (message: BridgeMessage) => BridgeReply['data'] | undefined): () => void {
  let line: EventSource | undefined;
  let again: ReturnType<typeof setTimeout> | undefined;

  const close = () => {
    clearTimeout(again);
    window.removeEventListener('focus', open);
    line?.close();
  };
  const open = () => {
    close();
    line = new EventSource(ADDRESS);
    line.onerror = () => {
      if (line?.readyState === EventSource.CLOSED) again = setTimeout(open, AGAIN_MS);
    };
    line.onmessage = ({ data }) => {
      const message = parseJson(data) as BridgeMessage | undefined;
      if (message?.kind === 'replaced') {
        // Another window took the line. It comes back with the user, or both would take it from each other for ever.
        close();
        window.addEventListener('focus', open);
      } else if (message) {
        const reply = answer(message);
        if (reply) send({ id: message.id, data: reply });
      }
    };
  };
  open();
  return close;
}

function replyTo(message: BridgeMessage, edits: BridgeEdits): BridgeReply['data'] | undefined {
  if (message.kind === 'snapshot') return snapshot(message.id, edits);
  if (message.kind !== 'edit') return undefined;
  const { changes, errors } = edits.applyAssistantEdits(message.snapshot, message.ops, message.client);
  return changes.length === 0 && errors.length > 0 ? { error: errors.join(' ') } : { ok: true };
}

function snapshot(
  id: string,
  { assistantPayload }: BridgeEdits,
): AssistantProjectPayload | { error: string } {
  try {
    return assistantPayload(id);
  } catch (error) {
    return { error: `Проект не собрался: ${error instanceof Error ? error.message : error}` };
  }
}

/** Sends a reply. Nobody waits for one that does not arrive. */
function send(reply: BridgeReply): void {
  fetch(`${ADDRESS}/reply`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(reply),
  }).catch(() => {});
}
