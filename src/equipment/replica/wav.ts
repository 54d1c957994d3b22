const HEADER_BYTES = 44;

/** A mono file of 16-bit PCM. Samples reach from −1 to 1. */
export function samplesToWav(samples: readonly number[], rateHz: number): Uint8Array {
  const dataBytes = 2 * samples.length;
  const file = new DataView(new ArrayBuffer(HEADER_BYTES + dataBytes));
  const id = (at: number, text: string) => {
    for (let i = 0; i < text.length; i++) file.setUint8(at + i, text.charCodeAt(i));
  };
  id(0, 'RIFF');
  file.setUint32(4, HEADER_BYTES - 8 + dataBytes, true);
  id(8, 'WAVE');
  id(12, 'fmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, rateHz, true);
  file.setUint32(28, 2 * rateHz, true);
  file.setUint16(32, 2, true);
  file.setUint16(34, 16, true);
  id(36, 'data');
  file.setUint32(40, dataBytes, true);
  samples.forEach((sample, i) => {
    const level = Math.min(1, Math.max(-1, sample));
    file.setInt16(HEADER_BYTES + 2 * i, level * (level < 0 ? 0x8000 : 0x7fff), true);
  });
  return new Uint8Array(file.buffer);
}
