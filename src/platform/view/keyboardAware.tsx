import type { ComponentProps } from 'react';
import type { ScrollViewProps } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { KeyboardAwareScrollView as AwareScrollView } from 'react-native-keyboard-controller';
import Animated from 'react-native-reanimated';

export { KeyboardAvoidingView, KeyboardProvider } from 'react-native-keyboard-controller';

/** The keyboard moves it, and gestures around it still get their share. */
export const GHAwareScrollView = Animated.createAnimatedComponent(ScrollView);

type Scrollable = ComponentProps<typeof AwareScrollView>['ScrollViewComponent'];

/** Keeps the focused input `bottomOffset` above the keyboard. */
export const KeyboardAwareScrollView = (props: ScrollViewProps & { bottomOffset?: number }) => (
  <AwareScrollView ScrollViewComponent={GHAwareScrollView as unknown as Scrollable} {...props} />
);
