import { useSyncExternalStore } from 'react';

type Listener = () => void;

export interface Store<Value> {
  get(): Value;
  set(next: Value | ((current: Value) => Value)): void;
  /** Lays the given fields over the current record. */
  patch(fields: Partial<Value>): void;
  subscribe(listener: Listener): () => void;
  use(): Value;
  /** `selector` returns a part of the value or a primitive; a record made afresh would re-render without end. */
  useSelector<Selected>(selector: (value: Value) => Selected): Selected;
}

let batchDepth = 0;
const pending = new Set<Listener>();

export function createStore<Value>(initial: Value): Store<Value> {
  let value = initial;
  const listeners = new Set<Listener>();

  const get = () => value;

  const replace = (next: Value) => {
    value = next;
    if (batchDepth > 0) for (const listener of listeners) pending.add(listener);
    else for (const listener of [...listeners]) listener();
  };

  const subscribe = (listener: Listener) => {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  };

  return {
    get,
    set: (next) => replace(typeof next === 'function' ? (next as (current: Value) => Value)(value) : next),
    patch: (fields) => replace({ ...value, ...fields }),
    subscribe,
    use: () => useSyncExternalStore(subscribe, get, get),
    useSelector: (selector) => {
      const select = () => selector(value);
      return useSyncExternalStore(subscribe, select, select);
    },
  };
}

/** Lets `change` set many stores and tells each listener once, at the end. */
export function batch(change: () => void): void {
  batchDepth += 1;
  try {
    change();
  } finally {
    batchDepth -= 1;
    if (batchDepth === 0) {
      const due = [...pending];
      pending.clear();
      for (const listener of due) listener();
    }
  }
}
