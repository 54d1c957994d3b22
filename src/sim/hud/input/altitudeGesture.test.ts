import { getDronePose, resetDrone, setDronePose } from '#/sim/engine/field/views';
import { altitudeGesture } from './altitudeGesture';

beforeEach(resetDrone);

test('a drag sets the height within its limits, and is no tap', () => {
  const gesture = altitudeGesture();
  gesture.touch();
  gesture.release(1000);
  gesture.touch();
  const heights = [700, 600, 100, 1200].map((y) => {
    gesture.move(y);
    return getDronePose().alt;
  });
  gesture.release(1100);
  expect([...heights, getDronePose().alt]).toEqual([14, 20, 30, 0, 0]);
});

test('taps take the drone home in pairs', () => {
  const gesture = altitudeGesture();
  const resets = [1000, 1200, 1400, 1700, 1999].map((ms) => {
    setDronePose({ alt: 3 });
    gesture.touch();
    gesture.release(ms);
    return getDronePose().alt === 14;
  });
  expect(resets).toEqual([false, true, false, false, true]);
});
