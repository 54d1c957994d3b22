import type { SoundEffects } from './contract';
import { createEffectMixer, type Output } from './effectMixer';

function openOutput(): Output<AudioBuffer> {
  const context = new AudioContext({ latencyHint: 'interactive' });
  return {
    context,
    decode: async (uri) => context.decodeAudioData(await (await fetch(uri)).arrayBuffer()),
    start(buffer, gain, playbackRate) {
      const source = new AudioBufferSourceNode(context, { buffer, playbackRate });
      source.connect(new GainNode(context, { gain })).connect(context.destination);
      source.start();
    },
  };
}

export const HalvorexAudio: SoundEffects | null =
  typeof AudioContext === 'undefined' ? null : createEffectMixer(openOutput);
