import { passwordAcceptable, passwordScore } from './passwordScore';

test.each([
  ['', 0, false],
  ['Ab1!xyz', 0, false],
  ['abcdefgh', 0, false],
  ['abcdefg1', 1, false],
  ['abcdefghij', 1, false],
  ['Abcdefg1', 2, true],
  ['abcdefghijklmn', 2, true],
  ['Abcdefg1!', 3, true],
  ['Abcdefghij1!', 4, true],
  ['contraseña', 2, true],
])('%j scores %d', (password, score, acceptable) => {
  expect([passwordScore(password), passwordAcceptable(password)]).toEqual([score, acceptable]);
});
