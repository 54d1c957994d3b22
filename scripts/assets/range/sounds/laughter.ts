/** Three men who laugh at a miss, each in his own voice and time. */
import { lerp, smooth, times } from '../kit/maths';
import type { Random } from '../kit/random';
import { type Layer, mixed, type Signal, through } from './signal';
import { outdoors } from './sources';
import { utter, type Vowel } from './voice';

interface Bout {
  notes: number;
  /** Seconds from the first note to the second; the later ones drag. */
  beat: number;
  pitch: [first: number, last: number];
  vowel: Vowel;
  size: number;
}

/** One "ha": a push of breath, on which the voice catches, leaps and falls away. `vigour` is 0..1. */
function note(next: Random, { vowel, size }: Bout, pitch: number, vigour: number): Signal {
  const voiced = lerp(0.075, 0.12, vigour) * lerp(0.88, 1.12, next());
  const [catches, crest, ends] = [0.035, 0.035 + voiced * 0.3, 0.035 + voiced * 1.25];
  const strength = lerp(0.55, 1, vigour);
  return utter(next, {
    seconds: 0.26,
    pitch: through({ [catches]: pitch * 0.93, [crest]: pitch * 1.05, [ends]: pitch * 0.76 }),
    voicing: (t) => strength * smooth(catches - 0.005, crest, t) * smooth(ends, crest, t),
    breath: through({ 0: 0, 0.006: 0.4, [catches]: 0.55, [crest]: 0.22, [ends]: 0.2, 0.26: 0 }),
    vowels: { 0: vowel, [crest]: vowel, 0.26: 'uh' },
    roughness: lerp(0.3, 0.1, vigour),
    size: size * lerp(0.98, 1.02, next()),
  });
}

/** The notes sink and fade as the lungs empty; the second is the heartiest. */
function bout(next: Random, laugh: Bout): Signal {
  let start = 0;
  const notes = times(laugh.notes, (i): Layer => {
    const spent = Math.abs(i - 1) / (laugh.notes - 2);
    const pitch = lerp(...laugh.pitch, spent ** 0.8) * lerp(0.96, 1.04, next());
    const layer: Layer = [start, lerp(1, 0.3, spent) * lerp(0.85, 1, next()), note(next, laugh, pitch, 1 - spent)];
    start += laugh.beat * (1 + 0.035 * i) * lerp(0.94, 1.06, next());
    return layer;
  });
  return mixed(notes);
}

function gasp(next: Random): Signal {
  return utter(next, {
    seconds: 0.3,
    pitch: through({ 0: 260, 0.3: 340 }),
    voicing: through({ 0.1: 0, 0.22: 0.08, 0.3: 0 }),
    breath: through({ 0: 0, 0.2: 0.6, 0.3: 0 }),
    vowels: { 0: 'uh', 0.3: 'eh' },
    roughness: 0.6,
    size: 0.92,
  });
}

export function laughter(next: Random): Signal {
  const voices = mixed([
    [0, 1, bout(next, { notes: 7, beat: 0.18, pitch: [255, 150], vowel: 'ah', size: 1 })],
    [1.5, 0.16, gasp(next)],
    [1.84, 0.8, bout(next, { notes: 7, beat: 0.19, pitch: [220, 120], vowel: 'ah', size: 1 })],
    [0.68, 0.5, bout(next, { notes: 7, beat: 0.225, pitch: [150, 100], vowel: 'oh', size: 1.08 })],
    [1.3, 0.38, bout(next, { notes: 9, beat: 0.155, pitch: [310, 200], vowel: 'eh', size: 0.94 })],
  ]);
  return outdoors(next, voices, 0.14);
}
