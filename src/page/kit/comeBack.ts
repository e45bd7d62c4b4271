/** Calls `run` whenever the user comes back to the window or its tab; gives the way to end that. */
export function onComeBack(run: () => void): () => void {
  const listeners = new AbortController();
  const { signal } = listeners;
  const look = () => document.hidden || run();
  window.addEventListener('focus', look, { signal });
  document.addEventListener('visibilitychange', look, { signal });
  return () => listeners.abort();
}
