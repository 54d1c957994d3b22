import { useMemo } from 'react';
import { View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { altitudeGesture } from './altitudeGesture';

/** A finger never rests quite still: less than this is a tap. */
const TAP_SLOP = 4;

export function DroneAltitude() {
  const { top } = useSafeAreaInsets();
  const pan = useMemo(() => {
    const altitude = altitudeGesture();
    return Gesture.Pan()
      .runOnJS(true)
      .minDistance(TAP_SLOP)
      .onBegin(() => altitude.touch())
      .onStart(({ absoluteY }) => altitude.move(absoluteY))
      .onUpdate(({ absoluteY }) => altitude.move(absoluteY))
      .onFinalize(() => altitude.release(Date.now()));
  }, []);
  return (
    <GestureDetector gesture={pan}>
      <View collapsable={false} style={[hud.fill, { top: top + 84, zIndex: LAYER.droneAltitude }]} />
    </GestureDetector>
  );
}
