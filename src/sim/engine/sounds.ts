/*
 * Describes the simulator's sounds to the audio bus and registers them in one call under a common
 * group. Three small builders turn a name and a source into a spec: a pooled effect, an impact
 * built on that effect, and a loop with its own volume. The fixed sounds come first, then one
 * reload sound per weapon profile, then whatever the models of the registry bring along. Callers
 * play a sound by the name given here, so a changed name has to change there too.
 */
import { audio, type SoundSpec } from '#/sim/audio/bus';
import { REGISTRY, registrySoundSrc } from '#/sim/registry/registry';
import { simAssets } from '#/sim/registry/simAssets';
import { REGISTRY_AMBIENT_VOL, ZOMBIE_AMBIENT_VOL_FAR } from './tuning';
import { WEAPONS } from './weaponProfiles';

export const SOUND_GROUP = 'sim';

type Source = SoundSpec['src'];

const effect = (name: string, src: Source, voices: number, parkMs: number): SoundSpec => ({
  name,
  group: SOUND_GROUP,
  kind: 'pooled',
  src,
  voices,
  parkMs,
});

/**
 * Adds a 50 ms `coalesceMs` to a pooled effect that parks after 900 ms.
 */
const impact = (name: string, src: Source, voices: number): SoundSpec => ({
  ...effect(name, src, voices, 900),
  coalesceMs: 50,
});

const loop = (name: string, src: Source, volume: number): SoundSpec => ({
  name,
  group: SOUND_GROUP,
  kind: 'loop',
  src,
  volume,
});

/**
 * A model may lack either sound: one with only an impact sound yields a single spec, and one with
 * neither yields an empty list.
 */
function soundsOfModel(key: string): SoundSpec[] {
  const ambientSrc = registrySoundSrc(key, 'ambient');
  const impactSrc = registrySoundSrc(key, 'impact');
  return [
    ...(ambientSrc ? [loop(`sim.registry.${key}.ambient`, ambientSrc, REGISTRY_AMBIENT_VOL)] : []),
    ...(impactSrc ? [impact(`sim.registry.${key}.impact`, impactSrc, 4)] : []),
  ];
}

/** Where players are scarce, the first in this order get them. */
export function registerSimSounds(): void {
  audio.registerMany([
    effect('sim.shot', simAssets.shotSound, 6, 900),
    impact('sim.impact.plate', simAssets.sheetSound, 8),
    impact('sim.impact.soldier', simAssets.soldierImpactSound, 8),
    impact('sim.impact.head', simAssets.headImpactSound, 4),
    impact('sim.impact.groin', simAssets.groinImpactSound, 4),
    impact('sim.impact.zombie', simAssets.zombieImpactSound, 8),
    impact('sim.impact.wall', simAssets.wallImpactSound, 4),
    impact('sim.balloon', simAssets.balloonSound, 6),
    effect('sim.roar', simAssets.zombieSound, 1, 6000),
    effect('sim.taunt', simAssets.tauntSound, 1, 5000),
    loop('sim.ambient', simAssets.zombieSound, ZOMBIE_AMBIENT_VOL_FAR),
    ...Object.values(WEAPONS).map(({ key, reloadSound }) =>
      effect(`sim.reload.${key}`, simAssets[reloadSound], 2, 2000),
    ),
    ...REGISTRY.flatMap(({ key }) => soundsOfModel(key)),
  ]);
}
