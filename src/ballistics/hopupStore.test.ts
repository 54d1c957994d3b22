import { secureStorage } from '#/platform/storage/secureStorage';

const KEY = 'halvorex.hopup.setup';
const DEFAULTS = {
  eMinJ: 0.25,
  shotHeightM: 1.5,
  sightCm: 2.5,
  diameterMm: 6,
  chronoLock: false,
};
const settled = () => new Promise((resolve) => setTimeout(resolve, 0));
const stored = async () => JSON.parse((await secureStorage.get(KEY)) ?? 'null');

/** The module as a new run of the app loads it, with what the last one left on the device. */
async function start(onDevice?: string): Promise<typeof import('./hopupStore')> {
  jest.resetModules();
  jest.doMock('#/platform/storage/secureStorage', () => ({ secureStorage }));
  jest.doMock('#/core/diagnostics/log', () => ({ logError: jest.fn() }));
  if (onDevice === undefined) await secureStorage.remove(KEY);
  else await secureStorage.set(KEY, onDevice);
  return require('./hopupStore');
}

test('a change of a setting that belongs to the replica goes to the sink, the reading only when it is entered', async () => {
  const hopup = await start();
  await settled();
  const sink = jest.fn();
  hopup.setHopupSetupSink(sink);
  hopup.updateHopupConfig({ windMps: 3 });
  hopup.applyHopupSetup({ fps: 350, chronoFps: null, diameterMm: '6', eMinJ: 0.3 });
  expect(sink).not.toHaveBeenCalled();
  hopup.updateHopupConfig({ sightCm: 3, windMps: 4 });
  expect(sink.mock.calls).toEqual([[{ ...DEFAULTS, eMinJ: 0.3, sightCm: 3 }, { sightCm: 3 }]]);
  expect(Object.keys(sink.mock.calls[0][0])).toEqual(Object.keys(DEFAULTS));
  hopup.updateHopupConfig({ chronoFps: 345 });
  const reading = { chronoFps: 345, chronoMassG: 0.2 };
  expect(sink).toHaveBeenLastCalledWith({ ...DEFAULTS, eMinJ: 0.3, sightCm: 3, ...reading }, reading);
  await settled();
  expect(await stored()).toBeNull();
  hopup.setHopupSetupSink(() => {
    throw new Error('full');
  });
  await expect(hopup.updateHopupConfig({ sightCm: 4 })).rejects.toThrow('full');
});

test('without a replica the device keeps the settings, the latest last', async () => {
  const hopup = await start('{"eMinJ":0.4,"later":1}');
  await settled();
  hopup.updateHopupConfig({ sightCm: 3 });
  hopup.updateHopupConfig({ sightCm: 3.5 });
  expect(await hopup.loadHopupPrefs()).toEqual({ ...DEFAULTS, eMinJ: 0.4, sightCm: 3.5, later: 1 });
});

test('the late read from the device replaces nothing that was set before it', async () => {
  const hopup = await start('{"eMinJ":0.4,"sightCm":9,"diameterMm":5.9}');
  hopup.applyHopupSetup({ eMinJ: 0.3 });
  hopup.updateHopupConfig({ sightCm: 3 });
  await settled();
  expect(await stored()).toEqual({ eMinJ: 0.3, sightCm: 3, diameterMm: 5.9 });
  const sink = jest.fn();
  hopup.setHopupSetupSink(sink);
  hopup.updateHopupConfig({ chronoLock: true });
  const kept = { ...DEFAULTS, eMinJ: 0.3, sightCm: 3, diameterMm: 5.9 };
  expect(sink).toHaveBeenCalledWith({ ...kept, chronoLock: true }, { chronoLock: true });
});

test('settings that could not be read are not written over, then or later', async () => {
  const get = jest.spyOn(secureStorage, 'get').mockRejectedValue(new Error('locked'));
  const hopup = await start('{"eMinJ":0.4,"sightCm":9}');
  await settled();
  await expect(hopup.updateHopupConfig({ sightCm: 3 })).rejects.toThrow('locked');
  await settled();
  get.mockRestore();
  expect(await stored()).toEqual({ eMinJ: 0.4, sightCm: 9 });
  await hopup.updateHopupConfig({ diameterMm: 5.9 });
  expect(await stored()).toEqual({ eMinJ: 0.4, sightCm: 3, diameterMm: 5.9 });
});

test.each([undefined, '{broken', 'null', '[1]'])('stored %s counts as nothing', async (text) => {
  const hopup = await start(text);
  expect(await hopup.loadHopupPrefs()).toEqual({});
  expect(hopup.mergeHopupPrefs(null, { eMinJ: 0.3, sightCm: undefined })).toEqual({ eMinJ: 0.3 });
});
