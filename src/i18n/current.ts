import { createStore } from '#/core/store';
import type { Lang, Units } from './languages';

// `account/` writes both. Whoever needs nothing else reads them here, and is spared the session's other changes.
export const langStore = createStore<Lang>('en');
export const unitsStore = createStore<Units>('metric');

export const useLang = (): Lang => langStore.use();
export const useUnits = (): Units => unitsStore.use();
