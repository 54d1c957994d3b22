import { useEffect, useMemo } from 'react';
import { Animated } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { useStable } from '#/ui/hooks/useStable';
import { AT_REST, deflection } from './stick';

const SPRING = { damping: 14, stiffness: 220 };

type Report = (x: number, y: number) => void;

function createStick(radius: number, tickMs: number, report: Report) {
  const knob = new Animated.ValueXY();
  let origin = AT_REST;
  let vector = AT_REST;
  let timer: ReturnType<typeof setInterval> | undefined;

  const stop = () => {
    clearInterval(timer);
    vector = AT_REST;
  };

  const gesture = Gesture.Pan()
    .runOnJS(true)
    .minDistance(0)
    .maxPointers(1)
    .onBegin(({ absoluteX, absoluteY }) => {
      stop();
      // The recogniser's own translation leaves out the first move.
      origin = { x: absoluteX, y: absoluteY };
      knob.setValue(AT_REST);
      timer = setInterval(() => report(vector.x, vector.y), tickMs);
    })
    .onUpdate(({ absoluteX, absoluteY }) => {
      vector = deflection(absoluteX - origin.x, absoluteY - origin.y, radius);
      knob.setValue({ x: vector.x * radius, y: vector.y * radius });
    })
    .onFinalize(() => {
      stop();
      Animated.spring(knob, { toValue: AT_REST, ...SPRING, useNativeDriver: nativeDriver }).start();
    });

  return { gesture, knobStyle: { transform: knob.getTranslateTransform() }, stop };
}

/** While held, a stick reports its deflection at a steady rate: x to the right, y down, each from −1 to 1. */
export function useStick(radius: number, tickMs: number, onTick: Report) {
  const report = useStable(onTick);
  const stick = useMemo(() => createStick(radius, tickMs, report), [radius, tickMs, report]);
  useEffect(() => stick.stop, [stick]);
  return stick;
}
