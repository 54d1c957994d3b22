import { CHANNELS, type Channel, type Clip, sampleClip } from '../../kit/clip';
import { lerp } from '../../kit/maths';
import type { Humanoid } from '../skeleton';
import { solve } from './solve';
import type { Motion } from './timeline';

/** Motions by the name that the app asks for. The first is the one that plays at rest. */
export type Repertoire = Record<string, Motion>;

const FRAMES_PER_SECOND = 36;
const WIDTH = { translation: 3, rotation: 4, scale: 3 };

/** How far a value may stray when frames are left out. An error in the legs shows at once, as a foot that slips. */
function tolerance(bone: string, channel: Channel): number {
  if (/^(shadow|index|finger|jaw)/.test(bone)) return 0.08;
  if (channel === 'translation') return bone === 'hips' ? 0.004 : 0.008;
  return /^(hips|thigh|shin|foot)/.test(bone) ? 0.009 : 0.02;
}

/** The worst error, in tolerances, of blending `frame` from `first` and `last`. */
function errorAt({ tracks }: Clip, first: number, frame: number, last: number): number {
  const share = (frame - first) / (last - first);
  let worst = 0;
  for (const [bone, track] of Object.entries(tracks)) {
    for (const channel of CHANNELS) {
      const width = WIDTH[channel];
      for (let i = 0; i < width; i++) {
        const [start, value, end] = [first, frame, last].map((at) => track[channel][at * width + i]);
        worst = Math.max(worst, Math.abs(lerp(start, end, share) - value) / tolerance(bone, channel));
      }
    }
  }
  return worst;
}

function neededBetween(clip: Clip, first: number, last: number): number[] {
  const errors = clip.times.slice(first + 1, last).map((_, i) => errorAt(clip, first, first + 1 + i, last));
  const worst = Math.max(0, ...errors);
  if (worst <= 1) return [];
  const frame = first + 1 + errors.indexOf(worst);
  return [...neededBetween(clip, first, frame), frame, ...neededBetween(clip, frame, last)];
}

/** Leaves out the frames that their neighbours give well enough: a hold needs two, a blow needs them all. */
function thinned(clip: Clip): Clip {
  const last = clip.times.length - 1;
  const kept = [0, ...neededBetween(clip, 0, last), last];
  const pick = (values: number[], width: number) => kept.flatMap((at) => values.slice(at * width, (at + 1) * width));
  const tracks = structuredClone(clip.tracks);
  for (const track of Object.values(tracks)) {
    for (const channel of CHANNELS) track[channel] = pick(track[channel], WIDTH[channel]);
  }
  return { name: clip.name, times: pick(clip.times, 1), tracks };
}

export function bake(bones: Humanoid, repertoire: Repertoire): Clip[] {
  return Object.entries(repertoire).map(([name, motion]) =>
    thinned(sampleClip(name, motion.seconds, bones, (time) => solve(bones, motion.at(time)), FRAMES_PER_SECOND)),
  );
}
