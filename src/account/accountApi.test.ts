import { ApiError, api } from '#/core/api';
import { fetchTerms, me, recoverReset, recoverStart } from './accountApi';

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

test('a code that is spent because only the answer got lost lets its owner in, and no one else', async () => {
  const user = { id: 7, email: 'dana@halvorex.app' };
  const fields = { email: user.email, code: '123456', password: 'Quiet-Ridge-42' };
  const lost = new ApiError('err_network', 0);
  const spent = new ApiError('code_expired', 422, 'This code has expired.');
  const refused = new ApiError('invalid_credentials', 401);
  const post = jest.spyOn(api, 'post').mockRejectedValueOnce(lost).mockRejectedValueOnce(spent);
  post.mockResolvedValueOnce({ token: 'new', user });
  await expect(recoverReset(fields)).rejects.toBe(lost);
  expect(await recoverReset(fields)).toMatchObject(user);
  post.mockRejectedValueOnce(spent).mockRejectedValueOnce(refused);
  await expect(recoverReset(fields)).rejects.toBe(spent);

  // Each sign-in that fails brings its owner nearer to being locked out.
  post.mockRejectedValueOnce(spent);
  await expect(recoverReset(fields)).rejects.toBe(spent);
  expect(post).toHaveBeenLastCalledWith('/auth/recover-reset', fields);
});

test('a new password that is refused signs nobody in, even if it is the old one', async () => {
  const refused = new ApiError('password_reused', 422, 'Choose a password that you have not had before.');
  const post = jest.spyOn(api, 'post').mockRejectedValueOnce(refused);
  post.mockResolvedValue({ token: 'new', user: { id: 7, email: 'dana@halvorex.app' } });
  const fields = { email: 'dana@halvorex.app', code: '654321', password: 'Quiet-Ridge-42' };
  await expect(recoverReset(fields)).rejects.toBe(refused);
});
