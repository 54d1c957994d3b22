import { type ExpoWebGLRenderingContext, GLView } from 'expo-gl';
import { useRef } from 'react';
import { type GestureResponderEvent, PixelRatio, StyleSheet } from 'react-native';
import { type Canvas, type SurfaceProps, TAP_SLOP_DP } from './contract';

// three.js asks for one as it starts, and Hermes has none. All that it registers is disposed of by hand.
globalThis.FinalizationRegistry ??= class {
  register() {}
  unregister() {}
} as unknown as FinalizationRegistryConstructor;

function canvasOf(gl: ExpoWebGLRenderingContext): Canvas {
  const element = {
    width: gl.drawingBufferWidth,
    height: gl.drawingBufferHeight,
    addEventListener() {},
    removeEventListener() {},
  };
  return {
    gl: gl as unknown as WebGL2RenderingContext,
    element: element as unknown as HTMLCanvasElement,
    pixelRatio: PixelRatio.get(),
    // The package asks for at least 16 bits, and with its stencil most phones give 24.
    shallowDepth: gl.getParameter(gl.DEPTH_BITS) < 24,
    software: false,
    // Pictures queue without limit, so on a slow GPU the view would trail ever further behind the hand.
    awaitTurn: () => gl.flushEXP(),
    present: () => gl.endFrameEXP(),
  };
}

export function Surface({ onCanvas, onDrag, onTap }: SurfaceProps) {
  const finger = useRef({ id: '', x: 0, y: 0 });
  const follow = ({ nativeEvent: { identifier, pageX, pageY } }: GestureResponderEvent) => {
    finger.current = { id: identifier, x: pageX, y: pageY };
  };
  const down = useRef({ x: 0, y: 0 });
  const press = (event: GestureResponderEvent) => {
    follow(event);
    down.current = finger.current;
  };
  const lift = ({ nativeEvent: { pageX, pageY, locationX, locationY } }: GestureResponderEvent) => {
    if (Math.hypot(pageX - down.current.x, pageY - down.current.y) <= TAP_SLOP_DP) onTap(locationX, locationY);
  };
  const move = (event: GestureResponderEvent) => {
    const { identifier, pageX, pageY } = event.nativeEvent;
    if (identifier !== finger.current.id) return;
    onDrag(pageX - finger.current.x, pageY - finger.current.y);
    follow(event);
  };
  return (
    <GLView
      style={StyleSheet.absoluteFill}
      onContextCreate={(gl) => onCanvas(canvasOf(gl))}
      onTouchStart={press}
      onTouchMove={move}
      onTouchEnd={lift}
    />
  );
}
