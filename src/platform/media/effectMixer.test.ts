/*
 * Takes one mixer through loading, background, silence and unloading, with fake timers and a
 * mocked app state. The steps build on each other: the first load registers the listener that
 * `setActive` calls.
 */
import { appState } from '#/platform/system/appState';
import { createEffectMixer } from './effectMixer';

test('the output rests in the background and after a long silence, and wakes for the next sound', async () => {
  jest.useFakeTimers();
  const isActive = jest.spyOn(appState, 'isActive').mockReturnValue(true);
  const onChange = jest.spyOn(appState, 'onChange').mockReturnValue(() => {});
  function setActive(active: boolean): void {
    isActive.mockReturnValue(active);
    onChange.mock.calls[0][0](active);
  }
  const context = {
    state: 'suspended',
    // The state changes before the promise is returned, so an expectation can directly follow the
    // call that causes it.
    resume: async () => void Object.assign(context, { state: 'running' }),
    suspend: async () => void Object.assign(context, { state: 'suspended' }),
  };
  const start = jest.fn();
  const mixer = createEffectMixer(() => ({ context, decode: async (uri) => uri, start }));

  const [shot, wall] = await Promise.all([mixer.load('shot'), mixer.load('wall')]);
  expect(context.state).toBe('running');
  setActive(false);
  mixer.play(shot, 1, 1);
  expect(context.state).toBe('suspended');
  setActive(true);
  expect(context.state).toBe('running');
  // Runs out the rest timer that the last waking set.
  jest.runAllTimers();
  expect(context.state).toBe('suspended');

  mixer.unload(shot);
  mixer.play(shot, 1, 1);
  mixer.play(wall, 0.5, 1);
  expect(context.state).toBe('running');
  // Neither the shot played in the background nor the unloaded one reached the output.
  expect(start.mock.calls).toEqual([['wall', 0.5, 1]]);
});
