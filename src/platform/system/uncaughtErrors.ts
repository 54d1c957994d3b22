import type { UncaughtErrorListener } from './contract';

type ErrorHandler = (error: unknown, isFatal?: boolean) => void;

interface Runtime {
  ErrorUtils?: {
    getGlobalHandler(): ErrorHandler | undefined;
    setGlobalHandler(handler: ErrorHandler): void;
  };
  HermesInternal?: {
    enablePromiseRejectionTracker?(options: {
      allRejections: boolean;
      onUnhandled(id: number, reason: unknown): void;
    }): void;
  };
}

/** How long a broken app stays open for the sake of its report. */
const LAST_WORDS_MS = 2000;

/** `listener` comes before the runtime's own handler, which ends the app after a fatal error. */
export function onUncaughtError(listener: UncaughtErrorListener): void {
  const { ErrorUtils, HermesInternal } = globalThis as Runtime;
  async function tell(error: unknown, isFatal: boolean) {
    try {
      await listener(error, isFatal);
    } catch {}
  }

  const previous = ErrorUtils?.getGlobalHandler();
  ErrorUtils?.setGlobalHandler((error, isFatal) => {
    const told = tell(error, Boolean(isFatal));
    const passOn = () => previous?.(error, isFatal);
    if (!isFatal) return passOn();
    void Promise.race([told, new Promise((resolve) => setTimeout(resolve, LAST_WORDS_MS))]).then(passOn);
  });

  // The engine has room for one tracker. In development that is React Native's, which shows rejections on the screen.
  if (__DEV__) return;
  HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled: (_id, reason) => void tell(reason, false),
  });
}
