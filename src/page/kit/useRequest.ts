import { useState } from 'react';

export interface Request {
  busy: boolean;
  /** What went wrong the last time, for the user. */
  error: string | undefined;
  /** Runs it and answers whether it succeeded. */
  run: (request: () => Promise<unknown>) => Promise<boolean>;
  /** Takes the error back. */
  forget: () => void;
}

/** A request of a form: while it runs, and when it fails, the form stays as it is. */
export function useRequest(onFailure?: (error: unknown) => void): Request {
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const run = async (request: () => Promise<unknown>) => {
    setBusy(true);
    setError(undefined);
    try {
      await request();
      return true;
    } catch (failure) {
      setError(errorText(failure));
      onFailure?.(failure);
      return false;
    } finally {
      setBusy(false);
    }
  };
  return { busy, error, run, forget: () => setError(undefined) };
}

export function errorText(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
