import { TurboModuleRegistry } from 'react-native';
import type { AudioBuffer } from 'react-native-audio-api';
import type { SoundEffects } from './contract';
import { createEffectMixer, type Output } from './effectMixer';

function openOutput(): Output<AudioBuffer> {
  // Loading the package sets up its native side, which the app's start can do without.
  const { AudioContext }: typeof import('react-native-audio-api') = require('react-native-audio-api');
  const context = new AudioContext();
  return {
    context,
    decode: (uri) => context.decodeAudioData(uri),
    start(buffer, volume, rate) {
      const source = context.createBufferSource();
      const level = context.createGain();
      source.buffer = buffer;
      source.playbackRate.value = rate;
      level.gain.value = volume;
      source.connect(level).connect(context.destination);
      // An ended source that stays connected is mixed on until the garbage collector finds it.
      source.onEnded = () => {
        source.onEnded = null;
        level.disconnect();
      };
      source.start();
    },
  };
}

export const HalvorexAudio: SoundEffects | null = TurboModuleRegistry.get('AudioAPIModule')
  ? createEffectMixer(openOutput)
  : null;
