import { conf } from '#/core/conf';
import { clamp, roundTo, toRad } from '#/core/math';
import type { Vec3 } from '#/sim/engine/vectors';
import { SCALE_MIN, USE_REVEAL_PRISM } from './constants';
import type { ArCtrl } from './state';
import type { ArSubject } from './subjects';

const { characterWidthM, characterDepthM, characterHeightFallbackM, characterBboxHFallback } = conf.arReveal;

/** How far the model stands beyond the placed point. */
export const groundPush = ({ distance, placedDist }: ArCtrl) => distance - placedDist;

/** From the placed point: so many metres away from the camera, and `y` up. */
export function beyond(faceYaw: number, metres: number, y: number): Vec3 {
  const yaw = toRad(faceYaw);
  return [-Math.sin(yaw) * metres, y, -Math.cos(yaw) * metres];
}

/** The height of the model's origin at which its lowest point is on the floor. */
export const baseHeight = ({ groundNudge, groundMinY }: ArSubject, { height, scale }: ArCtrl) =>
  height + groundNudge - groundMinY * scale;

export interface PrismDims {
  w: number;
  h: number;
  d: number;
}

export const prismEligible = ({ isCharacter, bboxW, bboxH, bboxD }: ArSubject) =>
  USE_REVEAL_PRISM && (isCharacter || (bboxW > 0 && bboxH > 0 && bboxD > 0));

const realHeight = ({ realHeightM }: ArSubject) => (realHeightM > 0 ? realHeightM : characterHeightFallbackM);

/** A figure's own box is that of its rest pose, arms spread, so it gets a person's proportions instead. */
export function prismWorldDims(subject: ArSubject, scale: number): PrismDims {
  const { isCharacter, bboxW, bboxH, bboxD } = subject;
  if (!isCharacter) return { w: bboxW * scale, h: bboxH * scale, d: bboxD * scale };
  const h = (bboxH > 0 ? bboxH : characterBboxHFallback) * scale;
  return { w: (h * characterWidthM) / realHeight(subject), h, d: (h * characterDepthM) / realHeight(subject) };
}

export const prismLabels = (subject: ArSubject, { w, h, d }: PrismDims) =>
  subject.isCharacter ? { x: characterWidthM, y: realHeight(subject), z: characterDepthM } : { x: w, y: h, z: d };

export const prismCentre = (subject: ArSubject, ctrl: ArCtrl) =>
  beyond(ctrl.faceYaw, groundPush(ctrl), ctrl.height + prismWorldDims(subject, ctrl.scale).h / 2);

type Direction = 1 | -1;

const decade = (value: number) => Math.floor(Math.log10(Math.max(value, 1e-12)) + 1e-9);
const decimalsOf = (scale: number) => clamp(-decade(scale), 0, 6);

/** A tenth below 1, a hundredth below 0.1 and so on. Down from a power of ten it is the smaller step already. */
export const scaleStep = (scale: number, direction: Direction) =>
  10 ** Math.min(0, decade(direction < 0 ? scale * 0.999999 : scale));

export function steppedScale(scale: number, direction: Direction): number {
  const next = Math.max(SCALE_MIN, scale + direction * scaleStep(scale, direction));
  return roundTo(next, decimalsOf(next));
}

export const fmtScale = (scale: number) => scale.toFixed(decimalsOf(scale));

export const steppedHeight = (height: number, direction: Direction) => roundTo(height + direction * 0.1, 1);

export function steppedDistance(distance: number, direction: Direction): number {
  const isFar = direction > 0 ? distance >= 5 : distance > 5;
  return roundTo(Math.max(0.5, distance + direction * (isFar ? 2 : 0.5)), 1);
}

export interface Finger {
  pageX: number;
  pageY: number;
}

export const touchDist = ([a, b]: readonly Finger[]) => Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY);
