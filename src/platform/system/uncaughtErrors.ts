type ErrorHandler = (error: unknown, isFatal?: boolean) => void;

interface ErrorUtils {
  getGlobalHandler(): ErrorHandler | undefined;
  setGlobalHandler(handler: ErrorHandler): void;
}

/** `listener` comes before the runtime's own handler, which ends the app after a fatal error. */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean) => void): void {
  const runtime = (globalThis as { ErrorUtils?: ErrorUtils }).ErrorUtils;
  if (!runtime?.getGlobalHandler || !runtime.setGlobalHandler) return;
  const previous = runtime.getGlobalHandler();
  runtime.setGlobalHandler((error, isFatal) => {
    try {
      listener(error, Boolean(isFatal));
    } catch {}
    previous?.(error, isFatal);
  });
}
