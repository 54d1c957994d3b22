import type { Sounds } from './contract';

export const sounds: Sounds = {
  async load(url) {
    const player = new Audio(url);
    return {
      play: () => void player.play().catch(() => {}),
      pause: () => player.pause(),
      stop() {
        player.pause();
        player.currentTime = 0;
      },
      onEnd(listener) {
        player.addEventListener('ended', listener);
        return () => player.removeEventListener('ended', listener);
      },
      release() {
        player.pause();
        player.removeAttribute('src');
      },
    };
  },
};
