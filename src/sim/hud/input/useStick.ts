import { useEffect, useMemo, useState } from 'react';
import { Animated } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { useStable } from '#/ui/hooks/useStable';
import { AT_REST, createStick, type StickReport } from './stick';

const SPRING = { damping: 14, stiffness: 220, useNativeDriver: nativeDriver };

/** The gesture for a stick's area, and the style that moves its knob. */
export function useStick(radius: number, tickMs: number, onTick: StickReport) {
  const report = useStable(onTick);
  const [knob] = useState(() => new Animated.ValueXY());
  // The build gives a gesture's callbacks copies of the variables around them: what changes has to live in an object.
  const stick = useMemo(() => createStick(radius, tickMs, report), [radius, tickMs, report]);
  useEffect(() => stick.release, [stick]);

  const gesture = useMemo(() => {
    const follow = ({ absoluteX, absoluteY }: { absoluteX: number; absoluteY: number }) =>
      knob.setValue(stick.move(absoluteX, absoluteY));
    return Gesture.Pan()
      .runOnJS(true)
      .minDistance(0)
      .onBegin(({ absoluteX, absoluteY }) => {
        knob.setValue(AT_REST);
        stick.hold(absoluteX, absoluteY);
      })
      .onStart(follow)
      .onUpdate(follow)
      .onFinalize(() => {
        stick.release();
        Animated.spring(knob, { toValue: AT_REST, ...SPRING }).start();
      });
  }, [stick, knob]);
  return { gesture, knobStyle: { transform: knob.getTranslateTransform() } };
}
