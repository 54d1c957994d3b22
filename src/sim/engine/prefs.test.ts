import { secureStorage } from '#/platform/storage/secureStorage';
import { loadCalPrefs, loadWindPrefs, saveWindPrefs } from './prefs';

test.each([
  ['null', {}],
  ['42', {}],
  ['{"fps":', {}],
  ['{"fps":"400","hop":55,"showTraj":1,"hideWeapon":false}', { hop: 55, hideWeapon: false }],
])('of the stored text %s the sound fields are taken', async (text, prefs) => {
  await secureStorage.set('halvorex.sim.cal', text);
  expect(await loadCalPrefs()).toEqual(prefs);
});

test('the wind comes back as it was saved', async () => {
  const wind = { enabled: true, source: 'real', shotDirDeg: 10, windFromDeg: 270, speedMps: 0 } as const;
  void saveWindPrefs(wind);
  expect(await loadWindPrefs()).toEqual(wind);
});
