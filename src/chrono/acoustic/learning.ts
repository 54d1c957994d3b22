import { conf } from '#/core/conf';
import {
  type DianaProfile,
  type MarcadoraAcousticProfile,
  PROFILE_VERSION,
} from '#/equipment/registry/acousticProfile';
import { SignatureCollector } from './collector';
import type { ImpactSearch } from './detector';
import { CYCLE_MS } from './shotTiming';
import {
  hasTone,
  learnImpactSignature,
  learnResonance,
  learnShotSignature,
  resonanceScore,
  spectrumVec,
} from './signatures';
import { deltaWindow } from './solver';
import type { AcousticOnset } from './tape';

const { signature, stream, continuous } = conf.chronograph;
const rate = stream.rawRateHz;

/** A sound this many times as loud as all before it shows that those were no shots. */
const DWARFING = 3;

interface Learner<Profile> {
  feed(sound: AcousticOnset): ReturnType<SignatureCollector['feed']>;
  profile(micSource: string | null): Profile;
}

/** Gathers the sounds of one calibration, and makes a profile of them. */
function createLearner<Signature>(
  minSim: number,
  learn: (snippets: number[][], raws: number[][]) => Signature,
  startsOver?: (sound: AcousticOnset, taken: AcousticOnset[]) => boolean,
) {
  const collector = new SignatureCollector(signature.shots, minSim);
  let taken: AcousticOnset[] = [];
  return {
    feed(sound: AcousticOnset) {
      const vector = spectrumVec(sound.raw, rate);
      let progress = collector.feed(vector);
      if (!progress.accepted && !progress.done && startsOver?.(sound, taken)) {
        collector.reset();
        taken = [];
        progress = collector.feed(vector);
      }
      if (progress.accepted) taken.push(sound);
      return progress;
    },
    profile(micSource: string | null) {
      const snippets = taken.map(({ snippet }) => snippet);
      const raws = taken.map(({ raw }) => raw);
      return {
        version: PROFILE_VERSION,
        ...learn(snippets, raws),
        clipRateHz: rate,
        micSource,
        calibratedAt: new Date().toISOString(),
      };
    },
  };
}

const middleOf = (raws: number[][]): number[] | null => raws[raws.length >> 1] ?? null;

/** The first sound is taken on trust, and may have been a word. A report that follows its own motor doesn't count. */
const dwarfsAll = (sound: AcousticOnset, taken: AcousticOnset[]) =>
  taken.every(({ peak, tMs }) => sound.peak > DWARFING * peak && sound.tMs - tMs > CYCLE_MS);

/** Is fed every onset. */
export const createShotLearner = (): Learner<MarcadoraAcousticProfile> =>
  createLearner(
    signature.spectralSimilarity,
    (snippets, raws) => ({ shot: learnShotSignature(snippets, raws, rate), clip: middleOf(raws) }),
    dwarfsAll,
  );

/** Is fed the impacts that `plateSearch` finds. */
export const createPlateLearner = (): Learner<DianaProfile> =>
  createLearner(signature.dianaCollectSim, (snippets, raws) => {
    const resonanceHz = learnResonance(raws, rate);
    // The clip tells the measurement how long the plate rings, so it has to be of the plate.
    const isPlate = (raw: number[]) =>
      hasTone(raw, rate, resonanceHz) && resonanceScore(raw, rate, resonanceHz) >= signature.measureMinResonanceRatio;
    const clip = middleOf(raws.filter(isPlate)) ?? middleOf(raws);
    return { impact: learnImpactSignature(snippets, [], rate, resonanceHz), clip };
  });

/** The part of a search that tells the replica's own shots. */
export const armedBy = (marcadora: MarcadoraAcousticProfile | null) => ({
  blankMs: marcadora?.shot.blankMs ?? continuous.defaultBlankMs,
  armSpectrum: marcadora?.shot.spectrum ?? null,
  armMatchSim: signature.marcadoraMatchSim,
});

/** For a plate whose ring is still to be learned, `d` metres away. */
export function plateSearch(
  marcadora: MarcadoraAcousticProfile | null,
  { d, tempC }: { d: number; tempC: number },
  onImpact: ImpactSearch['onImpact'],
): ImpactSearch {
  const { minS, maxS } = deltaWindow(d, 0, tempC);
  return {
    ...armedBy(marcadora),
    minWinMs: minS * 1000,
    maxWinMs: maxS * 1000,
    ringBandHz: [signature.resonanceSearchLoHz, signature.resonanceSearchHiHz],
    onImpact,
  };
}
