/*
 * Wraps the platform's player, effects and clock in one driver whose calls give a fallback value
 * or do nothing when the device fails. A voice made by create owns one player and shares two
 * pieces of state among its methods: the current end subscription and whether it was released.
 * Effects go another way: loadSfx resolves the source to a uri, loads it and gives the id that
 * playSfx and unloadSfx take.
 */
import { logAs, logError } from '#/core/diagnostics/log';
import { quietly } from '#/core/quietly';
import { assetUri } from '#/platform/media/assetUri';
import type { AssetRef, Sound, SoundEffects } from '#/platform/media/contract';
import { HalvorexAudio } from '#/platform/media/soundEffects';
import { sounds } from '#/platform/media/sounds';
import type { Unsubscribe } from '#/platform/unsubscribe';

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

/**
 * Not 0, since a loader may give 0 as the id of a real sound.
 */
const NOT_LOADED = -1;

function createVoice(player: Sound): AudioVoice {
  let endSubscription: Unsubscribe | undefined;
  let released = false;

  // The field is cleared even when nothing was subscribed, so this can be called any number of
  // times.
  function forgetEnd(): void {
    quietly(() => endSubscription?.());
    endSubscription = undefined;
  }

  function play(): void {
    // The seek of a restart may end after the release.
    if (!released) quietly(() => player.play(), logAs('audio.play'));
  }

  return {
    play,
    // Play is passed for both outcomes, because a sound that can't be rewound should still be
    // heard. It runs only once the seek has settled, which may be after a release.
    restart: () => void quietly(() => player.seekTo(0).then(play, play), logAs('audio.restart')),
    pause: () => quietly(() => player.pause()),
    // A seek can also fail later, through its promise. The inner catch keeps that from becoming an
    // unhandled rejection.
    seekTo: (seconds) => void quietly(() => player.seekTo(seconds).catch(() => {})),
    setVolume: (volume) => quietly(() => player.setVolume(volume)),
    setLoop: (loop) => quietly(() => player.setLoop(loop)),
    replace(source) {
      // A null source leaves the player with the sound it has.
      if (source) quietly(() => player.replace(source), logAs('audio.replace'));
    },
    // An undefined or NaN position is given as 0, so callers can calculate with the result.
    currentTime: () => quietly(() => player.currentTime()) || 0,
    onEnd(callback) {
      forgetEnd();
      if (!callback) return;
      const once = () => {
        // Unsubscribes first, so that the callback may set a new onEnd without losing it again
        // here.
        forgetEnd();
        callback();
      };
      endSubscription = quietly(() => player.onEnd(once), logAs('audio.onEnd'));
    },
    release() {
      // Set before the player is let go, so a restart still waiting for its seek finds it and
      // doesn't play.
      released = true;
      forgetEnd();
      quietly(() => player.release());
    },
  };
}

const createSfx = (effects: SoundEffects): SfxDriver => ({
  async loadSfx(source) {
    const uri = source && (await assetUri(source).catch(logAs('audio.sfx.resolve')));
    if (!uri) return NOT_LOADED;
    try {
      // The await matters: without it a rejected load would leave the function past this catch,
      // and the caller would get an error in place of -1.
      return await effects.load(uri);
    } catch (error) {
      logError('audio.sfx.load', error);
      return NOT_LOADED;
    }
  },
  playSfx: (id, volume) => quietly(() => effects.play(id, volume, 1), logAs('audio.sfx.play')),
  unloadSfx: (id) => quietly(() => effects.unload(id)),
});

/**
 * The default applies when the argument is left out. If there is no effects module, sfx is
 * undefined and callers have to do without it.
 */
export const createAudioDriver = (effects = HalvorexAudio): AudioDriver => ({
  available: () => sounds.isAvailable(),
  create(source) {
    if (!sounds.isAvailable()) return null;
    // The player is created inside the guarded call too, so a failure there gives null as well.
    return quietly(() => createVoice(sounds.create(source || null)), logAs('audio.create')) ?? null;
  },
  setMode() {
    if (sounds.isAvailable()) quietly(() => sounds.setMode(), logAs('audio.setMode'));
  },
  now: () => Date.now(),
  schedule: (job, ms) => void setTimeout(job, ms),
  sfx: effects ? createSfx(effects) : undefined,
});
