import type { Network } from './contract';

export const network: Network = {
  onChange(listener) {
    const report = () => listener({ connected: navigator.onLine, internetReachable: null });
    report();
    addEventListener('online', report);
    addEventListener('offline', report);
    return () => {
      removeEventListener('online', report);
      removeEventListener('offline', report);
    };
  },
};
