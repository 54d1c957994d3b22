import { useEffect, useState } from 'react';
import { Animated } from 'react-native';
import { nativeDriver } from '#/platform/view/nativeDriver';

/**
 * How far a panel is out of the screen: 0 when open, 1 when closed. `inSight` ends once it is out, so that it can be
 * hidden from the keyboard and from screen readers too.
 */
export function useSlide(open: boolean, durationMs: number): { away: Animated.Value; inSight: boolean } {
  const [away] = useState(() => new Animated.Value(open ? 0 : 1));
  const [leaving, setLeaving] = useState(open);
  useEffect(() => {
    if (open) setLeaving(true);
    const slide = Animated.timing(away, { toValue: open ? 0 : 1, duration: durationMs, useNativeDriver: nativeDriver });
    slide.start(({ finished }) => {
      if (finished && !open) setLeaving(false);
    });
    return () => slide.stop();
  }, [open, away, durationMs]);
  return { away, inSight: open || leaving };
}
