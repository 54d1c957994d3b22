import { PORTAL_FALLBACK_CREATURE_M, PORTAL_MOUTH_TO_CREATURE } from '#/sim/ar/viewer/constants';
import type { ArSubject } from '#/sim/ar/viewer/subjects';
import { PORTAL_MOUTH_R, type Spiral } from './geometry';

interface PortalProfile {
  pattern: RegExp;
  entry: Spiral['entry'];
  clip?: string;
  /** The mouth's radius for each metre of the creature. */
  mouth?: number;
  /** Degrees by which its model has to be turned and tilted to go head first. */
  facing?: number;
  pitch?: number;
}

const PROFILES: readonly PortalProfile[] = [
  { pattern: /flying[\s_-]*eye/i, entry: 'fly', clip: 'stand', mouth: 0.4, pitch: 20 },
  { pattern: /flying[\s_-]*hornet/i, entry: 'fly', mouth: 0.4, facing: 180, pitch: 20 },
  { pattern: /springtail/i, entry: 'walk', mouth: 0.75 },
];

export const portalProfile = (key: string, label: string) =>
  PROFILES.find(({ pattern }) => pattern.test(key) || pattern.test(label)) ?? null;

export const portalEligible = (key: string, label: string) => portalProfile(key, label) !== null;

export function creatureClip({ key, label, clips }: ArSubject): string | undefined {
  const wanted = portalProfile(key, label)?.clip;
  if (wanted && clips.includes(wanted)) return wanted;
  return clips.find((name) => /walk|fly|hover|run|idle/i.test(name)) ?? clips[0];
}

/** The scale of the wormhole through which the subject fits at this scale of its own. */
export function portalScale({ key, label, bboxW, bboxH, bboxD }: ArSubject, scale: number): number {
  const sizeM = Math.max(bboxW, bboxH, bboxD) * scale || PORTAL_FALLBACK_CREATURE_M;
  return (sizeM * (portalProfile(key, label)?.mouth ?? PORTAL_MOUTH_TO_CREATURE)) / PORTAL_MOUTH_R;
}
