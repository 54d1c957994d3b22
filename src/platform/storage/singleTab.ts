import type { OnlyHere } from './contract';

/** Android runs an app once, and wants its root at once. */
export const onlyHere: OnlyHere = (start) => start();
