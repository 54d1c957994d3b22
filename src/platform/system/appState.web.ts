import type { AppStateFacility } from './contract';

export const appState: AppStateFacility = {
  isActive: () => document.visibilityState === 'visible',
  onChange(listener) {
    const report = () => listener(appState.isActive());
    document.addEventListener('visibilitychange', report);
    return () => document.removeEventListener('visibilitychange', report);
  },
};
