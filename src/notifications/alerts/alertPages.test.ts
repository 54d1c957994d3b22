import { alertIndex, pageDots } from './alertPages';

test.each([
  [0, 7, 0, [0, 1, 2, 3, 4], 2],
  [5, 7, 5, [1, 2, 3, 4, 5], 2],
  [-1, 7, 6, [2, 3, 4, 5, 6], 2],
  [9, 3, 0, [0, 1, 2], 0],
])('page %i of %i alerts shows number %i with the dots %j', (page, count, index, dots, rest) => {
  expect(alertIndex(page, count)).toBe(index);
  expect(pageDots(index, count)).toEqual({ dots, rest });
});
