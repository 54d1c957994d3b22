import { isLevel, shortestTurn, tiltDeg } from './compass';

test('the rose turns the short way across north, also after full turns', () => {
  const turns = [
    [350, 10],
    [10, 350],
    [730, 350],
    [-700, 0],
    [0, 180],
    [180, 0],
  ].map(([from, to]) => shortestTurn(from, to));
  expect(turns).toEqual([20, -20, -20, -20, 180, -180]);
});

test('a phone that was raised has to come down well below the limit', () => {
  const standing = { x: 0, y: 9.8, z: 0 };
  const faceDown = { x: 0, y: 0, z: -1 };
  expect([tiltDeg(standing), tiltDeg(faceDown), tiltDeg({ x: 0, y: 0, z: 0 })]).toEqual([90, 0, 90]);
  let level = true;
  const seen = [50, 61, 50, 45, 44].map((tilt) => {
    level = isLevel(level, tilt);
    return level;
  });
  expect(seen).toEqual([true, false, false, false, true]);
});
