/**
 * How far the magnified picture has to move so that the right point lies under the reticle: the camera's axis does not
 * meet the screen's centre exactly, and a sight's elevation clicks aim below that axis.
 */
import { PixelRatio } from 'react-native';
import { isRecord } from '#/core/json';
import { clamp } from '#/core/math';
import { createStore } from '#/core/store';
import type { AimPose } from '#/sim/engine/records';
import { later } from '#/sim/engine/timers';
import { add, dot, normalize, scale, type Vec3 } from '#/sim/engine/vectors';

const POSE_STILL_RAD = 0.004;
const RETRY_MS = 120;
const RETRIES = 8;
const REFINEMENTS = 40;
const NOTES_KEPT = 12;

/** In dp. */
export interface SceneShift {
  scx: number;
  scy: number;
}

interface ScreenPoint {
  x: number;
  y: number;
}

export interface ShiftRequest {
  active: boolean;
  distM: number;
  elevClicks: number;
  /** Radians per click. */
  clickRadV: number;
  scopeMag: number;
  winW: number;
  winH: number;
  getCam(): AimPose | null | undefined;
  canMeasure(): boolean;
  /** Answers in physical pixels. */
  project(point: Vec3): unknown;
}

const NO_SHIFT: SceneShift = { scx: 0, scy: 0 };

const shift = createStore(NO_SHIFT);
export const useZeroSceneShift = shift.use;
export const getZeroSceneShift = shift.get;

/** Where the camera's axis meets the screen, from its centre; null until measured. */
let principal: ScreenPoint | null = null;
let generation = 0;

/** A measurement under way is dropped too, or it would put its shift back. */
export function resetZeroSceneShift(): void {
  generation += 1;
  shift.set(NO_SHIFT);
}

export function invalidateZeroPrincipal(): void {
  principal = null;
}

/** For a debugging console. */
export const shiftNotes: { last: object | null; ring: object[] } = { last: null, ring: [] };

function note(values: object): void {
  shiftNotes.last = values;
  shiftNotes.ring = [...shiftNotes.ring, values].slice(-NOTES_KEPT);
}

const angleBetween = (a: Vec3, b: Vec3) => Math.acos(clamp(dot(a, b), -1, 1));
const poseDeltaRad = (a: AimPose, b: AimPose) => Math.max(angleBetween(a.fwd, b.fwd), angleBetween(a.up, b.up));
const isPoseStill = (a: AimPose, b: AimPose) => poseDeltaRad(a, b) <= POSE_STILL_RAD;

const rotTowardUp = (fwd: Vec3, up: Vec3, rad: number) =>
  normalize(add(scale(fwd, Math.cos(rad)), scale(up, Math.sin(rad))));

const aimedWorldPoint = ({ pos, fwd, up }: AimPose, rad: number, distM: number) =>
  add(pos, scale(rad === 0 ? fwd : rotTowardUp(fwd, up, rad), distM));

function coordinatesOf(answer: unknown): unknown[] {
  if (Array.isArray(answer)) return answer;
  if (!isRecord(answer)) return [];
  return Array.isArray(answer.screenPosition) ? answer.screenPosition : [answer.x, answer.y];
}

/** AR engines differ in the shape of their answer. */
function screenXY(answer: unknown): ScreenPoint | null {
  const [x, y] = coordinatesOf(answer);
  return typeof x === 'number' && typeof y === 'number' && Number.isFinite(x + y) ? { x, y } : null;
}

const inDp = (point: ScreenPoint | null) => point && { x: point.x / PixelRatio.get(), y: point.y / PixelRatio.get() };

const principalOffset = (axis: ScreenPoint, winW: number, winH: number) => ({
  x: axis.x - winW / 2,
  y: axis.y - winH / 2,
});

const computeSceneShift = (axis: ScreenPoint, aimed: ScreenPoint, offset: ScreenPoint, mag: number): SceneShift => ({
  scx: -mag * offset.x,
  scy: -mag * (aimed.y - axis.y + offset.y),
});

async function projectAll({ project }: ShiftRequest, points: Vec3[]): Promise<unknown[]> {
  try {
    return await Promise.all(points.map((point) => project(point)));
  } catch {
    return [];
  }
}

/** Of overlapping measurements only the newest counts. */
export async function recalcZeroSceneShift(request: ShiftRequest, attempt = 0): Promise<void> {
  const { distM, scopeMag } = request;
  if (!request.active || !(distM > 0)) return resetZeroSceneShift();
  if (attempt === 0) generation += 1;
  const own = generation;

  const tryAgain = (limit: number) => {
    if (attempt >= limit) return;
    later(RETRY_MS, () => {
      if (own === generation) void recalcZeroSceneShift(request, attempt + 1);
    });
  };
  const fail = (why: string, answers?: unknown[]) => {
    note({ why, attempt, answers });
    tryAgain(RETRIES);
  };

  const pose = request.getCam();
  if (!pose) return fail('camera pose not ready');
  const aimedRad = -request.elevClicks * request.clickRadV;
  const answers = await projectAll(request, [aimedWorldPoint(pose, 0, distM), aimedWorldPoint(pose, aimedRad, distM)]);
  if (own !== generation) return;
  const axis = inDp(screenXY(answers[0]));
  const aimed = inDp(screenXY(answers[1]));
  if (!axis || !aimed) return fail('unparsed _project shape', answers);

  // A phone that turned meanwhile moved both points alike: their distance holds, their place does not.
  const poseAfter = request.getCam();
  const still = !!poseAfter && isPoseStill(pose, poseAfter);
  if (still && request.canMeasure()) principal = principalOffset(axis, request.winW, request.winH);
  shift.set(computeSceneShift(axis, aimed, principal ?? { x: 0, y: 0 }, scopeMag));
  if (!principal) tryAgain(REFINEMENTS);
  note({ attempt, distM, aimedRad, scopeMag, pose, axis, aimed, still, principal, shift: shift.get() });
}
