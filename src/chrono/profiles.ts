import type { DianaProfile, MarcadoraAcousticProfile } from '#/equipment/registry/acousticProfile';

/** What the chronograph has learned: the replica's shot and the plate's ring. */
export interface Profiles {
  marcadora: MarcadoraAcousticProfile | null;
  diana: DianaProfile | null;
}

export const knowsShot = (marcadora: Profiles['marcadora']) => (marcadora?.shot.spectrum?.length ?? 0) > 0;

export const knowsPlate = (diana: Profiles['diana']) => (diana?.impact.resonanceHz ?? 0) > 0;
