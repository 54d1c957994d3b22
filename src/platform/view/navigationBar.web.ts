import type { SetNavBarHidden } from './contract';

export const setNavBarHidden: SetNavBarHidden = () => {};
