/** @jest-environment jsdom */
import { render, settle } from '#/app/testing/render';
import { closeStage, openStage } from '#/core/navigation/stage';
import { ARTestOverlay } from './ARTestOverlay';

jest.mock('./Stage', () => ({ Stage: () => null }));

test('the screen stays awake while the stage is open, also after the browser was out of sight', async () => {
  const held = new Set<object>();
  const request = async () => {
    const lock = { release: () => held.delete(lock) };
    held.add(lock);
    return lock;
  };
  Object.assign(navigator, { wakeLock: { request } });
  await render(<ARTestOverlay />);
  expect(held.size).toBe(0);
  await settle(() => openStage('sim'));
  expect(held.size).toBe(1);
  // The browser itself ends the hold of a page that it hides.
  held.clear();
  await settle(() => document.dispatchEvent(new Event('visibilitychange')));
  expect(held.size).toBe(1);
  await settle(closeStage);
  expect(held.size).toBe(0);
});
