import { Color, MathUtils, Vector3 } from 'three';
import type { Between, Emitter, OverAge, Vector } from '#/platform/ar/contract';

interface Particle {
  ageMs: number;
  lifeMs: number;
  birthplace: Vector3;
  velocity: Vector;
  opacity: number;
  scale: number;
  rotation: number;
  /** Where its first colour lies between the two of the emitter. */
  tint: number;
}

/** The floats of one particle: x, y, z, side, red, green, blue, opacity, angle. */
export const STRIDE = 9;

const STILL: Vector = [0, 0, 0];
const WHITE: OverAge<string> = { start: ['#ffffff', '#ffffff'] };
const colour = new Color();

const draw = (range: Between) => MathUtils.randFloat(range[0], range[1]);

function shareOf({ fromMs, toMs }: { fromMs: number; toMs: number }, ageMs: number): number {
  if (ageMs >= toMs) return 1;
  return ageMs <= fromMs ? 0 : (ageMs - fromMs) / (toMs - fromMs);
}

function atAge(start: number, curve: OverAge<number> | undefined, ageMs: number): number {
  const changes = curve?.changes;
  if (!changes) return start;
  let value = start;
  for (let i = 0; i < changes.length; i++) value += (changes[i].value - value) * shareOf(changes[i], ageMs);
  return value;
}

function pointIn(spawn: Emitter['spawn']): Vector3 {
  if ('sphere' in spawn) return new Vector3().randomDirection().multiplyScalar(spawn.sphere * Math.cbrt(Math.random()));
  return new Vector3().fromArray(spawn.box.map(MathUtils.randFloatSpread));
}

const coloursOf = ({ start, changes = [] }: OverAge<string>) => ({
  start: start.map((value) => new Color(value)),
  changes: changes.map((change) => ({ ...change, value: new Color(change.value) })),
});

/** The particles of one emitter. */
export class Swarm {
  origin = STILL;
  private emitter!: Emitter;
  private colours = coloursOf(WHITE);
  private readonly alive: Particle[] = [];
  private clockMs = 0;
  /** The part of a particle that the last frames have not let out yet. */
  private owed = 0;

  follow(emitter: Emitter): void {
    this.emitter = emitter;
    this.colours = coloursOf(emitter.color ?? WHITE);
  }

  advance(ms: number): void {
    const { alive, emitter } = this;
    let kept = 0;
    for (const particle of alive) {
      particle.ageMs += ms;
      if (particle.ageMs < particle.lifeMs) alive[kept++] = particle;
    }
    alive.length = Math.min(kept, emitter.max);

    const emittingMs = emitter.loop ? ms : MathUtils.clamp(emitter.durationMs - this.clockMs, 0, ms);
    this.clockMs += ms;
    this.owed += (draw(emitter.perSecond) * emittingMs) / 1000;
    for (; this.owed >= 1; this.owed--) if (alive.length < emitter.max) alive.push(this.born());
  }

  private born(): Particle {
    const { spawn, carried, velocity, lifeMs, opacity, scale, rotation } = this.emitter;
    const along = (axis: number) => MathUtils.randFloat(velocity[0][axis], velocity[1][axis]);
    return {
      ageMs: 0,
      lifeMs: draw(lifeMs),
      birthplace: pointIn(spawn).add(new Vector3(...(carried ? STILL : this.origin))),
      velocity: [along(0), along(1), along(2)],
      opacity: opacity ? draw(opacity.start) : 1,
      scale: scale ? draw(scale.start) : 1,
      rotation: rotation ? draw(rotation.start) : 0,
      tint: Math.random(),
    };
  }

  /** Gives the number of particles written. */
  write(floats: Float32Array): number {
    const { emitter, colours } = this;
    const { acceleration = STILL } = emitter;
    const shift = emitter.carried ? this.origin : STILL;
    let at = 0;
    for (const particle of this.alive) {
      const { ageMs, birthplace, velocity } = particle;
      const seconds = ageMs / 1000;
      for (let axis = 0; axis < 3; axis++) {
        const travelled = (velocity[axis] + (acceleration[axis] * seconds) / 2) * seconds;
        floats[at++] = birthplace.getComponent(axis) + shift[axis] + travelled;
      }
      floats[at++] = emitter.size * atAge(particle.scale, emitter.scale, ageMs);
      colour.lerpColors(colours.start[0], colours.start[1], particle.tint);
      for (const change of colours.changes) colour.lerp(change.value, shareOf(change, ageMs));
      colour.toArray(floats, at);
      at += 3;
      floats[at++] = atAge(particle.opacity, emitter.opacity, ageMs);
      floats[at++] = MathUtils.degToRad(atAge(particle.rotation, emitter.rotation, ageMs));
    }
    return this.alive.length;
  }
}
