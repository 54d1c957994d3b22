import { createStore } from '#/core/store';

const launcherOpen = createStore(false);

export const useChallengeLauncher = launcherOpen.use;
export const openChallengeLauncher = () => launcherOpen.set(true);
export const closeChallengeLauncher = () => launcherOpen.set(false);
