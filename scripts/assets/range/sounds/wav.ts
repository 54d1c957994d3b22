/** One channel of 16-bit samples. */
import { RATE, type Signal } from './signal';

const HEADER_BYTES = 44;
const FULL_SCALE = 32767;

export function toWav(signal: Signal): Buffer {
  const file = Buffer.alloc(HEADER_BYTES + signal.length * 2);
  const format = { bytes: 16, pcm: 1, channels: 1, bytesPerSample: 2 };
  file.write('RIFF', 0);
  file.writeUInt32LE(file.length - 8, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(format.bytes, 16);
  file.writeUInt16LE(format.pcm, 20);
  file.writeUInt16LE(format.channels, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * format.bytesPerSample, 28);
  file.writeUInt16LE(format.bytesPerSample, 32);
  file.writeUInt16LE(format.bytesPerSample * 8, 34);
  file.write('data', 36);
  file.writeUInt32LE(file.length - HEADER_BYTES, 40);
  for (const [i, sample] of signal.entries()) file.writeInt16LE(Math.round(sample * FULL_SCALE), HEADER_BYTES + i * 2);
  return file;
}

/** Reads only what `toWav` wrote. */
export function fromWav(file: Buffer): Signal {
  const length = (file.length - HEADER_BYTES) / 2;
  return Float32Array.from({ length }, (_, i) => file.readInt16LE(HEADER_BYTES + i * 2) / FULL_SCALE);
}
