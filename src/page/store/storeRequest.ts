// The way to the local server, which keeps the projects folder.

export const NO_PROGRAM = 'Нет связи с программой: перезапустите Кельвора.';

/** A request that the store refused, or that did not reach it; the message is for the user. */
export class StoreError extends Error {
  /** Status of the answer; absent when there was none. */
  status?: number;
  /** Where the project's file lies now, when a failed save had already renamed it. */
  file?: string;
}

/** The file is not as the window last saw it. */
export class CloudConflict extends StoreError {
  /** The file's present time, ms; 0 when it is gone. */
  readonly modified: number;

  constructor(modified: number) {
    super('Файл проекта в папке изменён в другом окне или на другом компьютере.');
    this.modified = modified;
  }
}

export async function localRequest<Reply>(url: string, options?: RequestInit): Promise<Reply> {
  const answer = await fetch(url, options).catch(() => {
    throw new StoreError(NO_PROGRAM);
  });
  const reply = await answer.json().catch(() => ({}));
  if (answer.ok) return reply;
  const { error, modified } = (reply ?? {}) as { error?: string; modified?: number };
  const { status } = answer;
  if (status === 409 && modified !== undefined) throw new CloudConflict(modified);
  throw Object.assign(new StoreError(error || `ошибка ${status}`), { status });
}

export function localPost<Reply>(url: string, body: unknown): Promise<Reply> {
  return localRequest(url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
}
