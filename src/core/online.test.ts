import type { Reachability } from '#/platform/system/contract';
import { network } from '#/platform/system/network';
import { isOnline, onOnlineChange } from './online';

test('only a clear "no" means offline, and only changes are told', () => {
  let report = (_: Reachability) => {};
  const install = jest.spyOn(network, 'onChange').mockImplementation((listener) => {
    report = listener;
    return () => {};
  });
  expect(isOnline()).toBe(true);
  expect(install).not.toHaveBeenCalled();

  const changes: boolean[] = [];
  onOnlineChange((online) => changes.push(online));
  onOnlineChange(() => {});
  expect(install).toHaveBeenCalledTimes(1);

  report({ connected: true, internetReachable: null });
  report({ connected: true, internetReachable: false });
  report({ connected: false, internetReachable: null });
  report({ connected: null, internetReachable: null });
  expect(changes).toEqual([false, true]);
});
