import { mpsFromFps } from '#/ballistics/physics';
import { flightTimeForV0, soundSpeedMps } from '#/chrono/acoustic/solver';
import { createStudio, type Dice, fromDb, type Mode, mix, seededDice } from './sounds';

/** A gun, a plate and their surroundings. Levels in dB count from the report's peak. */
export interface Lane {
  seed: number;
  rate: number;
  d: number;
  tempC: number;
  fps: number;
  massG: number;
  /** The report's peak; above 1 the microphone clips. */
  loudness: number;
  report: { noise: Mode; attackS: number; modes: Mode[] };
  /** Of an electric gun. */
  motor: { leadS: number; db: number; meshHz: number } | null;
  /** Of a gas gun. */
  slide: { afterS: number; db: number; modes: Mode[] } | null;
  plate: { db: number; modes: Mode[] };
  echo: { afterS: number; db: number } | null;
  reverbS: number;
  hissDb: number;
  windDb: number | null;
  voicesDb: number | null;
}

export interface TrueShot {
  /** When the BB leaves. */
  atMs: number;
  fps: number;
  /** Until the strike is heard; null for a miss. */
  delayMs: number | null;
}

export interface Recording {
  rate: number;
  samples: Float32Array;
  shots: TrueShot[];
}

/** The same seed gives the same lane. Even seeds have an electric gun, odd ones a gas gun. */
export function makeLane(seed: number, given: Partial<Lane> = {}): Lane {
  const { between } = seededDice(seed);
  const sometimes = <Value>(share: number, value: Value) => (between(0, 1) < share ? value : null);
  const mode = (loHz: number, hiHz: number, gain: number, fadeS: number): Mode => ({
    hz: between(loHz, hiHz),
    gain: gain * between(0.5, 1),
    fadeS: fadeS * between(0.5, 1.5),
  });
  const electric = seed % 2 === 0;
  const ringS = between(0.015, 0.09);
  return {
    seed,
    rate: seed % 4 < 2 ? 48000 : 44100,
    d: Math.round(between(4.5, 20.5)),
    tempC: Math.round(between(5, 32)),
    fps: between(270, 420),
    massG: [0.2, 0.25, 0.28][Math.floor(between(0, 3))],
    loudness: between(0.4, 1.3),
    report: {
      noise: mode(2500, 7000, 1, electric ? 0.008 : 0.005),
      attackS: between(0.0001, 0.0008),
      modes: [mode(150, 400, 1, 0.012), mode(700, 1800, 0.8, 0.006), mode(2000, 4500, 0.5, 0.004)],
    },
    motor: electric ? { leadS: between(0.045, 0.09), db: between(-26, -14), meshHz: between(900, 1900) } : null,
    slide: electric
      ? null
      : {
          afterS: between(0.04, 0.13),
          db: between(-10, 1),
          modes: [mode(1500, 3000, 1, 0.004), mode(3000, 6000, 1, 0.003)],
        },
    plate: {
      db: between(-35, -20),
      modes: [mode(1600, 2400, 0.9, ringS), mode(2800, 4000, 1, ringS), mode(4500, 6400, 0.6, ringS / 2)],
    },
    echo: sometimes(0.7, { afterS: between(0.05, 0.4), db: between(-28, -12) }),
    reverbS: between(0.015, 0.06),
    hissDb: between(-62, -48),
    windDb: sometimes(0.5, between(-40, -24)),
    voicesDb: sometimes(0.5, between(-34, -20)),
    ...given,
  };
}

/** A lane for tests of something else: 10 m, 20 °C, 0.20 g at 330 fps, no wind and nobody talking. */
export const calmLane = (given: Partial<Lane> = {}): Lane =>
  makeLane(given.seed ?? 2, { d: 10, tempC: 20, fps: 330, massG: 0.2, windDb: null, voicesDb: null, ...given });

/** As loud and as sudden as a shot, and none: in place of the report, the calm lane's plate rings beside the phone. */
export const clangingLane = (): Lane =>
  calmLane({
    motor: null,
    report: { noise: { hz: 7000, gain: 0.1, fadeS: 0.001 }, attackS: 0.0001, modes: calmLane().plate.modes },
  });

