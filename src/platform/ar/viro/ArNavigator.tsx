import { ViroARSceneNavigator } from '@reactvision/react-viro';
import {
  Component,
  type ReactNode,
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';
import type { NavigatorProps } from '#/platform/ar/contract';
import { appState } from '#/platform/system/appState';
import { triple } from './props';
import { useRecording } from './recording';
import { Session, SessionContext, useSessionContext } from './session';

const START_MS = 10_000;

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

/** Viro only logs that ARCore did not start. The wait begins anew after a system dialog, such as ARCore's own install. */
function useStartWatch(session: Session, onUnavailable: Failing['onUnavailable']): void {
  const check = useEffectEvent(() => session.hasPose || onUnavailable(new Error('ARCore gave no pose')));
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const wait = (inFront: boolean) => {
      clearTimeout(timer);
      if (inFront) timer = setTimeout(check, START_MS);
    };
    wait(appState.isActive());
    const stopListening = appState.onChange(wait);
    return () => {
      stopListening();
      wait(false);
    };
  }, []);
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
      renderToHardwareTextureAndroid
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
