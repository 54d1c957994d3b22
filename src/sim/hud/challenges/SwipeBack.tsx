/*
 * Wraps its children in a horizontal pan that calls onBack when the finished swipe counts as a
 * step to the left. It shares its thresholds and the judgement of distance and speed with the tab
 * swipe.
 */
import { type ReactNode, useMemo } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useStable } from '#/ui/hooks/useStable';
import { TABSWIPE as SWIPE, tabStep } from '#/ui/page/TabSwipe';

interface Props {
  onBack: () => void;
  enabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The swipe that leads to the tab on the left leads back here. */
export function SwipeBack({ onBack, enabled = true, style, children }: Props) {
  const back = useStable(onBack);
  // Sideways travel past the activation offset starts the pan, while vertical travel past the fail
  // offset gives it up, which leaves scrolling to the children. runOnJS lets onEnd call the plain
  // function back.
  const pan = useMemo(
    () =>
      Gesture.Pan()
        .enabled(enabled)
        .runOnJS(true)
        .activeOffsetX([-SWIPE.activate_offset_x, SWIPE.activate_offset_x])
        .failOffsetY([-SWIPE.fail_offset_y, SWIPE.fail_offset_y])
        .onEnd(({ translationX, velocityX }, finished) => {
          // finished is false for a cancelled gesture, which must not navigate. A step of zero or
          // above does nothing.
          if (finished && tabStep(translationX, velocityX) < 0) back();
        }),
    [enabled, back],
  );
  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <View collapsable={false} style={[{ flex: 1 }, style]}>
        {children}
      </View>
    </GestureDetector>
  );
}
