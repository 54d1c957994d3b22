/*
 * Translates the contract's emitter description into the nested props of Viro's particle emitter
 * and renders it. The component hands the emitter to `propsOf`, which fills in defaults and sends
 * what changes with a particle's age through `modifier`. The finished element is memoised, so a
 * render with the same emitter object and equal coordinates stops here.
 */
import { ViroParticleEmitter } from '@reactvision/react-viro';
import { useMemo } from 'react';
import type { Emitter, OverAge, ParticlesProps } from '#/platform/ar/contract';
import { sourceOf, triple } from './props';

const NO_BLOOM = -1;

const asItIs = <Value,>(value: Value) => value;

/**
 * The start values become the range a particle is born with, and each change an interval of its
 * age in milliseconds. `convert` is applied to both: with `triple`, a scale of 2 arrives as [2, 2,
 * 2].
 */
function modifier<Value, Native>({ start, changes = [] }: OverAge<Value>, convert: (value: Value) => Native) {
  return {
    initialRange: start.map(convert),
    factor: 'Time' as const,
    interpolation: changes.map(({ fromMs, toMs, value }) => ({ interval: [fromMs, toMs], endValue: convert(value) })),
  };
}

function propsOf(emitter: Emitter) {
  const { sprite, size, spawn, opacity, scale, color, rotation } = emitter;
  // Serves as both ends of the range below, so the particles don't differ in acceleration.
  const acceleration = triple(emitter.acceleration ?? 0);
  return {
    run: true,
    duration: emitter.durationMs,
    loop: emitter.loop ?? false,
    fixedToEmitter: emitter.carried ?? false,
    image: {
      source: sourceOf(sprite),
      width: size,
      height: size,
      bloomThreshold: NO_BLOOM,
      blendMode: emitter.blend === 'add' ? 'Add' : 'Alpha',
    },
    spawnBehavior: {
      particleLifetime: [...emitter.lifeMs],
      emissionRatePerSecond: [...emitter.perSecond],
      maxParticles: emitter.max,
      spawnVolume:
        'box' in spawn ? { shape: 'Box', params: triple(spawn.box) } : { shape: 'Sphere', params: [spawn.sphere] },
    },
    // The native side takes a key that is there for one that has a value.
    particleAppearance: {
      ...(opacity && { opacity: modifier(opacity, asItIs) }),
      ...(scale && { scale: modifier(scale, triple) }),
      ...(color && { color: modifier(color, asItIs) }),
      ...(rotation && { rotation: modifier(rotation, asItIs) }),
    },
    particlePhysics: {
      velocity: { initialRange: emitter.velocity.map(triple) },
      acceleration: { initialRange: [acceleration, acceleration] },
    },
  };
}

/** Every render of Viro's emitter sets it up again natively, changed or not. */
export function ArParticles({ emitter, position }: ParticlesProps) {
  const [x, y, z] = triple(position ?? 0);
  // Position is compared number by number, so a new array with equal values changes nothing. The
  // emitter is compared by identity: one built inline in a render would defeat the memo.
  return useMemo(() => <ViroParticleEmitter {...propsOf(emitter)} position={[x, y, z]} />, [emitter, x, y, z]);
}
