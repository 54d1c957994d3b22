import { type ImpactSearch, StreamDetector } from '#/chrono/acoustic/detector';
import { createPlateLearner, createShotLearner, plateSearch } from '#/chrono/acoustic/learning';
import { measureSearch, type Reading } from '#/chrono/acoustic/measuring';
import type { AcousticOnset } from '#/chrono/acoustic/tape';
import { conf } from '#/core/conf';
import { createDecimator } from '#/platform/media/microphoneDecimator';
import { type Lane, type Recording, record } from './lane';

const { stream } = conf.chronograph;

/** Plays a recording to the detector, as a microphone would. */
export function listen(
  { rate, samples }: Recording,
  search: ImpactSearch | null,
  onOnset: (onset: AcousticOnset) => void = () => {},
): void {
  const detector = new StreamDetector(stream.rawRateHz, onOnset);
  detector.setImpactSearch(search);
  const decimate = createDecimator(rate, stream, (raw, startSample) => detector.push(raw, startSample));
  const chunk = (rate * stream.chunkMs) / 1000;
  for (let from = 0; from < samples.length; from += chunk) decimate(samples.subarray(from, from + chunk));
}

/** Learns shot and plate as a player does, with a few shots to spare. */
export function calibrate(lane: Lane, hits = [true, true, false, true, true, true, true]) {
  const shots = createShotLearner();
  listen(record(lane, { hits: hits.map(() => false), take: 1 }), null, shots.feed);
  const marcadora = shots.profile(null);
  const impacts = createPlateLearner();
  const search = plateSearch(marcadora, lane, (_, impact) => impact && impacts.feed(impact));
  listen(record(lane, { hits, take: 2 }), search);
  return { marcadora, diana: impacts.profile(null) };
}

/** Every shot that the chronograph reports, with its reading or none. */
export function measure(lane: Lane, recording: Recording, { marcadora, diana } = calibrate(lane)) {
  const results: { shotMs: number; reading: Reading | null }[] = [];
  const setup = { ...lane, offsetXm: 0, diameterMm: 6 };
  const search = measureSearch(marcadora, diana, setup, (reading, shotMs) => results.push({ shotMs, reading }));
  listen(recording, search);
  return results;
}
