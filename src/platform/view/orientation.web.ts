import type { Orientation } from '#/platform/contracts';

// Browsers refuse the lock outside full screen, and the phone-shaped column needs none.
export const orientation: Orientation | null = null;
