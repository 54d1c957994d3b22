import type { Signal } from './signal';

const HEADER_BYTES = 44;

/** Reads only our own files: one channel of 16-bit samples after a plain header. */
export function fromWav(file: Buffer): Signal {
  const length = (file.length - HEADER_BYTES) / 2;
  return Float32Array.from({ length }, (_, i) => file.readInt16LE(HEADER_BYTES + i * 2) / 0x8000);
}
