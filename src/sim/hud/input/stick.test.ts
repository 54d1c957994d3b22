import { createStick } from './stick';

test('a held stick reports its last deflection at every tick, and nothing after it is let go', () => {
  jest.useFakeTimers();
  const report = jest.fn();
  const stick = createStick(34, 33, report);
  stick.hold(100, 700);
  jest.advanceTimersByTime(33);
  stick.move(100, 683);
  jest.advanceTimersByTime(66);
  expect(stick.move(168, 700)).toEqual({ x: 34, y: 0 });
  jest.advanceTimersByTime(33);
  stick.release();
  jest.advanceTimersByTime(100);
  expect(report.mock.calls).toEqual([
    [0, 0],
    [0, -0.5],
    [0, -0.5],
    [1, 0],
  ]);
});
