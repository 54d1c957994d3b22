/** @jest-environment jsdom */
import { button, press, render, settle, shownText } from '#/app/testing/render';
import { api } from '#/core/api';
import { closeStage, isStageOpen } from '#/core/navigation/stage';
import { setZeroingIntent } from '#/core/navigation/zeroingIntent';
import * as replicas from '#/equipment/registry/repository';
import { emptySightSpec } from '#/equipment/registry/sightZeros';
import { location } from '#/platform/sensors/location';
import { onBackPress } from '#/platform/view/backHandler';
import { audio } from '#/sim/audio/bus';
import { startChallenge } from '#/sim/challenges/attempt';
import { challengeStore } from '#/sim/challenges/attemptStore';
import { finishChallenge } from '#/sim/challenges/finish';
import { CHALLENGES } from '#/sim/challenges/levels/levels';
import '#/sim/challenges/referee';
import { entryPoseStore } from '#/sim/engine/field/poseState';
import { getSimView } from '#/sim/engine/field/views';
import { applyChallengeWind, getWind, restoreUserWind, setWind } from '#/sim/engine/field/wind';
import { captureHeading } from '#/sim/engine/headingCapture';
import { setActiveWeapon } from '#/sim/engine/loadout';
import { loadWindPrefs } from '#/sim/engine/prefs';
import type { ShotRecord } from '#/sim/engine/records';
import { openShootingSim } from '#/sim/engine/session';
import { shotLogStore } from '#/sim/engine/shot/shotState';
import { getZeroing } from '#/sim/engine/sight/zeroingState';
import { simRestored } from '#/sim/engine/startup';
import { tooFlatStore } from '#/sim/engine/state';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { LIST_HUMANOID_KEY } from '#/sim/engine/tuning';
import { finishWeaponCalibration, openWeaponCalibration } from '#/sim/engine/weapon';
import { registryByKey } from '#/sim/registry/registry';
import { SimChrome } from './SimChrome';
import { turnOnLiveWind } from './settings/liveWind';

jest.mock('#/sim/engine/headingCapture', () => ({ captureHeading: jest.fn(async () => null) }));

const WEST_WIND = { temperature_c: 20, wind: { speed_kmh: 18, from_deg: 270 }, stale: false };

