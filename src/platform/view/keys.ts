import type { OnKeys } from './contract';

/** Android works its focused controls by itself. */
export const onKeys: OnKeys = () => ({});
