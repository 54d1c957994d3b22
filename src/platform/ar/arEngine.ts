import type { ArEngine } from './contract';

/** The AR engine arrives with the shooting range; until then the app knows no AR. */
export const arEngine: ArEngine | null = null;
