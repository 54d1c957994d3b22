import type { Page } from '@playwright/test';
import { compareImpacts, markerPhoto, RED_HSV, SEARCH, targetPhoto } from '../scripts/samples/photos/photos';
import type { Aruco } from '../src/chrono/vision/contract';
import { distance } from '../src/chrono/vision/pixels/geometry';
import { expect, test } from './app';

const DICTIONARY = 'DICT_4X4_50';

function call<Name extends keyof Aruco>(page: Page, name: Name, ...args: Parameters<Aruco[Name]>) {
  type Driver = { HalvorexAruco: Record<string, (...given: unknown[]) => unknown> };
  return page.evaluate(
    ([method, given]) => (window as unknown as { halvorex: Driver }).halvorex.HalvorexAruco[method](...given),
    [name as string, args as unknown[]] as const,
  ) as ReturnType<Aruco[Name]>;
}

test('photos are read in a worker, without a network, from the home screen on', async ({ app, context }) => {
  const size = { width: 1200, height: 1600, blurPx: 0.8 };
  const [far, shot, marked] = await Promise.all([
    markerPhoto(1, { ...size, sidePx: 30, exifOrientation: 6 }),
    targetPhoto(2, { ...size, backing: 'dark' }),
    targetPhoto(3, { ...size, marks: 'dot' }),
  ]);
  const { ids, corners, params } = SEARCH;
  await app.waitForFunction(() => navigator.serviceWorker.controller, null, { timeout: 30_000 });
  await context.setOffline(true);

  await expect(call(app, 'detect', btoa('no picture'), DICTIONARY)).rejects.toThrow();
  expect(app.workers().filter((worker) => worker.url().startsWith('blob:null/'))).toHaveLength(1);

  const [seen, holes, marks, noSheet] = await Promise.all([
    call(app, 'detect', far.jpeg.toString('base64'), DICTIONARY),
    call(app, 'detectImpactsAuto', shot.jpeg.toString('base64'), DICTIONARY, ids, corners, params),
    call(
      app,
      'detectImpactsRed',
      marked.jpeg.toString('base64'),
      DICTIONARY,
      ids,
      corners,
      RED_HSV,
      params.slice(0, 4),
    ),
    call(app, 'detectImpactsAuto', far.jpeg.toString('base64'), DICTIONARY, ids, corners, params),
  ]);
  expect(seen).toMatchObject({ width: 1200, height: 1600, markers: [{ id: 7 }] });
  expect(distance(seen.markers[0].corners[0], far.markers[0].corners[0])).toBeLessThan(0.6);
  expect(compareImpacts(shot.impacts, holes.impacts)).toMatchObject({ missed: [], phantoms: [] });
  expect(compareImpacts(marked.impacts, marks.impacts)).toMatchObject({ missed: [], phantoms: [] });
  expect(noSheet).toEqual({ rectOk: false, impacts: [] });
  expect(atob(await call(app, 'generate', 7, 700, DICTIONARY))).toMatch(/^.PNG/);
});
