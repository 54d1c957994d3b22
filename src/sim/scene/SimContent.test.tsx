/** @jest-environment jsdom */
import { Vector3 } from 'three';
import { log } from '#/core/diagnostics/log';
import { renderScene } from '#/platform/testing/renderScene';
import { CHALLENGE_IDLE, challengeStore } from '#/sim/challenges/attemptStore';
import { dyingStore, soldierClipStore, targetHpStore, zombieRiseStore } from '#/sim/challenges/combatStores';
import { ZOMBIE_CHALLENGES } from '#/sim/challenges/levels/levels';
import { entryPoseStore, liveCamYStore, trackingStore, weaponPoseStore } from '#/sim/engine/field/poseState';
import { type ChallengeProp, challengePropsStore } from '#/sim/engine/field/props';
import { droneLook, droneMove, resetWalk, viewStore, walkPitch, walkRotate, walkStore } from '#/sim/engine/field/views';
import { windStore } from '#/sim/engine/field/wind';
import type { SimTarget } from '#/sim/engine/records';
import { fireNonceStore, reloadNonceStore, resetShotState } from '#/sim/engine/shot/shotState';
import { triggerShot } from '#/sim/engine/shot/triggerShot';
import { calStore, playWeaponClip } from '#/sim/engine/state';
import { addMarks, marksStore, motionSnapStore, targetsStore, tauntStore } from '#/sim/engine/targets/targetState';
import { PINE_SCALE } from '#/sim/engine/tuning';
import { packModels } from '#/sim/packs/packModels';
import { SimContent } from './SimContent';

type Scene = Awaited<ReturnType<typeof renderScene>>;

const defaults = calStore.get();
const MOUNT_MS = 70;

beforeEach(() => {
  jest.useFakeTimers();
  calStore.set({ ...defaults, hideWeapon: true });
  trackingStore.set({ normal: true, everNormal: true });
  entryPoseStore.set({ pos: [0, 1.5, 0], yawRad: 0 });
  liveCamYStore.set(1.5);
  viewStore.set('fp');
  windStore.patch({ enabled: false });
  challengeStore.set(CHALLENGE_IDLE);
  resetShotState();
  for (const list of [targetsStore, marksStore, dyingStore, challengePropsStore]) list.set([]);
  for (const map of [zombieRiseStore, soldierClipStore, targetHpStore, motionSnapStore]) map.set({});
  packModels.clear();
});

async function showing(...targets: Partial<SimTarget>[]): Promise<Scene> {
  targetsStore.set(targets.map((own, i) => ({ id: i + 1, kind: 'soldier', dist: 20, lateral: 0, base: 0, ...own })));
  const scene = await renderScene(<SimContent />);
  await scene.advance(MOUNT_MS * targets.length);
  return scene;
}

const clips = (scene: Scene) => scene.all('model').map(({ props }) => props.clip?.name);
const painted = (scene: Scene, kind: string, material: string) =>
  scene.all(kind).filter(({ props }) => props.material === material);
const close = (values: readonly number[], digits = 3) => values.map((value) => expect.closeTo(value, digits));

/** The timers that set themselves again. */
function runningClocks(): number {
  jest.runOnlyPendingTimers();
  return jest.getTimerCount();
}

const hit = (scene: Scene, targetId: number, n: number, zoneId: string) =>
  scene.act(() => addMarks([{ targetId, n, zoneId, u: 0, w: 1 }]));

