import { BackHandler } from 'react-native';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { type BackPressHandler, backChain } from './backChain';

const chain = backChain();
let subscription = BackHandler.addEventListener('hardwareBackPress', chain.press);

export function onBackPress(handler: BackPressHandler, priority?: number): Unsubscribe {
  // The system asks the youngest listener first, and the navigation container listens too. Coming back once the
  // current screen update is through keeps this chain ahead of it.
  setTimeout(() => {
    subscription.remove();
    subscription = BackHandler.addEventListener('hardwareBackPress', chain.press);
  });
  return chain.add(handler, priority);
}

/** The notice is for a browser's tab, which may stay open. */
export const exitApp = (_closedNotice: string) => BackHandler.exitApp();
