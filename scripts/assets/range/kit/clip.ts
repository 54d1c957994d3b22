import { clamp, lerp, smooth, times } from './maths';
import type { Bone, Skeleton } from './rig';

export type Easing = (share: number) => number;

/** A key pose, as its changes to the one before, and how it is approached (smoothly unless said). */
export type Key<Pose> = readonly [seconds: number, changes: Partial<Pose>, easing?: Easing];

/** A pose is any record of lists of numbers. Returns the pose at a time; needs two keys or more. */
export function keyed<Pose extends { [Part in keyof Pose]: readonly number[] }>(
  base: Pose,
  keys: readonly Key<NoInfer<Pose>>[],
): (seconds: number) => Pose {
  const poses: Pose[] = [];
  for (const [, changes] of keys) poses.push({ ...(poses.at(-1) ?? base), ...changes });
  const parts = Object.keys(base) as (keyof Pose)[];

  return (seconds) => {
    const upcoming = keys.findIndex(([at]) => at >= seconds);
    const next = upcoming < 0 ? keys.length - 1 : Math.max(1, upcoming);
    const [start] = keys[next - 1];
    const [end, , easing] = keys[next];
    const share = clamp((seconds - start) / (end - start));
    const eased = easing?.(share) ?? smooth(0, 1, share);
    const blended = (part: keyof Pose) => poses[next][part].map((to, i) => lerp(poses[next - 1][part][i], to, eased));
    return { ...base, ...Object.fromEntries(parts.map((part) => [part, blended(part)])) };
  };
}

export const CHANNELS = ['translation', 'rotation', 'scale'] as const;
export type Channel = (typeof CHANNELS)[number];
export type Track = Record<Channel, number[]>;

export interface Clip {
  name: string;
  times: number[];
  /** By the bone's name. */
  tracks: Record<string, Track>;
}

function record(bone: Bone, track: Track): void {
  const rotation = bone.quaternion.clone().normalize().toArray();
  // A quaternion and its negative are one rotation; the nearer of the two keeps the blend from going the long way.
  const agreement = track.rotation.slice(-4).reduce((sum, value, i) => sum + value * rotation[i], 0);
  track.rotation.push(...rotation.map((value) => (agreement < 0 ? -value : value)));
  track.translation.push(...bone.position);
  track.scale.push(...bone.scale);
}

/** Samples `pose`, which moves the bones, into a clip of exactly `seconds`. */
export function sampleClip(
  name: string,
  seconds: number,
  bones: Skeleton,
  pose: (seconds: number) => void,
  framesPerSecond = 24,
): Clip {
  const frames = Math.max(1, Math.round(seconds * framesPerSecond));
  const clip: Clip = { name, times: times(frames + 1, (i) => (i / frames) * seconds), tracks: {} };
  for (const bone of Object.keys(bones)) clip.tracks[bone] = { translation: [], rotation: [], scale: [] };
  for (const time of clip.times) {
    pose(time);
    for (const [bone, track] of Object.entries(clip.tracks)) record(bones[bone], track);
  }
  return clip;
}
