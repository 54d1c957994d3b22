import { type AudioSource, createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import type { AssetRef, Sounds } from './contract';

const toSource = (source: AssetRef | null) => (typeof source === 'string' ? { uri: source } : source) as AudioSource;

export const sounds: Sounds = {
  isAvailable: () => true,

  setMode() {
    const mode = { playsInSilentMode: true, interruptionMode: 'mixWithOthers', shouldPlayInBackground: false } as const;
    setAudioModeAsync(mode).catch(() => {});
  },

  create(source) {
    const player = createAudioPlayer(toSource(source));
    return {
      play: () => player.play(),
      pause: () => player.pause(),
      stop() {
        player.pause();
        player.seekTo(0);
      },
      seekTo: (seconds) => player.seekTo(seconds),
      setVolume(volume) {
        player.volume = volume;
      },
      setLoop(loop) {
        player.loop = loop;
      },
      replace: (next) => player.replace(toSource(next)),
      currentTime: () => player.currentTime,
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
