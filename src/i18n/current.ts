import { createStore } from '#/core/store';
import type { Lang } from './languages';

/** The session writes it. Only `ui/` components read it, for they stand below the session; features ask the session. */
export const langStore = createStore<Lang>('en');

export const useLang = (): Lang => langStore.use();
