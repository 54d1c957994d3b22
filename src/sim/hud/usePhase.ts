import { challengeStore } from '#/sim/challenges/attemptStore';

/** The attempt's clock and score change all the time; the layout follows only its phase. */
export const usePhase = () => challengeStore.useSelector((attempt) => attempt.phase);
