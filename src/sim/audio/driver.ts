import { logAs, logError } from '#/core/diagnostics/log';
import { assetUri } from '#/platform/media/assetUri';
import type { AssetRef, Sound, SoundEffects } from '#/platform/media/contract';
import { HalvorexAudio } from '#/platform/media/soundEffects';
import { sounds } from '#/platform/media/sounds';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { attempt } from './attempt';

/** Null is a voice that has no source yet. */
export type SoundSource = AssetRef | null;

/** One player. None of this throws. */
export interface AudioVoice {
  play(): void;
  restart(): void;
  pause(): void;
  seekTo(seconds: number): void;
  setVolume(volume: number): void;
  setLoop(loop: boolean): void;
  replace(source: SoundSource): void;
  currentTime(): number;
  /** Calls back once. It takes the place of an earlier callback. */
  onEnd(callback?: (() => void) | null): void;
  release(): void;
}

export interface SfxDriver {
  /** The sound's id, or -1. */
  loadSfx(source: SoundSource): Promise<number>;
  playSfx(id: number, volume: number): void;
  unloadSfx(id: number): void;
}

export interface AudioDriver {
  available(): boolean;
  create(source: SoundSource): AudioVoice | null;
  setMode(): void;
  now(): number;
  schedule(job: () => void, ms: number): void;
  /** Where the device can play short effects without a player. */
  sfx?: SfxDriver;
}

const NOT_LOADED = -1;

function createVoice(player: Sound): AudioVoice {
  let endSubscription: Unsubscribe | undefined;
  let released = false;

  function forgetEnd(): void {
    attempt(() => endSubscription?.());
    endSubscription = undefined;
  }

  function play(): void {
    // The seek of a restart may end after the release.
    if (!released) attempt(() => player.play(), logAs('audio.play'));
  }

  return {
    play,
    restart: () => void attempt(() => player.seekTo(0).then(play, play), logAs('audio.restart')),
    pause: () => attempt(() => player.pause()),
    seekTo: (seconds) => void attempt(() => player.seekTo(seconds).catch(() => {})),
    setVolume: (volume) => attempt(() => player.setVolume(volume)),
    setLoop: (loop) => attempt(() => player.setLoop(loop)),
    replace(source) {
      if (source) attempt(() => player.replace(source), logAs('audio.replace'));
    },
    currentTime: () => attempt(() => player.currentTime()) || 0,
    onEnd(callback) {
      forgetEnd();
      if (!callback) return;
      const once = () => {
        forgetEnd();
        callback();
      };
      endSubscription = attempt(() => player.onEnd(once), logAs('audio.onEnd'));
    },
    release() {
      released = true;
      forgetEnd();
      attempt(() => player.release());
    },
  };
}

const createSfx = (effects: SoundEffects): SfxDriver => ({
  async loadSfx(source) {
    const uri = source && (await assetUri(source).catch(logAs('audio.sfx.resolve')));
    if (!uri) return NOT_LOADED;
    try {
      return await effects.load(uri);
    } catch (error) {
      logError('audio.sfx.load', error);
      return NOT_LOADED;
    }
  },
  playSfx: (id, volume) => attempt(() => effects.play(id, volume, 1), logAs('audio.sfx.play')),
  unloadSfx: (id) => attempt(() => effects.unload(id)),
});

export const createAudioDriver = (effects = HalvorexAudio): AudioDriver => ({
  available: () => sounds.isAvailable(),
  create(source) {
    if (!sounds.isAvailable()) return null;
    return attempt(() => createVoice(sounds.create(source || null)), logAs('audio.create')) ?? null;
  },
  setMode() {
    if (sounds.isAvailable()) attempt(() => sounds.setMode(), logAs('audio.setMode'));
  },
  now: () => Date.now(),
  schedule: (job, ms) => void setTimeout(job, ms),
  sfx: effects ? createSfx(effects) : undefined,
});
