import { energyJ } from './physics';
import {
  airDensity,
  driftAt,
  dropAt,
  heightAt,
  PHYS,
  type ShotParams,
  simulate,
  speedAt,
  spinFromHop,
  timeAt,
} from './trajectory';

const shot: ShotParams = {
  v0: 100,
  massG: 0.2,
  diameterMm: 6,
  hopFraction: 0.4,
  inclineDeg: 0,
  launchHeightM: 1.5,
  sightHeightM: 0.025,
  zeroM: 30,
  atmos: { tempC: 20, humidity: 50, altitudeM: 0 },
  wind: { headwind: 0, crosswind: 0 },
};
const last = <T>(list: T[]) => list[list.length - 1];

test('a BB that air cannot touch flies the parabola of the textbook', () => {
  const { samples } = simulate({ ...shot, v0: 30, diameterMm: 0, inclineDeg: 20 });
  const angle = (20 * Math.PI) / 180;
  for (const { t, x, z, speed } of samples) {
    expect(x).toBeCloseTo(30 * Math.cos(angle) * t, 9);
    expect(z).toBeCloseTo(30 * Math.sin(angle) * t - (PHYS.G / 2) * t * t, 9);
    expect(speed ** 2 / 2 + PHYS.G * z).toBeCloseTo(450, 8);
  }
});

test('drag takes the same share of the speed on every metre', () => {
  const { atmos, massG, v0 } = shot;
  const share = (0.5 * airDensity(atmos) * PHYS.C_D * Math.PI * 0.003 ** 2) / (massG / 1000);
  // Lift carries the weight here, so that gravity adds no speed.
  expect(speedAt(simulate(shot), 25) / (v0 * Math.exp(-share * 25))).toBeCloseTo(1, 3);
});

test('full hop lifts a fast BB with the force of its spin', () => {
  const { samples, spinRadps } = simulate({ ...shot, hopFraction: 1 }, { maxX: 0.5 });
  expect(spinRadps).toBeCloseTo((PHYS.S_MAX * 100) / 0.003, 6);
  const { t, z } = last(samples);
  const lift = (0.5 * airDensity(shot.atmos) * PHYS.CL_SLOPE * PHYS.S_MAX * Math.PI * 0.003 ** 2 * 100 ** 2) / 0.0002;
  expect((2 * z) / (t * t) / (lift - PHYS.G)).toBeCloseTo(1, 1);
});

test('the time step does not shape the path', () => {
  const wild = { ...shot, cantDeg: 10, wind: { headwind: 4, crosswind: -6 } };
  const coarse = simulate(wild, { dt: 0.002, sampleEvery: 0.5 });
  const fine = simulate(wild, { dt: 0.0002, sampleEvery: 0.5 });
  for (const x of [10, 30, 50]) {
    expect(heightAt(coarse, x)).toBeCloseTo(heightAt(fine, x), 3);
    expect(driftAt(coarse, x)).toBeCloseTo(driftAt(fine, x), 3);
  }
});

test.each([
  ['a wind from the left', { wind: { headwind: 0, crosswind: 3 } }, 1],
  ['a wind from the right', { wind: { headwind: 0, crosswind: -3 } }, -1],
  ['a shot with the replica rolled to the right', { cantDeg: 10 }, 1],
  ['calm air', {}, 0],
])('drift in %s', (_, change, side) => {
  expect(Math.sign(driftAt(simulate({ ...shot, ...change }), 30))).toBe(side);
});

test.each([
  ['at the range limit', {}, { maxX: 20 }, ({ x }: { x: number }) => x >= 20 && x < 20.1],
  ['on the ground', {}, {}, ({ z }: { z: number }) => z <= -1.5 && z > -1.53],
  [
    'when the wind turns the BB round',
    { v0: 5, launchHeightM: 1000, wind: { headwind: 40, crosswind: 0 } },
    {},
    ({ t }: { t: number }) => t < 1,
  ],
  ['after six seconds', { launchHeightM: 1000 }, { maxX: 1e6 }, ({ t }: { t: number }) => t > 6 && t < 6.002],
  ['although a BB without mass gives no numbers', { massG: 0 }, {}, ({ t }: { t: number }) => t > 6 && t < 6.002],
])('the flight ends %s', (_, change, options, atEnd) => {
  expect(atEnd(last(simulate({ ...shot, ...change }, options).samples))).toBe(true);
});

test('between samples values are interpolated, outside of them the end values hold', () => {
  const flight = simulate(shot, { sampleEvery: 1000 });
  const [start, end] = flight.samples;
  expect(flight.samples).toHaveLength(2);
  expect(timeAt(flight, end.x / 2)).toBeCloseTo(end.t / 2, 12);
  expect([timeAt(flight, -1), timeAt(flight, end.x), timeAt(flight, 500)]).toEqual([start.t, end.t, end.t]);
  expect(end.energy).toBe(energyJ(0.2, end.speed));
});

test('the line of sight runs from the sight to the zero', () => {
  expect(dropAt(simulate(shot), 30)).toBeCloseTo(0, 12);
  const aimed = simulate({ ...shot, zeroZ: 2 });
  expect(heightAt(aimed, 30) - dropAt(aimed, 30)).toBeCloseTo(2, 12);
  expect(simulate({ ...shot, zeroM: 0 }).losSlope).toBe(0);
});

test('air gets thinner with heat, moisture and height; figures out of range are clamped', () => {
  const air = (change: Partial<ShotParams['atmos']>) => airDensity({ ...shot.atmos, ...change });
  expect(air({})).toBeCloseTo(1.1988, 4);
  for (const thinner of [{ tempC: 35 }, { humidity: 90 }, { altitudeM: 1000 }])
    expect(air(thinner)).toBeLessThan(air({}));
  expect(air({ humidity: 150 })).toBe(air({ humidity: 100 }));
  expect(air({ humidity: -10 })).toBe(air({ humidity: 0 }));
  expect(air({ altitudeM: -200 })).toBe(air({}));
  expect(spinFromHop(-0.5, 100, 0.003)).toBe(0);
});
