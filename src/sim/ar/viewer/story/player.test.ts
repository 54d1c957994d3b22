/*
 * Checks the story player through its exported functions and its published state, with fake timers
 * and a single fake voice handed out by the audio bus. The player keeps its script and timer in
 * module variables, so every test ends with stopStory, or a running story would leak into the next
 * one.
 */
import { audio } from '#/sim/audio/bus';
import type { AudioVoice } from '#/sim/audio/driver';
import type { StoryBeat } from '#/sim/registry/arAssets';
import { onClipFinished, startStory, stopStory, storyState, tapAdvance } from './player';
import { demoStory } from './scripts';

const context = { clipNames: ['idle', 'wave'], audioUrls: new Map([['hello', 'https://a.example/hello.wav']]) };
const play = (...beats: StoryBeat[]) => startStory({ version: 1, loop: false, beats }, context);
const voice = { replace: jest.fn(), setLoop() {}, seekTo: jest.fn(), play() {}, pause() {}, onEnd: jest.fn() };

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(audio, 'acquire').mockReturnValue(voice as unknown as AudioVoice);
});
afterEach(() => {
  stopStory();
  jest.useRealTimers();
});

const events = {
  clip: onClipFinished,
  tap: tapAdvance,
  // Calls what the player last gave to onEnd. That is null for a beat that its narration does not
  // end, and then nothing happens.
  narration: () => voice.onEnd.mock.lastCall?.[0]?.(),
  time: () => jest.advanceTimersByTime(3000),
};

// No audio has the key "constructor". The lookup must find nothing, although a plain object would
// give an inherited member, and so the beat falls back to the end of its clip.
test.each<[StoryBeat, keyof typeof events]>([
  [{ advance: 'clip_end' }, 'clip'],
  [{ advance: 'clip_end', audio: 'hello' }, 'narration'],
  [{ advance: 'audio_end', audio: 'constructor' }, 'clip'],
  [{ advance: 'tap', audio: 'hello' }, 'tap'],
  [{ advance: 'after_ms' }, 'time'],
])('the beat %j is ended by the %s alone', (beat, ending) => {
  play(beat);
  // The other events come first and must leave the beat running. It is the only beat and the
  // script does not loop, so ending it stops the story.
  for (const [name, happen] of Object.entries(events)) if (name !== ending) happen();
  expect(storyState().running).toBe(true);
  events[ending]();
  expect(storyState().running).toBe(false);
});

test('a beat sets the clip, the caption and the narration', () => {
  const beat = { advance: 'tap', loopClip: true };
  play(
    { ...beat, clip: 'wave', text: { es: 'Hola', en: 'Hello' }, audio: 'hello', audioStartMs: 1500 },
    { ...beat, clip: 'dance', text: { es: '', en: 'Bye' } },
  );
  expect(storyState()).toMatchObject({ clipIndex: 1, animLoop: true, caption: 'Hola', awaitingTap: true });
  expect([voice.replace.mock.lastCall, voice.seekTo.mock.lastCall]).toEqual([['https://a.example/hello.wav'], [1.5]]);
  tapAdvance();
  // "dance" is not among the clips, which gives -1, and the empty Spanish text gives way to the
  // English one.
  expect(storyState()).toMatchObject({ clipIndex: -1, caption: 'Bye' });
});

test('the demo story shows the clips in turn, with a pause after each, and starts over', () => {
  startStory(demoStory(context.clipNames, []), context);
  // The second round goes from the last clip back to the first, which shows the loop.
  for (const [current, next] of [context.clipNames, ['wave', 'idle']]) {
    onClipFinished();
    jest.advanceTimersByTime(299);
    expect(storyState().caption).toBe(current);
    jest.advanceTimersByTime(1);
    expect(storyState().caption).toBe(next);
  }
});