export interface Take {
  /** For each shot, whether it strikes the plate. */
  hits: boolean[];
  /** Another take on the same lane has other noise. */
  take?: number;
  /** Between shots, give or take a fifth. */
  pauseS?: number;
  /** How far a shot's speed may lie from the lane's. */
  scatterFps?: number;
}

const LEAD_S = 1.5;
const TAIL_S = 1.6;
const MUZZLE_HEIGHT_M = 1.5;

export function record(lane: Lane, { hits, take = 0, pauseS = 1.6, scatterFps = 6 }: Take): Recording {
  const { rate, d, tempC, massG } = lane;
  const dice = seededDice(1000 * lane.seed + take + 500_000);
  let nextS = LEAD_S;
  const shots = hits.map((hit): TrueShot => {
    const atMs = 1000 * nextS;
    nextS += pauseS * dice.between(0.8, 1.2);
    const fps = lane.fps + dice.between(-scatterFps, scatterFps);
    const flightS = flightTimeForV0(mpsFromFps(fps), d, massG, 6, { tempC, humidity: 50, altitudeM: 0 });
    return { atMs, fps, delayMs: hit ? 1000 * (flightS + d / soundSpeedMps(tempC)) : null };
  });

  const samples = background(lane, dice, Math.max(0, ...shots.map(({ atMs }) => atMs)) / 1000 + TAIL_S);
  for (const shot of shots) fire(samples, lane, dice, shot);
  const { max, min, round } = Math;
  const asSixteenBits = (level: number) => round(max(-1, min(1, level)) * 32767) / 32768;
  return { rate, samples: samples.map((sample) => asSixteenBits(sample * lane.loudness)), shots };
}

function background({ rate, hissDb, windDb, voicesDb }: Lane, dice: Dice, seconds: number): Float32Array {
  const studio = createStudio(rate, dice);
  const hiss = fromDb(hissDb);
  const samples = studio.render(seconds, () => hiss * dice.noise());
  if (windDb !== null) mix(samples, studio.wind(seconds), 0, fromDb(windDb));
  if (voicesDb === null) return samples;
  const syllables = Array.from({ length: 8 }, studio.syllable);
  for (let t = dice.between(0, 1); t < seconds; t += dice.between(0.15, 0.7)) {
    mix(samples, syllables[Math.floor(dice.between(0, 8))], t * rate, fromDb(voicesDb + dice.between(-6, 0)));
  }
  return samples;
}

function fire(samples: Float32Array, lane: Lane, dice: Dice, { atMs, delayMs }: TrueShot): void {
  const { rate, d, report, motor, slide, plate, echo, reverbS } = lane;
  const studio = createStudio(rate, dice);
  const play = (sound: Float32Array, afterS: number, db: number) =>
    mix(samples, sound, (atMs / 1000 + afterS) * rate, fromDb(db + dice.between(-1.5, 1.5)));
  const detourS = (metres: number) => (Math.hypot(metres, 2 * MUZZLE_HEIGHT_M) - metres) / soundSpeedMps(lane.tempC);
  const nearby = (sound: Float32Array) => {
    // The way over the ground is many times as long as the direct one, so little comes back.
    const heard = studio.outdoors(sound, detourS(0), reverbS).map((sample) => 0.3 * sample);
    mix(heard, sound, 0, 0.7);
    return heard;
  };

  const bang = nearby(studio.blow(report.noise, report.attackS, report.modes, 2));
  play(bang, 0, 0);
  if (echo) play(studio.dulled(bang), echo.afterS, echo.db);
  if (motor) {
    const leadS = motor.leadS * dice.between(0.92, 1.08);
    play(studio.motor(leadS + 0.02, motor.meshHz), -leadS, motor.db);
  }
  if (slide) {
    const clack = studio.blow({ hz: 6000, gain: 1, fadeS: 0.003 }, 0.0001, slide.modes, 3);
    play(nearby(clack), slide.afterS * dice.between(0.92, 1.08), slide.db);
  }
  if (delayMs !== null) {
    const strike = studio.blow({ hz: 7000, gain: 0.6, fadeS: 0.0008 }, 0.00008, plate.modes, 4);
    play(studio.outdoors(strike, detourS(d), reverbS), delayMs / 1000, plate.db);
  }
}
