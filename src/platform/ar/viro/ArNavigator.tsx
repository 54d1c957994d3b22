import { ViroARSceneNavigator } from '@reactvision/react-viro';
import { Component, type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { NavigatorProps } from '#/platform/ar/contract';
import { device } from '#/platform/system/device';
import { triple } from './props';
import { useRecording } from './recording';
import { Session, SessionContext, useSessionContext } from './session';
import { useStartWatch } from './startWatch';

/** Before Android 12 the hole that Viro's surface shows through ends at a hardware layer, and the stage stays black. */
const LAYER_SHOWS_SURFACE = (device.apiLevel ?? 0) >= 31;

interface Failing {
  onUnavailable(error: unknown): void;
  children: ReactNode;
}

class Guard extends Component<Failing, { failed: boolean }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  override componentDidCatch(error: unknown) {
    this.props.onUnavailable(error);
  }
  override render() {
    return !this.state.failed && this.props.children;
  }
}

/** Viro keeps the scene component that it was given first, so the newest children reach it by context. */
const INITIAL_SCENE = { scene: () => <>{useSessionContext().scene}</> };

/** It holds the camera for as long as it is mounted. */
function Tracking({ ref, onUnavailable, children }: Failing & { ref: Ref<ViroARSceneNavigator> }) {
  const [session] = useState(() => new Session());
  useStartWatch(session, onUnavailable);
  return (
    <SessionContext value={{ session, scene: children }}>
      <ViroARSceneNavigator
        ref={ref}
        initialScene={INITIAL_SCENE}
        autofocus
        // Left alone it turns to its maker's cloud.
        provider="none"
      />
    </SessionContext>
  );
}

export function ArNavigator({ ref, active, zoom, onSize, onUnavailable, children }: NavigatorProps) {
  const view = useRef<ViroARSceneNavigator>(null);
  function running() {
    if (!view.current) throw new Error('The AR view is closed');
    return view.current.arSceneNavigator;
  }
  const { filming, startRecording, stopRecording } = useRecording(running, active);

  useImperativeHandle(ref, () => ({
    async project(point) {
      const [x, y] = (await running().project(triple(point))).screenPosition;
      return { x, y };
    },
    // On Android Viro can't make ARCore forget: the planes that it knows are offered again.
    resetAnchors() {},
    startRecording,
    stopRecording,
  }));

  const transform = [{ translateX: zoom.shiftX }, { translateY: zoom.shiftY }, { scale: zoom.magnification }];
  return (
    <View
      style={[StyleSheet.absoluteFill, { transform }]}
      renderToHardwareTextureAndroid={LAYER_SHOWS_SURFACE}
      pointerEvents="box-none"
      // A hidden view reports no size.
      onLayout={({ nativeEvent: { layout } }) => layout.height > 0 && onSize?.(layout)}
    >
      {(active || filming) && (
        <Guard onUnavailable={onUnavailable}>
          <Tracking ref={view} onUnavailable={onUnavailable}>
            {children}
          </Tracking>
        </Guard>
      )}
    </View>
  );
}
