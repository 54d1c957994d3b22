/** @jest-environment jsdom */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { batch, createStore } from './store';

test('every set notifies, each listener once and in order', () => {
  const store = createStore({ a: 1, b: 1 });
  const before = store.get();
  const calls: string[] = [];
  const first = () => calls.push('first');
  const unsubscribe = store.subscribe(first);
  store.subscribe(() => calls.push('second'));
  store.subscribe(first);

  store.set((current) => current);
  expect(calls).toEqual(['first', 'second']);

  unsubscribe();
  store.patch({ b: 2 });
  expect(calls).toEqual(['first', 'second', 'second']);
  expect(store.get()).toEqual({ a: 1, b: 2 });
  expect(before).toEqual({ a: 1, b: 1 });
});

test('a batch tells a shared listener once, when the outermost ends, also after a failure', () => {
  const one = createStore(0);
  const two = createStore(0);
  const seen: number[][] = [];
  const listener = () => seen.push([one.get(), two.get()]);
  one.subscribe(listener);
  two.subscribe(listener);

  batch(() => {
    one.set(1);
    batch(() => batch(() => two.set(1)));
    expect(seen).toEqual([]);
    one.set(2);
  });
  expect(seen).toEqual([[2, 1]]);

  expect(() =>
    batch(() => {
      two.set(5);
      throw new Error('broken');
    }),
  ).toThrow('broken');
  expect(seen).toEqual([
    [2, 1],
    [2, 5],
  ]);
});

const player = createStore({ shots: 0, name: 'A' });
let renders = 0;

function Name() {
  renders += 1;
  return <>{player.useSelector(({ name }) => name)}</>;
}

test('a component re-renders only for what it reads', async () => {
  const place = document.createElement('div');
  const root = createRoot(place);
  await act(() => root.render(<Name />));
  await act(() => player.patch({ shots: 1 }));
  expect(renders).toBe(1);
  await act(() => player.patch({ name: 'B' }));
  expect([renders, place.textContent]).toEqual([2, 'B']);
  await act(() => root.unmount());
});
