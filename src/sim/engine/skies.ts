/*
 * Exports two bundled sky pictures, the dark one for zombies.
 */
import dark from '../../../assets/ar/sim_sky_dark.jpg';
import dusk from '../../../assets/ar/sim_sky_dusk.jpg';

export const SKY_360_SRC = dusk;
export const SKY_360_SRC_ZOMBIE = dark;
