import { memo, useEffect, useState } from 'react';
import { ArBox, ArNode, ArParticles, ArPointLight } from '#/platform/ar/sceneKit';
import { useBursts } from '#/sim/engine/targets/balloons';
import { ZOMBIE_FIRE_LIGHT, ZOMBIE_FIRE_POS } from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';
import { CONFETTI, FLAME, SPARKS } from './emitters';

export function SimPops() {
  return useBursts().map(({ id, pos }) => <BalloonPop key={id} origin={pos} />);
}

const BalloonPop = memo(function BalloonPop({ origin }: { origin: Vec3 }) {
  return (
    <ArNode position={origin}>
      {CONFETTI.map((emitter) => (
        <ArParticles key={emitter.color?.start[0]} emitter={emitter} />
      ))}
    </ArNode>
  );
});

/** Marks a figure that comes or goes. */
export function BeamFx() {
  return (
    <>
      <ArNode animation={{ name: 'hx_beam' }}>
        <ArBox position={[0, 0.95, 0]} scale={[0.05, 1.9, 0.05]} material="hx_sim_beam" />
      </ArNode>
      <ArParticles position={[0, 0.9, 0]} emitter={SPARKS} />
    </>
  );
}

export function ZombieFires() {
  return (
    <ArNode position={[ZOMBIE_FIRE_POS.lateral, 0, -ZOMBIE_FIRE_POS.dist]}>
      <FireLight />
      <ArParticles position={[0, 0.15, 0]} emitter={FLAME} />
    </ArNode>
  );
}

const FLICKER_MS = 120;

function FireLight() {
  const [flicker, setFlicker] = useState(1);
  useEffect(() => {
    const timer = setInterval(() => setFlicker(0.8 + 0.4 * Math.random()), FLICKER_MS);
    return () => clearInterval(timer);
  }, []);
  const { color, intensity, attenStart, attenEnd } = ZOMBIE_FIRE_LIGHT;
  return (
    <ArPointLight
      position={[0, 1, 0]}
      color={color}
      intensity={intensity * flicker}
      attenuation={[attenStart, attenEnd]}
    />
  );
}
