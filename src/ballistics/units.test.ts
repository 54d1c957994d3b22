import { fmtDisp, toDisp, toSI, U } from './units';

test('values go to the display and back', () => {
  expect(toDisp.wind(10, 'metric')).toBeCloseTo(36, 12);
  expect(toDisp.wind(10, 'imperial')).toBeCloseTo(22.369363, 6);
  expect(toDisp.dist(100, 'imperial')).toBeCloseTo(109.361, 3);
  expect(toSI.temp(68, 'imperial')).toBe(20);
  for (const kind of ['dist', 'small', 'height', 'temp', 'wind'] as const)
    for (const units of ['metric', 'imperial'] as const)
      expect(toSI[kind](toDisp[kind](12.3, units), units)).toBeCloseTo(12.3, 9);
  expect([U.speed('imperial'), U.speed('metric')]).toEqual(['fps', 'm/s']);
  expect(fmtDisp('small', 2.5, 'imperial', 1)).toBe('1.0');
  expect(fmtDisp('small', -0.3, 'metric')).toBe('0');
  expect(fmtDisp('dist', Number.NaN, 'metric')).toBe('—');
});
