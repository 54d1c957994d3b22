import { AppState } from 'react-native';
import type { AppStateFacility } from './contract';

export const appState: AppStateFacility = {
  isActive: () => AppState.currentState === 'active',
  onChange(listener) {
    let active = appState.isActive();
    const subscription = AppState.addEventListener('change', (state) => {
      const now = state === 'active';
      if (now !== active) {
        active = now;
        listener(now);
      }
    });
    return () => subscription.remove();
  },
};
