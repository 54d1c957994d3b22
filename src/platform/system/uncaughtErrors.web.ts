import type { UncaughtErrorListener } from './contract';

/** A page outlives its errors, so none is fatal. */
export function onUncaughtError(listener: UncaughtErrorListener): void {
  // Without an error object it is the browser's own notice, such as a resize observer that ran late.
  window.addEventListener('error', ({ error }) => error && listener(error, false));
  window.addEventListener('unhandledrejection', ({ reason }) => listener(reason, false));
}
