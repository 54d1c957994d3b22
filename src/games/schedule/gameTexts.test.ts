import { aGame } from '#/games/testing/game';
import { initials, signupWindow } from './gameTexts';

const PAST = new Date(2020, 0, 6).toISOString();
const FUTURE = new Date(2999, 0, 7).toISOString();

test.each([
  [{ signups_open_at: FUTURE, signups_close_at: PAST }, 'Sign-up open until Mon 6 Jan'],
  [{ signups_close_at: 'soon' }, 'Sign-up open until '],
  [{ signups_open_at: FUTURE }, 'Sign-up opens Mon 7 Jan'],
  [{ signups_open_at: PAST }, 'Sign-up open'],
  [{ signup_open: false, signups_close_at: FUTURE }, 'Sign-up closed'],
])('the window of %j reads "%s"', (fields, text) => {
  expect(signupWindow(aGame(fields), 'en')).toBe(text);
});

test('a game without a field takes the letters of its title', () => {
  expect(initials(aGame({ title: '  night op' }))).toBe('NI');
});
