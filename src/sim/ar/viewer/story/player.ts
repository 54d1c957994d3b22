/*
 * Plays a scripted story one beat at a time and publishes what should be shown. startStory keeps
 * the script and enters the first beat; enterBeat settles what ends the beat, sees to the
 * narration and the timer, and then publishes the state. The end of a clip or narration, a tap or
 * the timer leads to nextBeat, which enters the following beat, wraps round or stops. Script,
 * ending and timer are module variables, so one story runs at a time.
 */
import { logError } from '#/core/diagnostics/log';
import { createStore } from '#/core/store';
import { audio } from '#/sim/audio/bus';
import type { StoryBeat } from '#/sim/registry/arAssets';
import type { StoryScript } from './scripts';

export interface StoryState {
  running: boolean;
  beatIndex: number;
  /** Among the subject's clips; -1 for a beat without one of them. */
  clipIndex: number;
  animLoop: boolean;
  caption: string;
  awaitingTap: boolean;
}

interface StoryContext {
  clipNames: readonly string[];
  audioUrls: ReadonlyMap<string, string>;
}

const VOICE = 'ar.story';
const VOICE_GROUP = 'ar';
const DEFAULT_HOLD_MS = 3000;
const AT_REST: StoryState = {
  running: false,
  beatIndex: 0,
  clipIndex: -1,
  animLoop: false,
  caption: '',
  awaitingTap: false,
};

export const storyStore = createStore(AT_REST);
export const { use: useStory, get: storyState } = storyStore;

let playing: (StoryScript & StoryContext) | null = null;
/** What ends the current beat. */
let ending: StoryBeat['advance'];
let timer: ReturnType<typeof setTimeout> | undefined;

const currentBeat = () => playing?.beats[storyState().beatIndex];

/** A narration is always heard to its end, and a beat without one does not wait for it. */
function endingOf({ advance }: StoryBeat, hasAudio: boolean): StoryBeat['advance'] {
  // A "clip_end" beat with a narration becomes "audio_end". An "audio_end" beat whose key has no
  // URL becomes "clip_end", or it would wait for a sound that was never started.
  if (advance !== 'audio_end' && advance !== 'clip_end') return advance;
  return hasAudio ? 'audio_end' : 'clip_end';
}

/**
 * An empty text counts as missing, so { es: '', en: 'Bye' } gives "Bye".
 */
const captionOf = ({ text }: StoryBeat) => (typeof text === 'string' ? text : text?.es || text?.en || '');

function narrate(url: string | undefined, { audioStartMs }: StoryBeat): void {
  const voice = audio.acquire(VOICE, VOICE_GROUP);
  if (!voice) return;
  try {
    if (url) {
      voice.replace(url);
      voice.setLoop(false);
      if (audioStartMs) voice.seekTo(audioStartMs / 1000);
      voice.play();
    } else {
      voice.pause();
    }
    // The voice is shared by the beats, so null takes away the callback of an earlier beat, which
    // could otherwise end this one.
    voice.onEnd(ending === 'audio_end' ? nextBeat : null);
  } catch (error) {
    logError('story.audio.play', error);
  }
}

function nextBeatIn(ms: number): void {
  clearTimeout(timer);
  timer = setTimeout(nextBeat, ms);
}

function enterBeat(beatIndex: number): void {
  // A timer left from the former beat would cut this one short.
  clearTimeout(timer);
  const beat = playing?.beats[beatIndex];
  if (!playing || !beat) {
    stopStory();
    return;
  }
  const url = beat.audio ? playing.audioUrls.get(beat.audio) : undefined;
  // Must be set before narrate, which reads it to choose the callback.
  ending = endingOf(beat, url !== undefined);
  narrate(url, beat);
  // Even a hold of 0 goes through the timer, so nextBeat runs after the state below has been
  // published.
  if (ending === 'after_ms') nextBeatIn(Math.max(0, beat.holdMs ?? DEFAULT_HOLD_MS));
  storyStore.set({
    running: true,
    beatIndex,
    clipIndex: beat.clip ? playing.clipNames.indexOf(beat.clip) : -1,
    animLoop: ending !== 'clip_end' && beat.loopClip === true,
    caption: captionOf(beat),
    awaitingTap: ending === 'tap',
  });
}

function nextBeat(): void {
  if (!playing) return;
  if (currentBeat()?.audioStopOnEnd) audio.stop(VOICE);
  const next = storyState().beatIndex + 1;
  // With two looping beats, 2 % 2 leads back to 0. Without the loop, enterBeat finds no beat at 2
  // and stops the story.
  enterBeat(playing.loop ? next % playing.beats.length : next);
}

export function startStory(script: StoryScript, context: StoryContext): void {
  // An empty script changes nothing, and a story that is already running goes on.
  if (script.beats.length === 0) return;
  playing = { ...script, ...context };
  enterBeat(0);
}

export function stopStory(): void {
  clearTimeout(timer);
  // Releases the voices of the whole group, not just the narrator's.
  audio.dispose(VOICE_GROUP);
  playing = null;
  storyStore.set(AT_REST);
}

export function onClipFinished(): void {
  if (!playing || ending !== 'clip_end') return;
  // For a beat that its clip ends, the hold is a pause after the clip; without one the next beat
  // follows at once.
  const holdMs = currentBeat()?.holdMs ?? 0;
  if (holdMs > 0) nextBeatIn(holdMs);
  else nextBeat();
}

export function tapAdvance(): void {
  // The ending keeps its value after a stop, but nextBeat returns when no script is held.
  if (ending === 'tap') nextBeat();
}
