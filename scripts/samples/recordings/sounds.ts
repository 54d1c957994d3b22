/** The sounds of a shooting lane, each a list of samples that begins at its own time 0. */

// Taken out once: under Jest each look at a global costs more than the sum around it.
const { abs, exp, max, min, PI, sin } = Math;

export interface Dice {
  between(low: number, high: number): number;
  /** Normally distributed, with a deviation of about 1. */
  noise(): number;
}

export function seededDice(seed: number): Dice {
  let state = Math.imul(seed + 1, 0x9e3779b1) | 1;
  const next = () => {
    state ^= state << 13;
    state ^= state >>> 17;
    state ^= state << 5;
    return (state >>> 0) / 2 ** 32;
  };
  return { between: (low, high) => low + (high - low) * next(), noise: () => 2 * (next() + next() + next() - 1.5) };
}

export const fromDb = (db: number) => 10 ** (db / 20);

/** A resonance of a body: its pitch, its strength and the time in which it fades to a third. */
export interface Mode {
  hz: number;
  gain: number;
  fadeS: number;
}

export function mix(into: Float32Array, sound: Float32Array, at: number, gain = 1): void {
  const start = Math.round(at);
  for (let n = max(0, -start); n < sound.length && start + n < into.length; n++) into[start + n] += gain * sound[n];
}

function peakAtOne(sound: Float32Array): Float32Array {
  const peak = sound.reduce((most, sample) => max(most, abs(sample)), 1e-9);
  return sound.map((sample) => sample / peak);
}

export function createStudio(rate: number, dice: Dice) {
  function render(seconds: number, wave: (t: number) => number): Float32Array {
    const sound = new Float32Array(Math.round(seconds * rate));
    for (let n = 0; n < sound.length; n++) sound[n] = wave(n / rate);
    return sound;
  }

  function lowPass(hz: number) {
    const share = 1 - exp((-2 * PI * hz) / rate);
    let level = 0;
    return (x: number) => {
      level += share * (x - level);
      return level;
    };
  }

  /** Noise between two corners, with a deviation of about 1. */
  function band(loHz: number, hiHz: number) {
    const [first, second, bass] = [lowPass(hiHz), lowPass(hiHz), lowPass(loHz)];
    const gain = Math.sqrt(rate / (1.5 * hiHz));
    return () => {
      const x = second(first(dice.noise()));
      return gain * (x - bass(x));
    };
  }

  /** A blow: a burst of noise, and the modes that it sets ringing, each more or less by where it lands. */
  function blow(noise: Mode, attackS: number, modes: Mode[], scatterDb: number): Float32Array {
    const hiss = band(noise.hz / 5, noise.hz);
    const seconds = 6 * max(noise.fadeS, ...modes.map(({ fadeS }) => fadeS));
    const sound = render(seconds, (t) => noise.gain * exp(-t / noise.fadeS) * hiss());
    for (const { hz, gain, fadeS } of modes) {
      const struck = gain * fromDb(dice.between(-scatterDb, scatterDb));
      const turn = 2 * PI * hz * dice.between(0.998, 1.002);
      const ring = render(6 * fadeS, (t) => struck * exp(-t / fadeS) * sin(turn * t));
      mix(sound, ring, 0);
    }
    return peakAtOne(sound.map((sample, n) => sample * (1 - exp(-n / rate / attackS))));
  }

  /** Gears that gather speed. */
  function motor(seconds: number, meshHz: number): Float32Array {
    const rattle = band(800, 5000);
    let phase = 0;
    const whine = render(seconds, (t) => {
      phase += (2 * PI * meshHz * (1 - 0.6 * exp(-t / 0.025))) / rate;
      const teeth = sin(phase) + 0.7 * sin(2 * phase) + 0.4 * sin(3 * phase);
      return min(1, t / 0.005, (seconds - t) / 0.015) * (teeth + 0.8 * rattle());
    });
    return peakAtOne(whine);
  }

  /** A consonant's hiss, then the harmonics of a gliding pitch under three formants. */
  function syllable(): Float32Array {
    const seconds = dice.between(0.12, 0.3);
    const pitch = dice.between(100, 260);
    const glide = dice.between(-0.5, 0.5);
    const formants = [dice.between(350, 800), dice.between(1000, 2300), dice.between(2400, 3400)];
    const strength = (hz: number) => formants.reduce((sum, f, i) => sum + 0.45 ** i / (1 + ((hz - f) / 110) ** 2), 0);
    const harmonics = Array.from({ length: Math.floor(4000 / pitch) }, (_, i) => strength(pitch * (i + 1)));
    const hiss = band(3000, 7000);
    const consonant = dice.between(0, 0.3);
    const spoken = render(seconds, (t) => {
      const phase = 2 * PI * pitch * t * (1 + (glide * t) / 2);
      const vowel = harmonics.reduce((sum, gain, i) => sum + gain * sin((i + 1) * phase), 0);
      return sin((PI * t) / seconds) * vowel + consonant * exp(-t / 0.025) * hiss();
    });
    return peakAtOne(spoken);
  }

  function wind(seconds: number): Float32Array {
    const rumble = band(15, 140);
    const leaves = band(500, 4000);
    const [slow, fast] = [dice.between(0.7, 1.5), dice.between(2.5, 5)];
    return render(seconds, (t) => (1 + 0.5 * sin(slow * t) + 0.3 * sin(fast * t)) * (rumble() + 0.02 * leaves()));
  }

  /** What a wall sends back has lost its treble. */
  function dulled(sound: Float32Array): Float32Array {
    return sound.map(lowPass(3500));
  }

  /** The sound with its reflection off the ground and the scatter of all that stands around. */
  function outdoors(sound: Float32Array, groundS: number, reverbS: number): Float32Array {
    const heard = new Float32Array(sound.length + Math.round((groundS + 4 * reverbS) * rate));
    const dull = dulled(sound);
    mix(heard, sound, 0);
    mix(heard, dull, groundS * rate, dice.between(0.3, 0.7));
    for (let i = 0; i < 60; i++) {
      const delayS = dice.between(0.005, 4 * reverbS);
      mix(heard, dull, delayS * rate, 0.06 * dice.noise() * exp(-delayS / reverbS));
    }
    return heard;
  }

  return { render, blow, motor, syllable, wind, dulled, outdoors };
}
