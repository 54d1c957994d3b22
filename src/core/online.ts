import { useEffect } from 'react';
import { network } from '#/platform/system/network';
import { createStore } from './store';

const online = createStore(true);
let watching = false;

function watchNetwork(): void {
  if (watching) return;
  watching = true;
  network.onChange(({ connected, internetReachable }) => {
    const now = connected !== false && internetReachable !== false;
    if (now !== online.get()) online.set(now);
  });
}

export const isOnline = online.get;

export function onOnlineChange(callback: (online: boolean) => void): () => void {
  watchNetwork();
  return online.subscribe(() => callback(online.get()));
}

export function useOnline(): boolean {
  useEffect(watchNetwork, []);
  return online.use();
}
