import { heading } from '#/platform/sensors/heading';
import { captureHeading } from './headingCapture';

afterEach(() => jest.useRealTimers());

test('the heading is the mean of 1.2 s of readings, and the compass is let go', async () => {
  jest.useFakeTimers();
  const stop = jest.fn();
  jest.spyOn(heading, 'watch').mockImplementation(async (listener) => {
    setTimeout(listener, 100, 350, true);
    setTimeout(listener, 1100, 30, false);
    setTimeout(listener, 1300, 180, false);
    return stop;
  });
  const capture = captureHeading();
  await jest.runAllTimersAsync();
  expect(await capture).toEqual({ deg: expect.closeTo(10), r: expect.closeTo(0.94), isTrue: true });
  expect(stop).toHaveBeenCalledTimes(1);
});

test('a compass that is missing, refused or broken gives none', async () => {
  jest.spyOn(heading, 'watch').mockResolvedValueOnce(null).mockResolvedValueOnce('denied').mockRejectedValue('broken');
  expect([await captureHeading(), await captureHeading(), await captureHeading()]).toEqual([null, null, null]);
});
