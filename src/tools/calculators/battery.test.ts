import { chargeTimeText } from './battery';

test.each([
  [1300, 1.3, '1 h 9 min'],
  [1000, 1.16, '59 min'],
  [1000, 1.155, '1 h 0 min'],
  [1300, 0, '—'],
  [Number.NaN, 1, '—'],
])('%f mAh at %f A take %s', (capacityMah, currentA, time) => {
  expect(chargeTimeText(capacityMah, currentA, 'min')).toBe(time);
});
