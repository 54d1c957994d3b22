/** The AR engine's callbacks. They come with every frame, so a store is written only when its value changes. */
import { log } from '#/core/diagnostics/log';
import { TRACKING_NORMAL } from '#/platform/ar/contract';
import type { AimPose } from '#/sim/engine/records';
import { bumpZeroTick, getZeroing } from '#/sim/engine/sight/zeroingState';
import type { Vec3 } from '#/sim/engine/vectors';
import { yawFromForward } from './frame';
import {
  aimStore,
  DEFAULT_AIM,
  DEFAULT_WEAPON_POSE,
  entryPoseStore,
  liveCamYStore,
  trackingStore,
  UNTRACKED,
  weaponPoseStore,
} from './poseState';
import { restartTrace, traceFrame, traceTracking } from './poseTrace';
import { followCamera, guardJitter, resetSteadying } from './steadyWeapon';
import { simTelemetryOnCam, simTelemetryOnLight, simTelemetryOnTrack } from './telemetry';
import { admitsFrame, restartSettling, restartWaiting } from './trackingGate';

const LIVE_HEIGHT_BAND_M = 0.05;
const AIM_STEP_MS = 110;

type Reported = readonly number[] | null;

export interface CameraTransform {
  position?: Reported;
  /** Degrees. */
  rotation?: Reported;
  forward?: Reported;
  up?: Reported;
}

let framesReceived = 0;
let camWorld: AimPose | null = null;
let aimedAt = 0;
/** The newest trusted frame, while it waits for its turn to become the aim. */
let dueAim: AimPose | null = null;

export const cameraFrameCount = () => framesReceived;

/** The last frame as it came, trusted or not. */
export const getCamWorld = () => camWorld;

/** A copy, because the AR engine may use its arrays again. */
const vectorOf = (values?: Reported): Vec3 | null =>
  values && Number.isFinite(values[0] + values[1] + values[2]) ? [values[0], values[1], values[2]] : null;

const same = (a: Vec3, b: Vec3) => a[0] === b[0] && a[1] === b[1] && a[2] === b[2];

/** The readouts can do with a few aims a second, but a shot has to go where the player looks just now. */
export function catchUpAim(): void {
  if (!dueAim) return;
  const aim = dueAim;
  dueAim = null;
  aimedAt = Date.now();
  aimStore.set(aim);
}

function followAim(camera: AimPose, now: number): void {
  const aim = aimStore.get();
  dueAim = same(aim.pos, camera.pos) && same(aim.fwd, camera.fwd) && same(aim.up, camera.up) ? null : camera;
  if (now - aimedAt > AIM_STEP_MS) catchUpAim();
}

function remeasureIfZeroing(): void {
  if (getZeroing().active) bumpZeroTick();
}

export function simOnCameraUpdate(transform: CameraTransform): void {
  framesReceived += 1;
  const pos = vectorOf(transform.position);
  const fwd = vectorOf(transform.forward);
  if (!pos || !fwd) return;
  const rot = vectorOf(transform.rotation);
  const isFirst = camWorld === null;
  camWorld = { pos, fwd, up: vectorOf(transform.up) ?? DEFAULT_AIM.up };
  if (isFirst) remeasureIfZeroing();

  const now = Date.now();
  const { normal, everNormal } = trackingStore.get();
  simTelemetryOnCam(pos, fwd, now, normal);
  const admitted = admitsFrame(now);
  if (rot) traceFrame(pos, rot, admitted, now);
  if (!admitted) return;
  if (!everNormal) remeasureIfZeroing();

  if (rot) guardJitter(rot, now);
  if (Math.abs(pos[1] - liveCamYStore.get()) > LIVE_HEIGHT_BAND_M) liveCamYStore.set(pos[1]);
  if (rot) followCamera(pos, rot, now);
  followAim(camWorld, now);
  if (!entryPoseStore.get()) entryPoseStore.set({ pos, yawRad: yawFromForward(fwd) });
}

export function simOnTrackingUpdated(state: number, reason = 1): void {
  const now = Date.now();
  traceTracking(state, now);
  simTelemetryOnTrack(state, reason, now);
  const normal = state === TRACKING_NORMAL;
  if (!normal) restartSettling();
  const flags = trackingStore.get();
  if (normal === flags.normal) return;
  trackingStore.patch({ normal });
  log.action('sim.track', `state=${state} normal=${normal} ever=${flags.everNormal}`);
}

export function simOnAmbientLight(estimate?: { intensity?: unknown } | null): void {
  if (typeof estimate?.intensity === 'number') simTelemetryOnLight(estimate.intensity);
}

/** The next trusted frame anchors the field again. */
export const resetSimPose = () => entryPoseStore.set(null);

/** For a new visit: tracking that has settled once is still trusted. */
export function restartIntake(): void {
  resetSimPose();
  restartWaiting();
  resetSteadying();
  restartTrace(Date.now());
}

/** For a new AR scene, whose tracking has to prove itself. */
export function forgetCamera(): void {
  restartIntake();
  dueAim = null;
  aimStore.set(DEFAULT_AIM);
  weaponPoseStore.set(DEFAULT_WEAPON_POSE);
  trackingStore.set(UNTRACKED);
}
