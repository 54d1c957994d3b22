import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { trustedRecord } from '#/core/schema';
import { createStore } from '#/core/store';
import { asJson, storedStrictly } from '#/core/stored';

export interface HopupConfig {
  /** Impact-energy floor of the effective range. */
  eMinJ: number;
  shotHeightM: number;
  /** Sight height above the bore. */
  sightCm: number;
  diameterMm: number;
  tempC: number;
  humidityPct: number;
  altitudeM: number;
  inclineDeg: number;
  /** Bearings clockwise from north: where the shooter faces, where the wind comes from. */
  shotDirDeg: number;
  windFromDeg: number;
  windMps: number;
  /** The tools derive the muzzle speed of any BB from the chronograph reading below. */
  chronoLock: boolean;
  chronoFps: number;
  chronoMassG: number;
}

const PREF_KEYS = [
  'eMinJ',
  'shotHeightM',
  'sightCm',
  'diameterMm',
  'chronoLock',
  'chronoFps',
  'chronoMassG',
] as const satisfies (keyof HopupConfig)[];

/** What belongs to the replica and outlives the run. The air, the wind and the directions don't. */
export type HopupPrefs = Pick<HopupConfig, (typeof PREF_KEYS)[number]>;
/** `changed` are those of `prefs` that the player changed just now. */
type SetupSink = (prefs: Partial<HopupPrefs>, changed: Partial<HopupPrefs>) => unknown;

const devicePrefs = storedStrictly('halvorex.hopup.setup', asJson(trustedRecord<Partial<HopupPrefs>>(), {}));
const { defaults } = conf.tools;

const config = createStore<HopupConfig>({
  eMinJ: conf.regulation.minImpactEnergyJ,
  shotHeightM: defaults.shotHeightM,
  sightCm: defaults.sightCm,
  diameterMm: defaults.diameterMm,
  ...defaults.atmos,
  inclineDeg: 0,
  shotDirDeg: 0,
  windFromDeg: 0,
  windMps: 0,
  chronoLock: false,
  chronoFps: defaults.fpsRef,
  chronoMassG: defaults.bbMassG,
});

export const useHopupConfig = config.use;

// Keys set while the device's own values have not been read. The read must not replace them, and what is saved
// without it must not replace the others on the device with defaults.
let setEarly: Set<keyof HopupPrefs> | null = new Set();

let sink: SetupSink = saveHopupPrefs;

const isReading = (key: keyof HopupPrefs) => key === 'chronoFps' || key === 'chronoMassG';

/** The new values hold at once, also when they could not be saved and it rejects. */
export async function updateHopupConfig(patch: Partial<HopupConfig>): Promise<void> {
  config.patch(patch);
  const changed = PREF_KEYS.filter((key) => patch[key] !== undefined);
  if (!changed.length) return;
  for (const key of changed) setEarly?.add(key);
  // Until the player enters a reading, the config holds stand-ins for it, which must not be saved as one.
  const readingEntered = changed.some(isReading);
  const values = pick(config.get(), (key) => readingEntered || !isReading(key));
  // The default speed is no measurement, so choosing only a BB must not save it.
  if (patch.chronoFps === undefined && values.chronoFps === defaults.fpsRef) delete values.chronoFps;
  await sink(
    values,
    pick(values, (key) => changed.includes(key) || isReading(key)),
  );
}

/** Takes over what a replica's setup says of these settings, without handing it back to the sink. */
export function applyHopupSetup(setup: object): void {
  const known = config.get();
  const given = setup as Partial<HopupPrefs>;
  const patch = pick(given, (key) => typeof given[key] === typeof known[key]);
  for (const key of PREF_KEYS) if (key in patch) setEarly?.add(key);
  config.patch(patch);
}

/** Sends every later change of a `HopupPrefs` value to `next`, together with the others. */
export function setHopupSetupSink(next: SetupSink): void {
  sink = next;
}

function pick(from: Partial<HopupPrefs>, wanted: (key: keyof HopupPrefs) => boolean): Partial<HopupPrefs> {
  return Object.fromEntries(PREF_KEYS.filter(wanted).map((key) => [key, from[key]]));
}

/** The device's own values, which rule as long as there is no active replica. */
export const loadHopupPrefs = (): Promise<Partial<HopupPrefs>> => devicePrefs.read().catch(() => ({}));

export async function saveHopupPrefs(prefs: Partial<HopupPrefs>): Promise<void> {
  const own = pick(prefs, (key) => setEarly?.has(key) ?? true);
  await devicePrefs.update((known) => mergeHopupPrefs(known, own));
}

export function mergeHopupPrefs<Base extends object>(base: Base | null | undefined, patch: Partial<HopupPrefs>) {
  const present = Object.entries(patch).filter(([, value]) => value !== undefined);
  return { ...base, ...Object.fromEntries(present) } as Base & Partial<HopupPrefs>;
}

devicePrefs.read().then(
  (found) => {
    const early = setEarly;
    setEarly = null;
    applyHopupSetup(pick(found, (key) => !early?.has(key)));
  },
  (error) => logError('hopup.setup.read', error),
);
