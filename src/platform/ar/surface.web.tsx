import { useEffect, useRef } from 'react';
import { type Canvas, type SurfaceProps, TAP_SLOP_DP } from './contract';

/** With smoothed edges, more is not seen and only warms the phone. */
const MAX_PIXEL_RATIO = 2;
const SOFTWARE_RENDERER = /swiftshader|llvmpipe|software/i;
const FILL = { position: 'absolute', inset: 0 } as const;

function canvasOf(element: HTMLCanvasElement): Canvas {
  const gl = element.getContext('webgl2', { alpha: false, antialias: true, powerPreference: 'high-performance' });
  if (!gl) throw new Error('This browser has no WebGL 2');
  const renderer = gl.getExtension('WEBGL_debug_renderer_info')?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER;
  return {
    gl,
    element,
    pixelRatio: Math.min(devicePixelRatio, MAX_PIXEL_RATIO),
    shallowDepth: gl.getParameter(gl.DEPTH_BITS) < 24,
    software: SOFTWARE_RENDERER.test(gl.getParameter(renderer)),
    awaitTurn() {},
    present() {},
  };
}

function listenForDrags(element: HTMLElement, onDrag: SurfaceProps['onDrag']): void {
  let last: PointerEvent | undefined;
  element.addEventListener('pointerdown', (event) => {
    last = event;
    element.setPointerCapture(event.pointerId);
  });
  element.addEventListener('pointermove', (event) => {
    if (event.pointerId !== last?.pointerId || !element.hasPointerCapture(event.pointerId)) return;
    onDrag(event.clientX - last.clientX, event.clientY - last.clientY);
    last = event;
  });
}

function listenForTaps(element: HTMLElement, onTap: SurfaceProps['onTap']): void {
  let down: PointerEvent | undefined;
  element.addEventListener('pointerdown', (event) => {
    down = event;
  });
  element.addEventListener('pointermove', ({ clientX, clientY }) => {
    if (down && Math.hypot(clientX - down.clientX, clientY - down.clientY) > TAP_SLOP_DP) down = undefined;
  });
  element.addEventListener('pointerup', (event) => {
    if (event.pointerId === down?.pointerId) onTap(event.offsetX, event.offsetY);
    down = undefined;
  });
  // The click that follows a touch would land on whatever the tap has just brought up there.
  element.addEventListener('touchend', (event) => event.cancelable && event.preventDefault());
}

export function Surface({ onCanvas, onError, onDrag, onTap }: SurfaceProps) {
  const holder = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // An element whose context was given up never gets another, so each mount makes its own.
    const element = document.createElement('canvas');
    element.style.cssText = 'display:block;width:100%;height:100%;touch-action:none;user-select:none;cursor:grab';
    let canvas: Canvas;
    try {
      canvas = canvasOf(element);
    } catch (error) {
      onError(error);
      return;
    }
    holder.current?.append(element);
    listenForDrags(element, onDrag);
    listenForTaps(element, onTap);
    element.addEventListener('webglcontextrestored', () => onCanvas({ ...canvas }));
    onCanvas(canvas);
    return () => {
      element.remove();
      canvas.gl.getExtension('WEBGL_lose_context')?.loseContext();
    };
  }, [onCanvas, onError, onDrag, onTap]);
  return <div ref={holder} style={FILL} />;
}
