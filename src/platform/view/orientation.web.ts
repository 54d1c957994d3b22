import type { Orientation } from './contract';

// Browsers refuse the lock outside full screen, and the phone-shaped column needs none.
export const orientation: Orientation | null = null;
