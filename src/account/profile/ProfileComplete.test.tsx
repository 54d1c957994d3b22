/** @jest-environment jsdom */
import { press, renderScreen, type } from '#/app/testing/render';
import { api } from '#/core/api';
import { ProfileComplete } from './ProfileComplete';

const user = { id: 'u1', email: 'dana@halvorex.app', callsign: 'VESPER', country: 'Argentina', city: 'Salta' };

async function open() {
  const patch = jest.spyOn(api, 'patch').mockResolvedValue(user);
  await renderScreen('ProfileComplete', ProfileComplete, { user });
  return async function save() {
    await press('SAVE');
    return JSON.parse(JSON.stringify(patch.mock.lastCall?.[1]));
  };
}

test('a dial code, a key that writes nothing and an edit taken back change nothing', async () => {
  const save = await open();
  await press('Argentina +54', 1);
  await press('🇦🇱  Albania+355');
  await type('EMERGENCY PHONE', 'x');
  await type('CITY', 'Salt');
  await type('CITY', 'Salta');
  await type('CALLSIGN', '');
  expect(await save()).toEqual({ callsign: null });
});

test('what was saved beside a mistyped number can be taken back', async () => {
  const save = await open();
  await type('PHONE', '11 2345');
  await type('CITY', 'Jujuy');
  expect(await save()).toEqual({ city: 'Jujuy' });
  await type('CITY', 'Salta');
  expect(await save()).toEqual({ city: 'Salta' });
});

test('a new country takes along the region, which another device may have filled', async () => {
  const save = await open();
  await press('COUNTRY: 🇦🇷  Argentina');
  await press('🇦🇱  Albania+355');
  expect(await save()).toEqual({ country: 'Albania', region: null });
});
