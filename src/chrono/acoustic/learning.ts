import { conf } from '#/core/conf';
import { type DianaProfile, type MarcadoraAcousticProfile, PROFILE_VERSION } from '#/equipment/registry/acousticProfile';
import { SignatureCollector } from './collector';
import type { ImpactSearch } from './detector';
import { learnImpactSignature, learnResonance, learnShotSignature, spectrumVec } from './signatures';
import { deltaWindow } from './solver';
import type { AcousticOnset } from './tape';

const { signature, stream, continuous } = conf.chronograph;
const rate = stream.rawRateHz;

/** Gathers the sounds of one calibration, and makes a profile of them. */
function createLearner<Signature>(minSim: number, learn: (snippets: number[][], raws: number[][]) => Signature) {
  const collector = new SignatureCollector(signature.shots, minSim);
  const snippets: number[][] = [];
  const raws: number[][] = [];
  return {
    feed({ snippet, raw }: AcousticOnset) {
      const progress = collector.feed(spectrumVec(raw, rate));
      if (progress.accepted) {
        snippets.push(snippet);
        raws.push(raw);
      }
      return progress;
    },
    profile: (micSource: string | null) => ({
      version: PROFILE_VERSION,
      ...learn(snippets, raws),
      clip: raws.at(raws.length >> 1) ?? null,
      clipRateHz: rate,
      micSource,
      calibratedAt: new Date().toISOString(),
    }),
  };
}

interface Learner<Profile> {
  feed(sound: AcousticOnset): ReturnType<SignatureCollector['feed']>;
  profile(micSource: string | null): Profile;
}

/** Is fed every onset. */
export const createShotLearner = (): Learner<MarcadoraAcousticProfile> =>
  createLearner(signature.spectralSimilarity, (snippets, raws) => ({ shot: learnShotSignature(snippets, raws, rate) }));

/** Is fed the impacts that `plateSearch` finds. */
export const createPlateLearner = (): Learner<DianaProfile> =>
  createLearner(signature.dianaCollectSim, (snippets, raws) => ({
    impact: learnImpactSignature(snippets, [], rate, learnResonance(raws, rate)),
  }));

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
