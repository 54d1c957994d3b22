/*
 * Builds the two lessons a capture can run, one for the sound of the shot and one for the impact
 * on the plate. `listen` points the stream's handlers at the lesson, `feed` passes a sound to the
 * learner and reports progress, and `store` turns the result into a profile and saves it, in that
 * order. `listen` does not reset the learner, so each capture needs a new lesson.
 */
import { createPlateLearner, createShotLearner, plateSearch } from '#/chrono/acoustic/learning';
import type { AcousticOnset } from '#/chrono/acoustic/tape';
import { chronoMark, chronoReset } from '#/chrono/acoustic/trace';
import type { ChronoStream } from '#/chrono/acoustic/useChronoStream';
import { knowsPlate, knowsShot, type Profiles } from '#/chrono/profiles';
import { serializeDianaProfile, serializeMarcadoraAcoustic } from '#/equipment/registry/acousticProfile';
import { setAcousticJson, setDianaJson } from '#/equipment/registry/repository';

export type Learned = { kind: 'marcadora' } | { kind: 'diana'; resonanceHz: number };

/** One calibration: which sounds it listens for, and where their signature goes. */
export interface Lesson {
  kind: Learned['kind'];
  /** `hear` gets each sound to learn from, or null for a shot that missed the plate. */
  listen(stream: ChronoStream, hear: (sound: AcousticOnset | null) => void): void;
  /**
   * `count` becomes the accepted total on screen; `done` makes the capture stop listening and
   * store.
   */
  feed(sound: AcousticOnset): { count: number; done: boolean };
  store(micSource: string | null): Promise<Learned>;
}

export interface Range {
  /** To the plate, in metres. */
  d: number;
  tempC: number;
}

/**
 * NaN fails either test, while a temperature of 0 or below passes.
 */
export const isUsable = ({ d, tempC }: Range): boolean => d > 0 && Number.isFinite(tempC);

export function shotLesson(replicaId: string, range: Range): Lesson {
  const learner = createShotLearner();
  return {
    kind: 'marcadora',
    listen(stream, hear) {
      chronoReset('cal-marcadora');
      chronoMark({ flow: 'marcadora', ...range });
      stream.setImpactSearch(null);
      stream.setOnset(hear);
    },
    feed: learner.feed,
    async store(micSource) {
      const profile = learner.profile(micSource);
      const { shots, blankMs } = profile.shot;
      chronoMark({ flow: 'marcadora', done: true, shots, blankMs: Math.round(blankMs) });
      await setAcousticJson(replicaId, serializeMarcadoraAcoustic(profile));
      return { kind: 'marcadora' };
    },
  };
}

export function plateLesson({ marcadora, diana }: Profiles, range: Range): Lesson {
  const learner = createPlateLearner();
  return {
    kind: 'diana',
    listen(stream, hear) {
      chronoReset('cal-diana');
      chronoMark({ flow: 'diana', ...range, hasShotSpectrum: knowsShot(marcadora) });
      chronoMark({ marcadoraSpectrum: marcadora?.shot.spectrum ?? [] });
      // The empty handler keeps plain onsets out of this lesson, which takes its sounds from the
      // impact search alone.
      stream.setOnset(() => {});
      stream.setImpactSearch(plateSearch(marcadora, range, (_shot, impact) => hear(impact)));
    },
    feed: learner.feed,
    // A profile without a ring is saved only if no ring was known before. Its `resonanceHz` is
    // returned either way, for the note on the card.
    async store(micSource) {
      const profile = learner.profile(micSource);
      const { shots, resonanceHz } = profile.impact;
      chronoMark({ flow: 'diana', done: true, shots, resonanceHz: Math.round(resonanceHz) });
      // Without a ring nothing can be measured, so what works already stays.
      if (knowsPlate(profile) || !knowsPlate(diana)) await setDianaJson(serializeDianaProfile(profile));
      return { kind: 'diana', resonanceHz };
    },
  };
}
