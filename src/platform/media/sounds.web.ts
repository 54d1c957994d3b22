import { appState } from '#/platform/system/appState';
import { addressOf } from './assetUri.web';
import type { AssetRef, Sounds } from './contract';

export const sounds: Sounds = {
  isAvailable: () => typeof Audio !== 'undefined',

  // A page has no say in this, and mixes with other sound anyway.
  setMode() {},

  create(source) {
    const player = new Audio();
    let waitsForReturn = false;

    function play(): void {
      waitsForReturn = !appState.isActive();
      if (waitsForReturn) player.pause();
      else player.play().catch(() => {});
    }

    function pause(): void {
      waitsForReturn = false;
      player.pause();
    }

    function replace(next: AssetRef): void {
      player.src = addressOf(next) ?? '';
    }

    const stopFollowingApp = appState.onChange(() => {
      if (waitsForReturn || !player.paused) play();
    });
    if (source) replace(source);

    return {
      play,
      pause,
      replace,
      stop() {
        pause();
        player.currentTime = 0;
      },
      async seekTo(seconds) {
        player.currentTime = seconds;
      },
      setVolume(volume) {
        player.volume = volume;
      },
      setLoop(loop) {
        player.loop = loop;
      },
      currentTime: () => player.currentTime,
      onEnd(listener) {
        player.addEventListener('ended', listener);
        return () => player.removeEventListener('ended', listener);
      },
      release() {
        stopFollowingApp();
        pause();
        player.removeAttribute('src');
        // Only loading nothing makes the browser let go of the file.
        player.load();
      },
    };
  },
};
