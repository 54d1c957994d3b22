import { createAudioPlayer } from 'expo-audio';
import type { Sounds } from './contract';

export const sounds: Sounds = {
  async load(url) {
    const player = createAudioPlayer({ uri: url });
    return {
      play: () => player.play(),
      pause: () => player.pause(),
      stop() {
        player.pause();
        player.seekTo(0);
      },
      onEnd(listener) {
        const subscription = player.addListener('playbackStatusUpdate', (status) => {
          if (status.didJustFinish) listener();
        });
        return () => subscription.remove();
      },
      release() {
        player.remove();
        // Only this stops it at once: a removed player goes on until the garbage collector finds it.
        player.release();
      },
    };
  },
};
