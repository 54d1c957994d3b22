import { threeKit } from './three/kit';

export const chosenKit = threeKit;
