import { api } from '#/core/api';
import { fetchTerms, me, recoverStart } from './accountApi';

test('an odd field of the user reads as empty, and the rest stays as it came', async () => {
  const sound = {
    id: 7,
    email: 'dana@halvorex.app',
    callsign: 'VESPER',
    role: 'marshal',
    city: null,
    rank: { stars: 3 },
  };
  jest
    .spyOn(api, 'get')
    .mockResolvedValue({ ...sound, name: {}, phone: 7, country: [], team: 'Kestrel', avatar: true });
  expect(await me()).toEqual({ ...sound, name: '', phone: null, country: null, team: null, avatar: null });
});

test.each([null, 'text', { terms: {}, email_hint: {} }])('%j names no terms and no address', async (answer) => {
  jest.spyOn(api, 'get').mockResolvedValue(answer);
  jest.spyOn(api, 'post').mockResolvedValue(answer);
  expect([await fetchTerms(), await recoverStart('dana@halvorex.app')]).toEqual(['', undefined]);
});
