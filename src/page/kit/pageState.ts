import { useSyncExternalStore } from 'react';

export interface PageState<Value> {
  get: () => Value;
  set: (value: Value) => void;
  /** The value; the component is drawn again when it changes. */
  use: () => Value;
}

/** A value that all parts of the page share for as long as it is open. */
export function pageState<Value>(first: Value): PageState<Value> {
  let value = first;
  const subscribers = new Set<() => void>();
  const subscribe = (tell: () => void) => {
    subscribers.add(tell);
    return () => subscribers.delete(tell);
  };
  const get = () => value;
  return {
    get,
    set(next) {
      value = next;
      for (const tell of [...subscribers]) tell();
    },
    use: () => useSyncExternalStore(subscribe, get),
  };
}
