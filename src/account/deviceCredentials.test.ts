import { secureStorage } from '#/platform/storage/secureStorage';
import { getCachedUser, setLocalPassword, verifyLocalPassword } from './deviceCredentials';
import type { User } from './user';

const KEY = 'halvorex.localcred';
const user = { id: 7, email: 'Dana@Halvorex.app ' } as User;

test('an offline sign-in takes only the right password of the right account', async () => {
  await setLocalPassword(user, 'pass word ');
  expect(await secureStorage.get(KEY)).not.toContain('pass word');
  const tries = [
    ['dana@halvorex.app', 'pass word '],
    ['dana@halvorex.app', 'pass word'],
    ['rook@halvorex.app', 'pass word '],
  ];
  expect(await Promise.all(tries.map(([email, password]) => verifyLocalPassword(email, password)))).toEqual([
    true,
    false,
    false,
  ]);
});

test('a verifier made with other settings still counts, and a broken one never does', async () => {
  // The scrypt key of "secret" with the salt 00 01 … 0f and these settings.
  const params = { N: 1024, r: 8, p: 1, dkLen: 32 };
  const salt = '000102030405060708090a0b0c0d0e0f';
  const hash = '31d73f8d308fcbeb94f1a48b6ccf85181402fc05d2cdf582b0052417f5580a09';
  await secureStorage.set(KEY, JSON.stringify({ userId: 7, email: user.email, salt, hash, params }));
  expect(await verifyLocalPassword(user.email, 'secret')).toBe(true);
  for (const broken of ['', '{', '{}', JSON.stringify({ email: user.email, salt, hash })]) {
    await secureStorage.set(KEY, broken);
    expect(await verifyLocalPassword(user.email, 'secret')).toBe(false);
  }
  await secureStorage.set('halvorex.user', '{');
  expect(await getCachedUser()).toBeNull();
});

test('timers get their turn while a key is derived', async () => {
  const other = jest.fn();
  setTimeout(other);
  await setLocalPassword(user, 'secret');
  expect(other).toHaveBeenCalled();
});
