/** @jest-environment jsdom */
import { press, render, shownText } from '#/app/testing/render';
import { lazyScreen } from './lazyScreen';

test('a screen that could not be fetched comes with the next try', async () => {
  const load = jest.fn().mockRejectedValueOnce(new Error('offline'));
  load.mockResolvedValue(({ name }: { name: string }) => `Hello ${name}`);
  const Screen = lazyScreen<{ name: string }>(load);

  await render(<Screen name="Dana" />);
  expect(shownText()).toBe('Retry');
  await press('Retry');
  expect(shownText()).toBe('Hello Dana');
});
