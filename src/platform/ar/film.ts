import type { Film } from './contract';

/** The GL view has no encoder. Only the engine that tracks the world can film on the phone. */
export const film: Film = () => Promise.reject(new Error('Filming is unavailable without ARCore'));
