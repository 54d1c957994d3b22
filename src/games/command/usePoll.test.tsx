/** @jest-environment jsdom */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { ApiError } from '#/core/api';
import * as online from '#/core/online';
import { usePoll } from './usePoll';

function Poller({ task }: { task: () => Promise<void> }) {
  usePoll(task, true, { tag: 'test' });
  return null;
}

test('the poll backs off, rests while offline, counts from the end of a call, and ends with its screen', async () => {
  jest.useFakeTimers({ now: 0 });
  const isOnline = jest.spyOn(online, 'isOnline');
  const calledAtSec: number[] = [];
  const task = async () => {
    const count = calledAtSec.push(Date.now() / 1000);
    if (count <= 4) throw new ApiError('err_network', 0);
    if (count >= 6) await new Promise((resolve) => setTimeout(resolve, 10_000));
  };
  const until = (sec: number) => jest.advanceTimersByTimeAsync(sec * 1000 - Date.now());
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(<Poller task={task} />));

  await until(85);
  isOnline.mockReturnValue(false);
  await until(95);
  isOnline.mockReturnValue(true);
  await until(115);
  await act(async () => root.unmount());
  await until(200);
  expect(calledAtSec).toEqual([0, 8, 24, 54, 84, 96, 110]);
  jest.useRealTimers();
});
