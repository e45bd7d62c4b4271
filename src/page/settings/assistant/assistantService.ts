// The assistant's service on this computer: its state, which the panel and the settings share, and what it refuses.
import type { AssistantStatus } from '../../../assistant/messages.ts';
import { pageState } from '../../kit/pageState.ts';
import { translate } from '../../kit/texts/translate.ts';
import { localRequest, StoreError } from '../../store/storeRequest.ts';

export interface ServiceState {
  /** The last state that the service told. */
  status?: AssistantStatus;
  /** The service did not answer the last time. */
  isDown: boolean;
}

const state = pageState<ServiceState>({ isDown: false });
let asked = 0;

export const useAssistantService = state.use;

/** Asks for the state anew. Never fails; the last question counts. */
export async function askStatus(): Promise<void> {
  asked += 1;
  const turn = asked;
  const next = await localRequest<AssistantStatus>('/api/status').then(
    (status) => ({ status, isDown: false }),
    () => ({ ...state.get(), isDown: true }),
  );
  if (turn === asked) state.set(next);
}

/** What the user reads about a request that the service refused or did not get. */
export function serviceFault(error: unknown): string {
  const { status = 503, message } = error as StoreError;
  if (status === 404) return translate('ownAi.restart');
  return error instanceof StoreError && status !== 503 ? message : translate('ownAi.serverDown');
}
