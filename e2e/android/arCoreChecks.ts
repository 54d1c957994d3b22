import assert from 'node:assert/strict';
import { arCore } from './arCore';
import { CAMERA_VIEW } from './camera';
import { glUse } from './gl';
import { gallery, navigationBar, type Surroundings } from './nativeModules';
import { nameOf, type startPhone } from './phone';

const CLICKED = 3;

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

  const button = (name: string) => until(name, () => phone.buttons().find((one) => nameOf(one) === name));

  async function openViewer(): Promise<void> {
    await (phone.driver.openArTest as () => Promise<void>)();
    await press('ENTENDIDO');
  }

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

  await check('the scope with ARCore', async () => {
    const range = phone.driver.range as { setActiveWeapon(key: string): void };
    await press('SHOOTING SIMULATOR');
    await until('the field', () => views('VRTQuad')[0]);
    range.setActiveWeapon('snipper');
    await press('DONE');
    await press('MIRA');
    const layer = await until('the magnified layer', () =>
      phone.views().find(({ props }) => JSON.stringify(props.transform)?.includes('"scale":4')),
    );
    assert.deepEqual(
      layer.children.map(({ name }) => name),
      ['VRTARSceneNavigator'],
    );
    await closeStage();
  });

  await check('the viewer with ARCore, and a clip that closing ends', async () => {
    await openViewer();
    const plane = await until('the plane', () => views('VRTARPlane')[0]?.children[0]);
    phone.emit(plane, 'topClickViro', { clickState: CLICKED, position: [0.5, -1.4, -2] });
    await press('MATERIALIZAR');
    await until('the figure where the floor was tapped', () => {
      return views('VRT3DObject')[0] && phone.views().some(({ props }) => `${props.position}` === '0.5,-1.4,-2');
    });
    await phone.longPress(await button('PAUSAR'));
    await until('the recording', () => arCore.recording);
    await closeStage();
    await until('the clip', () => gallery.at(-1)?.endsWith('.mp4'));
  });

  await check('the range with ARCore, and the camera refused', async () => {
    user.allowsCamera = false;
    await rangeByThree().finally(() => {
      user.allowsCamera = true;
    });
  });

  // After the others with ARCore, because the app does not try it again.
  await check('the range with an ARCore that does not start', async () => {
    arCore.starts = false;
    // Also shows that the starts before it left no mark of a crash.
    await Promise.all([until('Viro to be tried', holdsCamera), rangeByThree()]);
  });

  await check('the viewer with three.js', async () => {
    const figures = phone.driver.arFigures as { drawCalls: number };
    await openViewer();
    await press('CÁMARA');
    figures.drawCalls = 0;
    await until('the studio', () => figures.drawCalls > 1 && glUse.sensorListeners === 1);
    await press('CÁMARA');
    await until('the camera behind the scene', () => views(CAMERA_VIEW)[0]);
    await closeStage();
    assert.equal(views(CAMERA_VIEW).length, 0);
  });
}
