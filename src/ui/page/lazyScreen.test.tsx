/** @jest-environment jsdom */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { lazyScreen } from './lazyScreen';

jest.mock('#/ui/display/OpsLoader', () => ({ OpsLoader: () => null }));

test('a screen that could not be fetched comes with the next try', async () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const load = jest.fn().mockRejectedValueOnce(new Error('offline'));
  load.mockResolvedValue(({ name }: { name: string }) => `Hello ${name}`);
  const Screen = lazyScreen<{ name: string }>(load);
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);

  await act(async () => root.render(<Screen name="Dana" />));
  expect(place.textContent).toBe('Retry');
  await act(async () => place.querySelector('button')?.click());
  expect(place.textContent).toBe('Hello Dana');
  await act(async () => root.unmount());
});
