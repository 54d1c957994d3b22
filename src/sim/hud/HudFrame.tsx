import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { SafeAreaFrameContext, useSafeAreaFrame } from 'react-native-safe-area-context';
import { themed } from '#/ui/theme';
import { hud } from './hudStyle';

/** Makes `useSafeAreaFrame` tell the HUD's own size: a browser measures it once, and a resize would leave the reticle off. */
export function HudFrame({ children }: { children: ReactNode }) {
  const [frame, setFrame] = useState(useSafeAreaFrame());
  return (
    <View
      style={[hud.layer, s.frame]}
      // A hidden view reports no size.
      onLayout={({ nativeEvent }) => nativeEvent.layout.height > 0 && setFrame(nativeEvent.layout)}
    >
      <SafeAreaFrameContext value={frame}>{children}</SafeAreaFrameContext>
    </View>
  );
}

// A mouse that aims must not select the readouts.
const s = themed(() => ({ frame: { overflow: 'hidden', userSelect: 'none' } }));