describe('targets', () => {
  test('a zombie waits, stands up unseen, shows in a beam, idles, and fades out when it has died', async () => {
    zombieRiseStore.set({ 7: 2000 });
    targetHpStore.set({ 7: { cur: 2, max: 4 } });
    const scene = await showing({ id: 7, kind: 'zombie' });
    const state = () => [clips(scene)[0], scene.all('model')[0]?.opacity, painted(scene, 'box', 'hx_sim_beam').length];

    await scene.advance(1990);
    expect([...scene.all('model'), ...scene.all('text')]).toEqual([]);
    await scene.advance(10);
    expect(state()).toEqual([undefined, 0, 0]);
    await scene.advance(50);
    expect(state()).toEqual(['zombie stand up (2)', 0, 0]);
    await scene.advance(90);
    expect(state()).toEqual(['zombie stand up (2)', 1, 1]);
    await scene.advance(5700);
    expect(state()).toEqual(['zombie stand up (2)', 1, 0]);
    await scene.advance(10);
    expect(state()).toEqual(['zombie idle (2)', 1, 0]);
    expect(painted(scene, 'quad', 'hx_hp_mid')[0]?.props.width).toBeCloseTo(0.2381);

    await scene.act(() => dyingStore.set([{ id: 7, clip: 'Falling Forward Death', demat: true }]));
    await scene.advance(460);
    expect(state()).toEqual(['Falling Forward Death', 0, 1]);
    expect(painted(scene, 'quad', 'hx_hp_bg')).toEqual([]);
  });

  test('a soldier fades in, and stays in sight when a challenge stops it somewhere else', async () => {
    const scene = await showing({ motion: [{ kind: 'slideX', rate: 1 }] });
    const opacity = () => scene.all('model')[0]?.opacity;
    expect([clips(scene), opacity()]).toEqual([['walk'], 0]);
    await scene.advance(300);
    expect(opacity()).toBeGreaterThan(0.2);
    expect(opacity()).toBeLessThan(1);
    await scene.advance(300);
    await scene.act(() => targetsStore.set([{ id: 1, kind: 'soldier', dist: 24.6, lateral: 2, base: 0 }]));
    expect([clips(scene), opacity(), scene.all('text')[0]?.props.text]).toEqual([['idle'], 1, '25 m']);
  });

  test('a soldier reacts to every new hit, also with all the marks its own, while the others taunt', async () => {
    addMarks(Array.from({ length: 40 }, (_, i) => ({ targetId: 1, n: 40 - i, zoneId: 'chest', u: 0, w: 1 })));
    const scene = await showing({}, {});
    expect(clips(scene)).toEqual(['idle', 'idle']);

    await hit(scene, 1, 41, 'leg_l');
    await scene.advance(50);
    await scene.act(() => tauntStore.set((n) => n + 1));
    expect(clips(scene)).toEqual(['hit_leg_l', 'taunt']);

    await hit(scene, 1, 42, 'head');
    expect(clips(scene)).toEqual([undefined, 'taunt']);
    await scene.advance(2490);
    expect(clips(scene)).toEqual(['hit_head', 'taunt']);
    await scene.advance(10);
    expect(clips(scene)).toEqual(['idle', 'taunt']);
    await scene.advance(1300);
    expect(clips(scene)).toEqual(['idle', 'idle']);
    expect(scene.all('spheres')).toEqual([]);
  });

  test('a figure that lacks a clip idles', async () => {
    const scene = await showing(
      { registrySkin: 'gen_russian_soldier__ak47' },
      { registrySkin: 'gone' },
      { skin: 'zombie' },
    );
    await scene.act(() => tauntStore.set((n) => n + 1));
    expect(clips(scene)).toEqual(['idle', 'taunt', 'zombie idle (2)']);
  });

  test.each([
    ['turning', 90],
    ['walking', -90],
  ] as const)('the about-turn of a %s record starts from a yaw of %d', async (phase, yaw) => {
    soldierClipStore.set({ 1: { clip: 'turn', loop: false, yaw: 90, phase, dir: 1 } });
    expect((await showing({})).all('model')[0]?.props.rotation).toEqual([0, yaw, 0]);
  });

  test("a pack's model goes before the built-in one, in the detail for its distance", async () => {
    const entry = { key: 'gen_airsofer__m4', glb: 'a.glb', sha1: 'x', scale: 2, idleClip: 'rest' };
    const lodUris = [20, 40].map((from) => ({ from, uri: `from${from}` }));
    packModels.set(entry.key, { packId: 'pack', entry, uri: 'full', lodUris });
    const scene = await showing({ dist: 19 }, { dist: 20 }, { dist: 45 });
    expect(scene.all('model').map(({ props }) => props.source.uri)).toEqual(['full', 'from20', 'from40']);
    expect(clips(scene)).toEqual(['rest', 'rest', 'rest']);
  });

  test('a plate whose model fails keeps its label and its marks, which move with it', async () => {
    const logged = jest.spyOn(log, 'error').mockImplementation();
    targetsStore.set([{ id: 1, kind: 'range', dist: 20, lateral: 0, base: 0 }]);
    const scene = await renderScene(<SimContent />, { loadModel: () => Promise.reject(new Error('broken')) });
    await scene.advance(MOUNT_MS);
    await hit(scene, 1, 1, 'chest');
    await scene.act(() => motionSnapStore.set({ 1: { dist: 22, lateral: 3, base: 0 } }));

    expect(logged.mock.calls.map(([tag]) => tag)).toEqual(['sim.target.model']);
    expect(scene.all('text')[0]?.props.text).toBe('22 m');
    const [marks] = painted(scene, 'spheres', 'hx_sim_hit');
    expect(marks?.position).toEqual(close([3, 1.5 - 1.5397, -22]));
    expect(marks?.props.spheres).toEqual([{ position: [0, 1, 0.04], radius: 0.02 }]);
  });
});

