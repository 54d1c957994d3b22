import { useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** How soon and how near after a touch another one belongs to it, with a glove on. */
const DOUBLE_TAP = { ms: 500, px: 32 };

/**
 * When a button makes way for another `page`, the second half of a double tap lands on whatever lies there now.
 * Spread `watch` over a view around all pages; `isSecondTap` then tells that of the latest touch.
 * Unlike `DoubleTapGuard` it lets every other touch through: the first impact may be marked at once.
 */
export function useSecondTap(page: string) {
  const latest = useRef({ page, pageX: 0, pageY: 0, timestamp: 0, isSecond: false });

  function note({ nativeEvent: { pageX, pageY, timestamp } }: GestureResponderEvent) {
    const before = latest.current;
    const soon = timestamp - before.timestamp < DOUBLE_TAP.ms;
    const near = Math.hypot(pageX - before.pageX, pageY - before.pageY) < DOUBLE_TAP.px;
    latest.current = { page, pageX, pageY, timestamp, isSecond: soon && near && page !== before.page };
    return false;
  }

  return { watch: { onStartShouldSetResponderCapture: note }, isSecondTap: () => latest.current.isSecond };
}
