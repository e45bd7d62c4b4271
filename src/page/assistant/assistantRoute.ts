// The way of a question: to the account's server, or to the service on this computer with the user's own AI.
import { accountSession, useAccount } from '../cloud/accountRecord.ts';
import { CloudError, cloudAnswer } from '../cloud/cloudRequest.ts';
import { translate } from '../kit/texts/translate.ts';
import { aiSource, useAiSource } from '../settings/assistant/aiSwitches.ts';

export function usesCloud(): boolean {
  return accountSession() !== null && aiSource() === 'cloud';
}

export function useCloudRoute(): boolean {
  const source = useAiSource();
  return useAccount().signedIn && source === 'cloud';
}

/** What the user reads when nobody answers there. */
export function noAnswerText(onCloud: boolean): string {
  return translate(onCloud ? 'account.aiNoServer' : 'ai.serverDown');
}

/** Sends a request to the assistant. Fails with what the user reads. */
export async function postToAssistant(
  onCloud: boolean,
  what: 'chat' | 'reset',
  body: object,
  signal?: AbortSignal,
): Promise<Response> {
  if (onCloud) {
    const question = { method: 'POST', body, session: accountSession(), ...(signal && { signal }) };
    return cloudAnswer(`/v1/ai/${what}`, question).catch((error) => {
      throw error instanceof CloudError && error.status === 0 ? new Error(noAnswerText(onCloud)) : error;
    });
  }
  const answer = await fetch(what === 'chat' ? '/api/chat' : '/api/chat/reset', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
    ...(signal && { signal }),
  }).catch(() => undefined);
  if (answer?.ok) return answer;
  if (!answer || answer.status === 503) throw new Error(noAnswerText(onCloud));
  const { error } = (await answer.json().catch(() => ({}))) as { error?: string };
  throw new Error(error || `Сервер ответил ${answer.status}.`);
}
