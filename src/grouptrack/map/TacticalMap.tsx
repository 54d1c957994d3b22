import { lazyScreen } from '#/ui/page/lazyScreen';
import type { TacticalMapProps } from './contract';

/** Fills its parent. Group GPS and the games both show it, so its page is a bundle of its own, or it would load at start. */
export const TacticalMap = lazyScreen<TacticalMapProps>(async () => (await import('./MapBridge')).MapBridge);
