/** @jest-environment jsdom */
import { heading } from './heading';

test('in a browser, too, a phone that is held up points with its back, however little it leans', async () => {
  const EVENT = 'deviceorientationabsolute';
  Object.assign(window, { [`on${EVENT}`]: null });
  const lean = (alpha: number, beta: number, gamma: number) =>
    dispatchEvent(Object.assign(new Event(EVENT), { alpha, beta, gamma }));
  const bearings: number[] = [];
  const watching = heading.watch((deg) => bearings.push(Math.round(deg)));
  lean(270, 80, 0);
  await watching;

  // Each faces east: as it is, leaning 3° to the side, and flat on a table.
  lean(270, 80, 0);
  lean(0, 93, -90);
  lean(270, 0, 0);
  // Its page has turned sideways, and the compass has its mark at the top of the page.
  Object.assign(window.screen, { orientation: { angle: 90 } });
  lean(0, 0, 0);
  expect(bearings).toEqual([90, 90, 90, 90]);
});