describe('props', () => {
  async function dressed(...props: Partial<ChallengeProp>[]): Promise<Scene> {
    challengePropsStore.set(props.map((own, id) => ({ id, kind: 'pine', dist: 10, lateral: 0, ...own })));
    const scene = await renderScene(<SimContent />);
    await scene.advance(MOUNT_MS * props.length);
    return scene;
  }

  test('the 24 nearest are drawn, none beyond 80 m, and another set comes one by one', async () => {
    const scene = await dressed(...Array.from({ length: 30 }, (_, i) => ({ dist: 40 - i })));
    const distances = () => scene.all('model').map(({ position }) => -position[2]);
    expect(distances()).toEqual(close(Array.from({ length: 24 }, (_, i) => 11 + i)));

    await scene.act(() =>
      challengePropsStore.set([80, 81, 5].map((dist, id) => ({ id, kind: 'wall', dist, lateral: 0 }))),
    );
    expect(distances()).toEqual([]);
    await scene.advance(MOUNT_MS);
    expect(distances()).toEqual(close([80]));
    await scene.advance(3 * MOUNT_MS);
    expect(distances()).toEqual(close([80, 5]));
  });

  test('each is sized and turned by its own fields, and an unknown one is left out', async () => {
    const scene = await dressed(
      { height: 15, scale: 2 },
      { scale: 2 },
      { kind: 'registry', registryKey: 'gone' },
      { kind: 'tank', facing: 'front', yaw: 30 },
      { kind: 'tank', yaw: 30 },
    );
    expect(scene.all('model').map(({ props }) => [props.scale, props.rotation[1]])).toEqual([
      [PINE_SCALE * 1.25, 0],
      [PINE_SCALE * 2, 0],
      [1, 30],
      [1, 120],
    ]);
  });

  test('a tree rocks along the wind however it is turned, and stands still in a calm', async () => {
    windStore.set({ enabled: true, speedMps: 4, windFromDeg: 270, shotDirDeg: 0, source: 'manual' });
    const scene = await dressed({ yaw: 90 });
    const trunk = () => {
      const { object } = scene.all('model')[0] ?? {};
      return object && new Vector3(0, 1, 0).transformDirection(object.matrixWorld).toArray();
    };
    await scene.advance(570);
    expect(trunk()).toEqual(close([Math.sin((2.5 * Math.PI) / 180), 0.999, 0]));
    await scene.act(() => windStore.patch({ enabled: false }));
    expect(trunk()).toEqual(close([0, 1, 0]));
    expect(runningClocks()).toBe(0);
  });
});

