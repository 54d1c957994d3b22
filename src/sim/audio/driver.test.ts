/*
 * Checks the audio driver against fake players and a fake effects module, so no sound is played.
 * Each voice test hands a partial player to voiceOn, which puts it behind the mocked sounds module
 * and lets the real driver wrap it. The effects test passes its fakes straight to
 * createAudioDriver.
 */
import { log } from '#/core/diagnostics/log';
import type { Sound } from '#/platform/media/contract';
import { sounds } from '#/platform/media/sounds';
import { type AudioVoice, createAudioDriver } from './driver';

// The spies sit on shared module objects, so they have to be undone before the next test.
afterEach(() => jest.restoreAllMocks());

function voiceOn(player: Partial<Sound>): AudioVoice {
  jest.spyOn(sounds, 'isAvailable').mockReturnValue(true);
  jest.spyOn(sounds, 'create').mockReturnValue(player as Sound);
  return createAudioDriver().create('story.wav') as AudioVoice;
}

/**
 * A timer runs after the promise callbacks that are already due, so a rejected seek has been dealt
 * with once this resolves.
 */
const turn = () => new Promise((resolve) => setTimeout(resolve));

test('a restart plays even when the seek fails, but not on a player that was released meanwhile', async () => {
  const play = jest.fn();
  const voice = voiceOn({ play, seekTo: () => Promise.reject(new Error('not ready')), release() {} });
  voice.restart();
  await turn();
  // The first restart has played by now. This one is released before its seek rejects, so the
  // count stays at 1.
  voice.restart();
  voice.release();
  await turn();
  expect(play).toHaveBeenCalledTimes(1);
});

test('only the newest end callback is called, and only once', () => {
  const listeners = new Set<() => void>();
  const voice = voiceOn({
    onEnd(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  });
  const calls: string[] = [];
  voice.onEnd(() => calls.push('old'));
  voice.onEnd(() => calls.push('new'));
  // Ends the sound twice. The loop goes over a copy because a listener takes itself out of the set
  // while it runs.
  for (let end = 0; end < 2; end++) for (const listener of [...listeners]) listener();
  expect(calls).toEqual(['new']);
});

test('an effect that has no file or cannot be decoded gives -1', async () => {
  const logged = jest.spyOn(log, 'error');
  const load = jest.fn().mockResolvedValueOnce(0).mockRejectedValue(new Error('no sound'));
  const { sfx } = createAudioDriver({ load, play() {}, unload() {} });
  // Null never gets as far as load, and 0 is a proper id that must not be taken for a failure.
  const ids = [await sfx?.loadSfx(null), await sfx?.loadSfx('shot.wav'), await sfx?.loadSfx('broken.wav')];
  expect(ids).toEqual([-1, 0, -1]);
  expect(load.mock.calls).toEqual([['shot.wav'], ['broken.wav']]);
  expect(logged.mock.calls.map(([type]) => type)).toEqual(['audio.sfx.load']);
});
