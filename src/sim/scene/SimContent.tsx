import { warm } from '#/platform/ar/sceneKit';
import { useEntryPose } from '#/sim/engine/field/poseState';
import { useSimView } from '#/sim/engine/field/views';
import { useEscena } from '#/sim/engine/state';
import { SKY_360_ENABLED, WIND_PARTICLES_ENABLED } from '#/sim/engine/tuning';
import { Field, Weapon, WindParticles } from './FirstPerson';
import { WARM_FILES } from './files';
import { ensureSimMaterials } from './materials';
import { Enclosure, Environment, Lights, Sky } from './Surroundings';
import { DroneView, WalkView } from './VisitorViews';

warm(WARM_FILES);

/** All that stands in the range. It only draws, and each piece reads its own stores, so that a change redraws no other. */
export function SimContent() {
  ensureSimMaterials();
  const entry = useEntryPose();
  const view = useSimView();
  const backdrop = useEscena();
  return (
    <>
      <Lights />
      {backdrop && SKY_360_ENABLED && <Sky />}
      {entry && <Environment entry={entry} />}
      {entry && backdrop && !SKY_360_ENABLED && <Enclosure entry={entry} />}
      {entry && view === 'fp' && <Field entry={entry} />}
      {view === 'fp' && <Weapon />}
      {entry && view === 'fp' && WIND_PARTICLES_ENABLED && <WindParticles entry={entry} />}
      {entry && view === 'walk' && <WalkView entry={entry} />}
      {entry && view === 'dron' && <DroneView entry={entry} />}
    </>
  );
}
