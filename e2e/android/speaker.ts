/** The file of each short effect that was started. */
export const playedEffects: string[] = [];

/** A player of expo-audio. It never gets anywhere in its sound. */
export class AudioPlayer {
  currentTime = 0;
  play() {}
  pause() {}
  async seekTo() {}
  replace() {}
  remove() {}
  release() {}
  addListener() {
    return { remove() {} };
  }
}

const param = () => ({
  value: 1,
  defaultValue: 1,
  setValueAtTime() {},
  checkCurveExclusion: () => ({ status: 'success' }),
});
const node = () => ({ numberOfInputs: 1, numberOfOutputs: 1, connect() {}, disconnect() {} });

function createBufferSource() {
  let file = '';
  return {
    ...node(),
    detune: param(),
    playbackRate: param(),
    setBuffer(buffer: { file: string }) {
      file = buffer.file;
    },
    start: () => void playedEffects.push(file),
  };
}

function createAudioContext() {
  const context = {
    sampleRate: 48_000,
    state: 'suspended',
    destination: node(),
    createBufferSource,
    createGain: () => ({ ...node(), gain: param() }),
    async resume() {
      context.state = 'running';
    },
    async suspend() {
      context.state = 'suspended';
    },
  };
  return context;
}

/** What the native side of react-native-audio-api adds to the global object. */
export const audioEngine = {
  createAudioContext,
  createAudioDecoder: () => ({ decodeWithFilePath: async (file: string) => ({ file, getChannelData() {} }) }),
  AudioEventEmitter: { addAudioEventListener: () => '1', removeAudioEventListener() {} },
};