describe('the views', () => {
  test("the preview ends where the shot lands, from the shooter's own height", async () => {
    calStore.patch({ showTraj: true, shooterMuzzleM: 1.3 });
    const scene = await showing();
    const arc = painted(scene, 'polylines', 'hx_sim_arc')[0]?.props.lines[0];
    await scene.act(triggerShot);
    await scene.act(() => viewStore.set('dron'));
    const flown = painted(scene, 'polylines', 'hx_sim_arc_c0')[0]?.props.lines[0];
    expect(arc.at(-1)).toEqual(close(flown.at(-1), 1));
    expect(painted(scene, 'polylines', 'hx_sim_arc')).toEqual([]);
  });

  test('an arc ends at its target, at a wall or in a ring, and older arcs move on in colour', async () => {
    const scene = await showing({ kind: 'range', dist: 10 });
    await scene.act(triggerShot);
    await scene.act(() => challengePropsStore.set([{ id: 0, kind: 'wall', dist: 8, lateral: 0 }]));
    await scene.act(triggerShot);
    await scene.act(() => challengePropsStore.set([]));
    await scene.act(() => targetsStore.set([]));
    await scene.act(triggerShot);
    await scene.act(() => viewStore.set('walk'));
    expect(painted(scene, 'polylines', 'hx_sim_arc_c0')).toHaveLength(2);
    const older = [1, 2].flatMap((place) => painted(scene, 'polylines', `hx_sim_arc_c${place}`));
    expect(older.map(({ props }) => props.lines[0].at(-1)[2])).toEqual(close([-8, -10], 1));
  });

  test("the walker's point of the field lies under the camera, whichever way the range was entered", async () => {
    entryPoseStore.set({ pos: [1, 1.5, 2], yawRad: 0.7 });
    walkStore.set({ ox: 3, oz: -20, oyaw: 40, opitch: 0 });
    viewStore.set('walk');
    const scene = await showing({ kind: 'range', dist: 20, lateral: 3 });
    const plate = scene.all('model').find(({ props }) => !props.clip);
    expect(plate?.position).toEqual(close([1, 1.5 - 1.7, 2]));
  });

  test('a stick turns the view the way it is pushed, and a drone flies where it looks', async () => {
    resetWalk();
    viewStore.set('walk');
    const scene = await showing({ kind: 'range', dist: 20 });
    const plate = () => scene.all('model').find(({ props }) => !props.clip)?.position ?? [0, 0, 0];
    const [x, y] = plate();
    const { yaw = 0 } = scene.all('sky')[0].props;
    await scene.act(() => walkRotate(1));
    expect(plate()[0]).toBeLessThan(x - 0.5);
    expect(scene.all('sky')[0].props.yaw).toBe(yaw + 2);
    await scene.act(() => walkPitch(1));
    expect(plate()[1]).toBeLessThan(y - 0.5);

    await scene.act(() => viewStore.set('dron'));
    await scene.advance(MOUNT_MS);
    await scene.act(() => droneLook(1, 0));
    const [aside, below, ahead] = plate();
    expect(aside).toBeLessThan(-0.5);
    await scene.act(() => droneMove(1, 0));
    expect(plate()).toEqual(close([aside, below, ahead + 0.6]));
  });

  test('a zombie level brings night and a fire, whose timer ends with it', async () => {
    const scene = await showing();
    const look = () => ['directionalLight', 'pointLight'].map((kind) => scene.all(kind).length);
    expect(look()).toEqual([2, 0]);
    await scene.act(() => challengeStore.patch({ level: ZOMBIE_CHALLENGES[0] }));
    expect([...look(), scene.all('quad')[0]?.props.material]).toEqual([1, 1, 'hx_sim_floor_zombie']);
    await scene.show(null);
    expect(runningClocks()).toBe(0);
  });
});

describe('the weapon', () => {
  beforeEach(() => calStore.patch({ hideWeapon: false }));

  test('it kicks at every shot, reloads, and plays a test clip until another is asked for', async () => {
    reloadNonceStore.set(3);
    const scene = await showing();
    await scene.advance(350);
    expect([clips(scene), scene.all('model')[0]?.opacity]).toEqual([['Armature|FN_Shot'], 1]);

    const height = () => scene.all('model')[0]?.position[1] ?? 0;
    const atRest = height();
    for (const _shot of [1, 2]) {
      await scene.act(() => fireNonceStore.set((n) => n + 1));
      await scene.advance(50);
      expect(height()).toBeGreaterThan(atRest + 0.02);
      await scene.advance(150);
      expect(height()).toBeCloseTo(atRest);
    }

    await scene.act(() => reloadNonceStore.set(4));
    await scene.advance(2590);
    expect(clips(scene)).toEqual(['Armature|FN_ReloadFull']);
    await scene.advance(10);
    expect(clips(scene)).toEqual(['Armature|FN_Shot']);

    for (const [asked, played] of [
      ['Test', 'Test'],
      ['Test', 'Test'],
      ['', 'Armature|FN_Shot'],
    ] as const) {
      await scene.act(() => playWeaponClip(asked));
      expect(clips(scene)).toEqual(['Armature|FN_Shot']);
      await scene.advance(20);
      expect(clips(scene)).toEqual([played]);
    }
  });

  test('a camera frame and a tick of the motion clock draw no model again', async () => {
    const scene = await showing({});
    await scene.advance(1000);
    const before = scene.all('model').map(({ props }) => props);
    await scene.act(() => {
      weaponPoseStore.set({ pos: [0, 1.6, 0], rot: [5, 10, 0] });
      liveCamYStore.set(1.6);
      motionSnapStore.set({ 1: { dist: 20, lateral: 1, base: 0 } });
    });
    expect(scene.all('model').map(({ props }) => before.includes(props))).toEqual([true, true]);
  });
});
