import { fmt, num, wholeNum } from './numbers';

test.each([
  ['1,5', 1.5],
  ['-0,25', -0.25],
  [' 12abc', 12],
  ['1,2,3', 1.2],
  ['.5', 0.5],
  ['2e3', 2000],
  ['', Number.NaN],
  ['abc', Number.NaN],
  ['Infinity', Number.NaN],
  ['1e999', Number.NaN],
])('num reads %j as %p', (text, value) => {
  expect(num(text)).toBe(value);
});

test.each([
  ['12.500', 12_500],
  ['1,250,000', 1_250_000],
  [' 12 500 ', 12_500],
  ['-300', -300],
  ['7,6', 8],
  ['12.5000', 13],
  ['', Number.NaN],
])('wholeNum reads %j as %p', (text, value) => {
  expect(wholeNum(text)).toBe(value);
});

test.each([
  [1.234, undefined, '1.23'],
  [2.5, 0, '3'],
  [-2.5, 0, '-3'],
  [0.125, 2, '0.13'],
  [-0.001, 2, '0.00'],
  [Number.NaN, 2, '—'],
  [Number.POSITIVE_INFINITY, 0, '—'],
])('fmt shows %p with %p digits as %j', (value, digits, text) => {
  expect(fmt(value, digits)).toBe(text);
});
