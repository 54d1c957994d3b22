import { fill } from './fill';

test.each<[string, string, Parameters<typeof fill>[1], string]>([
  ['fills every occurrence', 'At least {min}: {n}/{min}', { min: 3, n: 0 }, 'At least 3: 0/3'],
  ['fills the sign-in style', 'To :email. Again in :sec s', { email: 'a@b.es', sec: 9 }, 'To a@b.es. Again in 9 s'],
  ['takes a "$" literally', 'Remove {alias}?', { alias: "$& $1 $$ $'" }, "Remove $& $1 $$ $'?"],
  ['fills nothing inside a value', '{a} {b}', { a: '{b} :min', b: '{a}', min: 1 }, '{b} :min {a}'],
  ['leaves a placeholder without a value', '{n} :sec {constructor}', {}, '{n} :sec {constructor}'],
  ['leaves other colons', '1:n :minutes 1:{n}', { n: 5, min: 2 }, '1:n :minutes 1:5'],
])('%s', (_, text, values, expected) => {
  expect(fill(text, values)).toBe(expected);
});
