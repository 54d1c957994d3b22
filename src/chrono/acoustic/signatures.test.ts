import { SignatureCollector } from './collector';
import { acousticOnsetFires, passesRefractory } from './fireGates';
import { createPlateLearner } from './learning';
import { bandEnergy, dominantFrequency, totalEnergy } from './signal';
import { averageSnippets, learnResonance, learnShotSignature, pickImpact, similarity, spectrumVec } from './signatures';

const RATE = 14700;
const tone = (hz: number, gain = 1) =>
  Array.from({ length: 648 }, (_, n) => gain * Math.sin((2 * Math.PI * hz * n) / RATE));
const both = (a: number[], b: number[]) => a.map((sample, n) => sample + b[n]);

test('a tone is found between two bins, unless it is faint beside another', () => {
  expect(Math.abs(dominantFrequency(tone(3500), RATE, 1500, 7000) - 3500)).toBeLessThan(1);
  expect(dominantFrequency(both(tone(3500, 0.2), tone(500)), RATE, 1500, 7000)).toBe(0);
  expect(bandEnergy(tone(3500), RATE, 3400, 3600) / totalEnergy(tone(3500), RATE)).toBeCloseTo(1, 3);
  for (const nothing of [[], [1], tone(0)]) {
    expect([dominantFrequency(nothing, RATE, 0, 7000), totalEnergy(nothing, RATE)]).toEqual([0, 0]);
  }
});

test('vectors of different lengths', () => {
  expect(averageSnippets([[1, 1, 1], [3]])).toEqual([2, 0.5, 0.5]);
  expect([similarity([1, 2], [2, 4, 9]), similarity([0, 0], [1, 1])]).toEqual([1, 0]);
});

test.each([
  ['the middle ring', [tone(3400), tone(1900), tone(3400), tone(1900), tone(3400)], 3400],
  ['one of two rings, not their mean', [tone(1900), tone(3400)], 3400],
  [
    'not a stray tone between two modes',
    [tone(2600), ...[0.5, 2].map((gain) => both(tone(1900), tone(3400, gain)))],
    3400,
  ],
  ['heard through wind', [both(tone(3400, 0.05), tone(60))], 3400],
  ['0 without a ring', [tone(1200), tone(0)], 0],
])('the resonance is %s', (_, raws, hz) => {
  expect(learnResonance(raws, RATE)).toBeCloseTo(hz, -1);
});

test("the plate's clip is of a strike, though the middle sound was none", () => {
  const learner = createPlateLearner();
  for (const hz of [3400, 3400, 2000, 3400, 3400]) {
    learner.feed({ tMs: 0, peak: 1, snippet: [1], raw: tone(hz), rawRateHz: RATE });
  }
  expect(learner.profile(null).clip).toEqual(tone(3400));
});

test('the blank time lasts until the shot has faded, 15 ms at least', () => {
  const blankMs = (loud: number) => learnShotSignature([tone(0).map((_, n) => (n < loud ? 1 : 0.1))], [], RATE).blankMs;
  expect([blankMs(1), blankMs(294), blankMs(648)]).toEqual([15, 20, expect.closeTo(44, 1)]);
});

test('an impact is picked inside the window: by its ring, else by its peak, and by the delay to expect', () => {
  const click = { tMs: 100, peak: 1, raw: tone(2000) };
  const ring = { tMs: 150, peak: 0.1, raw: tone(3500, 0.1) };
  const window = { blankMs: 30, minWinMs: 80, maxWinMs: 150, rawRateHz: RATE };
  const pick = (options: object) => pickImpact(0, [click, ring], { ...window, ...options });
  expect(
    [{}, { resonanceHz: 3500 }, { ringBandHz: [3000, 4000] }, { typicalDtMs: 150 }, { blankMs: 151 }].map(pick),
  ).toEqual([click, ring, ring, ring, null]);
});

test('the collector takes what resembles the first, until it is full', () => {
  const collector = new SignatureCollector(2, 0.6);
  const fed = [
    [1, 0],
    [0, 1],
    [1, 0.2],
    [1, 0],
  ].map((vector) => collector.feed(vector));
  expect(fed.map(({ accepted }) => accepted)).toEqual([true, false, true, false]);
  expect(fed[3]).toMatchObject({ count: 2, done: true });
});

test('a gate lets only the learned shot fire', () => {
  const gate = { gated: true, marcadoraSpectrum: spectrumVec(tone(3000), RATE), matchSim: 0.7 };
  expect([tone(3000), tone(5000), []].map((raw) => acousticOnsetFires(raw, RATE, gate))).toEqual([true, false, false]);
  expect(acousticOnsetFires(tone(3000), RATE, { ...gate, marcadoraSpectrum: [], matchSim: 0 })).toBe(false);
  expect(acousticOnsetFires([], RATE, { ...gate, gated: false })).toBe(true);
  expect([1089, 1090].map((now) => passesRefractory(now, 1000, 90))).toEqual([false, true]);
});
