import assert from 'node:assert/strict';
import { arCore } from './arCore';
import { glUse } from './gl';
import { navigationBar, type Surroundings } from './nativeModules';
import type { startPhone } from './phone';

interface Run {
  phone: ReturnType<typeof startPhone>;
  user: Surroundings['user'];
  check(name: string, job: () => Promise<void>): Promise<void>;
  until<Found>(what: string, find: () => Found | undefined | false): Promise<Found>;
  press(name: string): Promise<void>;
  open(route: string): Promise<void>;
}

/** The stage on a phone with ARCore. It must have been opened without before. */
export async function checkArCore({ phone, user, check, until, press, open }: Run): Promise<void> {
  const views = (name: string) => phone.views().filter((view) => view.name === name);
  const holdsCamera = () => views('VRTARSceneNavigator').length > 0;

  async function closeStage(): Promise<void> {
    await until('the closed stage', () => {
      if (navigationBar.hidden) phone.pressBack();
      return !navigationBar.hidden;
    });
    await until('the camera to be given back', () => !holdsCamera());
  }

  async function rangeByThree(): Promise<void> {
    glUse.picturesUploaded = 0;
    await press('SHOOTING SIMULATOR');
    await until('the sky of three.js', () => glUse.picturesUploaded > 0);
    assert(!holdsCamera());
    await closeStage();
  }

  await check('the range with ARCore', async () => {
    assert.equal(arCore.materials.size, 0, 'Viro was loaded on a phone without ARCore');
    arCore.availability = 'SUPPORTED';
    await open('About');
    await until('the engine', () => /Viro \d/.test(phone.text()) && !phone.text().includes('Not available'));
    await open('Base');
    for (let visit = 0; visit < 2; visit++) {
      await press('SHOOTING SIMULATOR');
      await until('sky, floor and weapon', () =>
        ['VRT360Image', 'VRTQuad', 'VRT3DObject'].every((name) => views(name)[0]),
      );
      assert.equal(glUse.sensorListeners, 0);
      for (const { name, props } of phone.views()) {
        for (const material of (props.materials ?? []) as string[]) assert(arCore.materials.has(material), material);
        const animation = (props.animation as { name?: string } | undefined)?.name;
        if (name === 'VRTViewContainer' && animation) assert(arCore.animations.has(animation), animation);
      }
      await closeStage();
    }
  });

  await check('the range with ARCore, and the camera refused', async () => {
    user.allowsCamera = false;
    await rangeByThree().finally(() => {
      user.allowsCamera = true;
    });
  });

  // The last, because the app does not try ARCore again.
  await check('the range with an ARCore that does not start', async () => {
    arCore.starts = false;
    await rangeByThree();
  });
}
