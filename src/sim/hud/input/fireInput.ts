import { acousticOnsetFires, type OnsetGate, passesRefractory } from '#/chrono/acoustic/fireGates';
import { type ChronoStreamHandle, lastCaptureSourceLabel, startStream } from '#/chrono/acoustic/stream';
import { conf } from '#/core/conf';
import { log, logError } from '#/core/diagnostics/log';
import { onStageClose } from '#/core/navigation/stage';
import { quietly } from '#/core/quietly';
import { createStore } from '#/core/store';
import { parseMarcadoraAcoustic } from '#/equipment/registry/acousticProfile';
import { activeMarcadora } from '#/equipment/registry/store';
import { microphone } from '#/platform/media/microphone';
import type { HardwareKeyEvent } from '#/platform/sensors/contract';
import { HalvorexHardwareKeys } from '#/platform/sensors/hardwareKeys';
import { setSimShotSuppressed } from '#/sim/engine/shot/shotState';
import { triggerShot } from '#/sim/engine/shot/triggerShot';
import { simMarcadora, simSourceStore } from '#/sim/engine/state';

export type FireMode = 'touch' | 'acoustic' | 'key';

export interface FireInputState {
  mode: FireMode;
  listening: boolean;
  micSource: string | null;
  /** Triggers accepted since the mode was chosen. */
  detected: number;
  /** Triggers accepted in the whole run. */
  flashN: number;
  lastKey: number | null;
  /** Why the chosen source is not listening. */
  error: 'nocal' | 'perm' | 'nomic' | 'nokey' | null;
}

const { refractoryMs, acoustic, key } = conf.sim.fireInput;
const FRESH = { detected: 0, lastKey: null, error: null };

const fireInputStore = createStore<FireInputState>({
  mode: 'touch',
  listening: false,
  micSource: null,
  flashN: 0,
  ...FRESH,
});
export const useFireInput = fireInputStore.use;

let lastTriggerMs = -Infinity;
let stream: ChronoStreamHandle | null = null;
let keySubscription: { remove(): void } | null = null;
/** By this a start that waited for the permission knows that it was overtaken. */
let teardowns = 0;

export const fireShot = (): void => triggerShot();

/** Fires unless the last trigger was only a moment ago: one shot can be heard, or one key bounce, twice. */
export function requestFire(source: string): boolean {
  const now = Date.now();
  if (!passesRefractory(now, lastTriggerMs, refractoryMs)) {
    log.action('sim.fire', `refractory swallowed ${source}`);
    return false;
  }
  lastTriggerMs = now;
  log.action('sim.fire', `fired by ${source}`);
  fireShot();
  return true;
}

function fireAndCount(source: FireMode): void {
  if (!requestFire(source)) return;
  const { detected, flashN } = fireInputStore.get();
  fireInputStore.patch({ detected: detected + 1, flashN: flashN + 1 });
}

/** Choosing the current source again does something only after it has failed. */
export async function setFireMode(mode: FireMode): Promise<void> {
  const current = fireInputStore.get();
  if (mode === current.mode && current.error === null) return;
  tearDown();
  fireInputStore.patch({ mode, ...FRESH });
  if (mode === 'acoustic') await startAcoustic();
  if (mode === 'key') startKeys();
}

export function stopFireInput(): void {
  tearDown();
  fireInputStore.patch({ mode: 'touch', ...FRESH });
}

// A closed stage stays mounted, and its trigger section with it.
onStageClose(stopFireInput);

// Another replica on the card has another sound.
simSourceStore.subscribe(() => {
  if (fireInputStore.get().mode !== 'acoustic') return;
  stopFireInput();
  void setFireMode('acoustic');
});

function tearDown(): void {
  teardowns += 1;
  quietly(() => stream?.stop());
  stream = null;
  quietly(() => setSimShotSuppressed(false));
  quietly(() => HalvorexHardwareKeys?.setEnabled(false));
  quietly(() => keySubscription?.remove());
  keySubscription = null;
  if (fireInputStore.get().listening) fireInputStore.patch({ listening: false, micSource: null });
}

function fail(error: FireInputState['error']): void {
  tearDown();
  fireInputStore.patch({ error });
}

async function startAcoustic(): Promise<void> {
  const spectrum = parseMarcadoraAcoustic((simMarcadora() ?? activeMarcadora())?.acousticJson)?.shot?.spectrum ?? null;
  if (acoustic.gated && !spectrum?.length) return fail('nocal');

  const teardownsBefore = teardowns;
  const granted = await microphone.requestPermission().catch((error) => logError('fireInput.perm', error));
  if (teardowns !== teardownsBefore) return;
  if (!granted) return fail('perm');
  listen({ gated: acoustic.gated, marcadoraSpectrum: spectrum, matchSim: acoustic.matchSim });
}

function listen(gate: OnsetGate): void {
  try {
    stream = startStream(
      ({ raw, rawRateHz }) => acousticOnsetFires(raw, rawRateHz, gate) && fireAndCount('acoustic'),
      noteMicSource,
      loseMicrophone,
    );
  } catch (error) {
    loseMicrophone(error);
    return;
  }
  if (stream.isDemo) {
    fail('nomic');
    return;
  }
  fireInputStore.patch({ listening: true });
  // The player hears the real shot.
  setSimShotSuppressed(acoustic.suppressShotSfx);
  log.action('sim.fireInput', `acoustic start gated=${acoustic.gated}`);
}

/** A microphone opens in the background, so even a failure to start may be told later. */
function loseMicrophone(error: unknown): void {
  logError('fireInput.acoustic.start', error);
  fail('nomic');
}

function noteMicSource(): void {
  if (fireInputStore.get().micSource !== null) return;
  const micSource = lastCaptureSourceLabel();
  if (micSource) fireInputStore.patch({ micSource });
}

function startKeys(): void {
  if (!HalvorexHardwareKeys) {
    fail('nokey');
    return;
  }
  try {
    HalvorexHardwareKeys.setCodes([...key.codes]);
    keySubscription = HalvorexHardwareKeys.addListener('onHardwareKey', onKey);
    HalvorexHardwareKeys.setEnabled(true);
    fireInputStore.patch({ listening: true });
    log.action('sim.fireInput', 'key start');
  } catch (error) {
    logError('fireInput.key.start', error);
    fail('nokey');
  }
}

function onKey({ keyCode, repeat }: HardwareKeyEvent): void {
  fireInputStore.patch({ lastKey: keyCode });
  if (!key.ignoreRepeats || repeat === 0) fireAndCount('key');
}