const back = () => settle(() => window.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' })));
const start = () => settle(() => startChallenge(CHALLENGES[0]));
const labels = () => [...document.querySelectorAll('[role=button]')].map((one) => one.getAttribute('aria-label'));

const drawerTakesTouches = () =>
  getComputedStyle(document.querySelector('[data-testid=drawer]')?.parentElement as Element).pointerEvents !== 'none';

async function open(options?: Parameters<typeof render>[1]): Promise<void> {
  await render(<SimChrome />, options);
  await settle(openShootingSim);
}

function allowLocation(): void {
  jest.spyOn(location, 'requestPermission').mockResolvedValue(true);
  jest.spyOn(location, 'hasPermission').mockResolvedValue(true);
  jest.spyOn(location, 'current').mockResolvedValue({ latitude: 40, longitude: -3 } as never);
}

beforeAll(async () => {
  await simRestored;
  finishWeaponCalibration();
});

beforeEach(() => {
  jest.spyOn(audio, 'preload').mockImplementation();
  jest.spyOn(audio, 'play').mockImplementation();
  setWind({ enabled: false, source: 'manual', speedMps: 0 });
});

afterEach(() => settle(closeStage));

test('a key held down on the trigger fires once', async () => {
  await open();
  const hold = { key: 'Enter', bubbles: true };
  const trigger = document.querySelector('[data-testid=fire]');
  for (const repeat of [false, true, true]) {
    await settle(() => trigger?.dispatchEvent(new KeyboardEvent('keydown', { ...hold, repeat })));
  }
  expect(shotLogStore.get()).toHaveLength(1);
});

test('an attempt hides what would change the field, and back asks before it quits', async () => {
  await open();
  await start();
  expect(shownText()).toMatch(/MARKERR\d · [A-Z]+SEAL[A-Z]+FPS\d+BB0\.\d\dg/);
  expect(labels()).toEqual(['EXIT', 'TRIGGER', 'CHALLENGES']);

  await back();
  expect(shownText()).toContain('QUIT THE CHALLENGE?');
  await back();
  expect(shownText()).not.toContain('QUIT THE CHALLENGE?');
  await press('EXIT');
  await press('STAY');
  expect(challengeStore.get().phase).toBe('active');
  await back();
  await press('QUIT');
  expect([challengeStore.get().phase, isStageOpen()]).toEqual(['idle', true]);
});

test('back leaves the drone, then the result, then the range, ahead of a rule that began to listen later', async () => {
  await open();
  const stageRule = jest.fn(() => true);
  const stop = onBackPress(stageRule, 100);
  await start();
  await settle(() => finishChallenge('ammo'));
  await press('DRONE');

  const states = [];
  for (let presses = 0; presses < 3; presses++) {
    await back();
    states.push([getSimView(), challengeStore.get().phase, isStageOpen()]);
  }
  expect(states).toEqual([
    ['fp', 'result', true],
    ['fp', 'idle', true],
    ['fp', 'idle', false],
  ]);
  expect(stageRule).not.toHaveBeenCalled();
  await back();
  expect(stageRule).toHaveBeenCalled();
  stop();
});

test('back closes what is open, from the top, before it leaves the range', async () => {
  await open();
  await settle(() => shotLogStore.set([{ n: 1, fps: 330, hop: 0, bb: 0.2, elev: 0, az: 0, carry: 30 } as ShotRecord]));
  for (const name of ['CUSTOM▴', 'TARGETS', 'Shots', 'SETTINGS']) await press(name);
  const expanded = (name: string) => button(name).getAttribute('aria-expanded') === 'true';
  const panels = () => [drawerTakesTouches(), document.querySelector('[role=radiogroup]') !== null, expanded('Shots')];
  for (let closed = 0; closed < 3; closed++) {
    expect(panels().lastIndexOf(false)).toBe(closed - 1);
    await back();
  }
  expect(panels()).not.toContain(true);

  // The editor and the log have the same place.
  const editing = () => shownText().includes('PATTERN');
  expect(editing()).toBe(false);
  for (const name of ['Shots', 'TARGETS']) await press(name);
  expect([editing(), expanded('Shots')]).toEqual([true, false]);
  await back();
  expect(editing()).toBe(false);

  await settle(openWeaponCalibration);
  await back();
  expect([shownText().includes('CALIBRATION'), isStageOpen()]).toEqual([false, true]);
  await back();
  expect(isStageOpen()).toBe(false);
});

test('what covers the HUD puts it out of reach, and a marker chosen in the drawer is placed without the drawer', async () => {
  await open();
  const inReach = (name: string) => button(name).closest('[inert]') === null;
  /** Until then, nothing is in reach. */
  const doubleTapOver = () => settle(() => new Promise((resolve) => setTimeout(resolve, 500)));
  expect(inReach('TARGETS')).toBe(true);
  await press('★ CHALLENGES');
  await doubleTapOver();
  expect([inReach('TARGETS'), inReach('Close')]).toEqual([false, true]);
  await back();
  await doubleTapOver();

  await press('SETTINGS');
  expect([inReach('TARGETS'), inReach('Marker +')]).toEqual([false, true]);
  await press('Marker +');
  expect([shownText().includes('CALIBRATION'), inReach('DONE'), drawerTakesTouches()]).toEqual([true, true, false]);
  await press('DONE');
  await settle(() => setActiveWeapon('shutter_fn502'));
});

test('the question whether to quit goes when the attempt ends by itself', async () => {
  await open();
  await start();
  await back();
  await settle(() => finishChallenge('ammo'));
  expect(shownText()).not.toContain('QUIT THE CHALLENGE?');
});

test('a phone held flat gets a warning', async () => {
  await open();
  await settle(() => tooFlatStore.set(true));
  expect(shownText()).toContain('HOLD THE PHONE UPRIGHT');
});

test('a balloon keeps its height to itself, and a full field takes no more', async () => {
  await open();
  for (const name of ['TARGETS', 'Clear', 'RANGE▸', 'Alt +', 'Movement: S▸', 'ADD', 'BALLOON▸']) await press(name);
  await press(`${registryByKey(LIST_HUMANOID_KEY)?.name}▸`);
  for (let tries = 0; tries < 9; tries++) for (const name of ['Dist +', 'ADD']) await press(name);

  const [balloon, plate, ...others] = targetsStore.get();
  expect(balloon).toMatchObject({ kind: 'balloon', dist: 25, base: 3.5, motion: [expect.anything()] });
  expect(plate).toMatchObject({ kind: 'range', dist: 26, base: 0 });
  expect(plate.motion ?? []).toEqual([]);
  expect(others).toHaveLength(6);
  expect(button('ADD').getAttribute('aria-disabled')).toBe('true');
  await press('Close');
});

test('a zeroing names the hop that a replica leaves open, and one that can not be saved is there for the next try', async () => {
  const { id } = await replicas.create({ setup: { fps: 400, bbMassG: 0.28 } });
  await replicas.setSight(id, emptySightSpec(4, 'mrad', 0.1));
  setZeroingIntent(id, 20);
  await open();
  expect(shownText()).toContain('400 fps · 0.28 g · hop 0% · 2.08 J');
  await press('ELEV +');
  const { elev } = getZeroing();

  jest.spyOn(replicas, 'setSight').mockRejectedValueOnce(new Error('database or disk is full'));
  await press('SAVE');
  expect(shownText()).toContain('Storage is full');
  expect(getZeroing()).toMatchObject({ active: true, elev });

  await press('OK');
  await press('SAVE');
  expect((await replicas.get(id))?.sight?.zeros).toMatchObject([{ distM: 20, elevClicks: elev }]);
  expect(isStageOpen()).toBe(false);
});

test('weather that answers during a challenge goes to the wind of the player, not to the imposed one', async () => {
  allowLocation();
  await open({ user: {} });
  let answer: (report: unknown) => void;
  jest.spyOn(api, 'get').mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  for (const name of ['SETTINGS', 'WIND · OFF', 'Live weather']) await press(name);

  const imposed = { ...getWind(), source: 'manual' as const, enabled: true, speedMps: 1 };
  await settle(() => applyChallengeWind(imposed));
  await settle(() => answer(WEST_WIND));
  expect(getWind()).toEqual(imposed);

  await settle(restoreUserWind);
  const own = { enabled: true, source: 'real', windFromDeg: 270, speedMps: 5 };
  expect([getWind(), await loadWindPrefs()]).toMatchObject([own, own]);
  expect(shownText()).toContain('20°C   ·   18 km/h W');
});

test('each opening reads the live weather anew, and a guest goes back to the wind set by hand', async () => {
  allowLocation();
  setWind({ enabled: true, source: 'real' });
  await render(<SimChrome />, { user: {} });
  const get = jest.spyOn(api, 'get').mockResolvedValue(WEST_WIND);
  const lookups = () => get.mock.calls.filter(([path]) => path.startsWith('/weather')).length;
  for (const job of [openShootingSim, closeStage, openShootingSim]) await settle(job);
  expect([lookups(), getWind().speedMps]).toEqual([2, 5]);

  await settle(closeStage);
  await open();
  expect([lookups(), getWind().source]).toEqual([2, 'manual']);
});

test('the live wind keeps its direction when the field is anchored anew, toward another side', async () => {
  allowLocation();
  jest.spyOn(api, 'get').mockResolvedValue(WEST_WIND);
  setWind({ enabled: true, source: 'real' });
  await open({ user: {} });
  for (const deg of [90, 180]) {
    jest.mocked(captureHeading).mockResolvedValueOnce({ deg, r: 1, isTrue: false });
    await settle(() => entryPoseStore.set({ pos: [0, 1.5, 0], yawRad: 0 }));
    expect(getWind()).toMatchObject({ shotDirDeg: deg, windFromDeg: 270 });
  }
});

test('a live wind that was off is read anew when it comes on', async () => {
  allowLocation();
  jest.spyOn(api, 'get').mockResolvedValue(WEST_WIND);
  setWind({ enabled: false, source: 'real', speedMps: 1 });
  await open({ user: {} });
  jest.mocked(captureHeading).mockResolvedValueOnce({ deg: 90, r: 1, isTrue: false });
  for (const name of ['SETTINGS', 'WIND · OFF', 'Enable wind']) await press(name);
  expect(getWind()).toMatchObject({ shotDirDeg: 90, speedMps: 5 });
});

test('a wind set by hand outlasts the weather that was asked for before', async () => {
  allowLocation();
  await open({ user: {} });
  let answer: (report: unknown) => void;
  const first = new Promise((resolve) => {
    answer = resolve;
  });
  jest.spyOn(api, 'get').mockResolvedValue(WEST_WIND).mockReturnValueOnce(first);
  for (const name of ['SETTINGS', 'WIND · OFF', 'Live weather', 'Enable wind', 'Live weather', 'Wind speed +']) {
    await press(name);
  }
  const own = getWind();
  expect(own.source).toBe('manual');
  await settle(() => answer(WEST_WIND));
  expect(getWind()).toEqual(own);
});

test('a wind that is switched off while the live one is asked for stays off', async () => {
  allowLocation();
  setWind({ enabled: true });
  jest.spyOn(api, 'get').mockImplementation(async () => {
    setWind({ enabled: false });
    return WEST_WIND;
  });
  await turnOnLiveWind();
  expect(getWind()).toMatchObject({ enabled: false, speedMps: 5 });
});
