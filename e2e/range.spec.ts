import type { Page } from '@playwright/test';
import sharp from 'sharp';
import type { ShotRecord } from '../src/sim/engine/records';
import { shotLocalPath } from '../src/sim/engine/shot/flight';
import { expect, test } from './app';
import { aimAt, fire, openRange, shownKinds, simState } from './range';
import { setField } from './rangeField';

type Point = [number, number, number];

// Without a GPU the range is drawn slowly.
test.setTimeout(180_000);

/** Where and when the logged shot passes `dist`. */
function passing(shot: ShotRecord, dist: number) {
  const { pts, times } = shotLocalPath(shot, shot.origin);
  const after = pts.findIndex(([, , z]) => -z >= dist);
  const [from, to] = [pts[after - 1], pts[after]];
  const share = (dist + from[2]) / (from[2] - to[2]);
  const between = (a: number, b: number) => a + (b - a) * share;
  return { x: between(from[0], to[0]), y: between(from[1], to[1]), seconds: between(times[after - 1], times[after]) };
}

interface DrawnMark {
  /** Its own place and its plate's, in the AR world. */
  at: Point;
  plate: Point;
}

/** Newest first on each plate. */
const drawnMarks = (page: Page) =>
  page.evaluate<DrawnMark[]>(`{
    const marks = [];
    halvorex.arWorld.root.traverse((object) => {
      if (object.kind !== 'spheres' || object.props.material !== 'hx_sim_hit') return;
      const inWorld = (point) => object.localToWorld(object.position.clone().fromArray(point)).toArray();
      for (const { position } of object.props.spheres) marks.push({ at: inWorld(position), plate: inWorld([0, 0, 0]) });
    });
    marks;
  }`);

/** Fires, and gives the shot with the mark that it adds to the picture. */
async function mark(page: Page): Promise<DrawnMark & { shot: ShotRecord; u: number; w: number }> {
  const before = (await drawnMarks(page)).length;
  const shot = await fire(page);
  await expect.poll(() => drawnMarks(page)).toHaveLength(before + 1);
  const [{ at, plate }] = await drawnMarks(page);
  return { shot, at, plate, u: at[0] - plate[0], w: at[1] - plate[1] };
}

async function greenAt(picture: Buffer, { x, y }: { x: number; y: number }): Promise<number> {
  const pixel = { left: Math.floor(x), top: Math.floor(y), width: 1, height: 1 };
  return (await sharp(picture).extract(pixel).raw().toBuffer())[1];
}

test('the mark lies where the BB flew: on a plate, in a crosswind, on a moving plate, and not behind a wall', async ({
  app: page,
}) => {
  await openRange(page);
  const [near] = (await simState(page)).targets;
  expect(near).toMatchObject({ kind: 'range', dist: 10, lateral: 0 });
  // The four plates and the pistol.
  await expect.poll(async () => (await shownKinds(page)).filter((kind) => kind === 'model')).toHaveLength(5);

  // The crosshair would lie over the mark.
  await setField(page, 'range.setCal({ reticle: false })');
  await aimAt(page, 0.5, -4.5);
  const unmarked = await page.screenshot();
  const calm = await mark(page);

  await test.step('a plate', async () => {
    const flown = passing(calm.shot, 10);
    expect([calm.u, calm.w]).toEqual([expect.closeTo(flown.x, 2), expect.closeTo(flown.y, 2)]);
    // Half a degree at 10 m.
    expect(calm.u).toBeCloseTo(0.087, 2);
    const spot = await page.evaluate<{ x: number; y: number }>(`halvorex.arWorld.lens.project([${calm.at}])`);
    const bare = await greenAt(unmarked, spot);
    await expect.poll(async () => greenAt(await page.screenshot(), spot)).toBeGreaterThan(bare + 60);
  });

  await test.step('a wind from the right', async () => {
    await setField(page, 'range.setWind({ enabled: true, speedMps: 8, windFromDeg: 90, shotDirDeg: 0 })');
    const blown = await mark(page);
    expect(blown.u).toBeLessThan(calm.u - 0.05);
    expect(blown.u).toBeCloseTo(passing(blown.shot, 10).x, 2);
    await setField(page, 'range.setWind({ enabled: false })');
  });

  await test.step('a wall before the plate, and one behind it', async () => {
    const wallAt = (dist: number) =>
      setField(page, `range.challengePropsStore.set([{ id: 0, kind: 'wall', dist: ${dist}, lateral: 0 }])`);
    await wallAt(8);
    const stopped = await fire(page);
    const { x, y } = passing(stopped, 8);
    expect(stopped.hit).toBeNull();
    expect(stopped.ricochet?.[0]).toEqual([x, y, -8].map((metres) => expect.closeTo(metres, 1)));
    expect(await drawnMarks(page)).toHaveLength(2);

    await wallAt(12);
    expect((await mark(page)).u).toBeCloseTo(calm.u, 3);
    await setField(page, 'range.challengePropsStore.set([])');
  });

  await test.step('a plate that runs into the shot', async () => {
    await aimAt(page, 0, -1.2);
    // The date stands still, so that the plate is a metre to the left however long the trigger takes.
    await setField(
      page,
      `const now = Date.now();
      globalThis.realNow = Date.now;
      Date.now = () => now;
      const motion = [{ kind: 'slideX', rate: 3 }];
      range.targetsStore.set([{ id: 900, kind: 'range', dist: 25, lateral: -1, base: 0, motion, phase: 0, t0: now / 1000 }]);
      range.ensureMotionClock()`,
    );
    await expect.poll(() => drawnMarks(page)).toEqual([]);
    const led = await mark(page);
    const flown = passing(led.shot, 25);
    expect([led.u, led.w]).toEqual([expect.closeTo(flown.x + 1 - 3 * flown.seconds, 2), expect.closeTo(flown.y, 2)]);

    await page.evaluate('Date.now = realNow');
    await expect.poll(async () => (await drawnMarks(page))[0].at[0]).toBeGreaterThan(led.at[0] + 1);
  });
});
