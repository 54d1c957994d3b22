import { CELLS, CODES, isWhite } from './dictionary';

const PNG_SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a];
const ONE_BIT_GREY = [1, 0, 0, 0, 0];
const ZLIB_HEADER = [0x78, 0x01];
const MAX_SIZE_PX = 4096;

const CRC_TABLE = Int32Array.from({ length: 256 }, (_, byte) => {
  let crc = byte;
  for (let bit = 0; bit < 8; bit++) crc = crc & 1 ? 0xedb88320 ^ (crc >>> 1) : crc >>> 1;
  return crc;
});

const bigEndian = (value: number) => [24, 16, 8, 0].map((shift) => (value >>> shift) & 0xff);
const crc32 = (bytes: number[]) => ~bytes.reduce((crc, byte) => CRC_TABLE[(crc ^ byte) & 0xff] ^ (crc >>> 8), -1);

function adler32(bytes: number[]): number {
  let low = 1;
  let high = 0;
  for (const byte of bytes) {
    low = (low + byte) % 65521;
    high = (high + low) % 65521;
  }
  return (high << 16) | low;
}

function chunk(type: string, data: number[]): number[] {
  const body = [...type].map((letter) => letter.charCodeAt(0)).concat(data);
  return bigEndian(data.length).concat(body, bigEndian(crc32(body)));
}

/** At one bit a pixel there is no need to compress: each line is stored as a block of its own. */
function zlibStored(lines: number[][]): number[] {
  const blocks = lines.flatMap((line, index) => {
    const length = [line.length & 0xff, line.length >> 8];
    return [index === lines.length - 1 ? 1 : 0, ...length, ...length.map((byte) => byte ^ 0xff), ...line];
  });
  return ZLIB_HEADER.concat(blocks, bigEndian(adler32(lines.flat())));
}

/** The marker as a PNG in base64. No canvas is involved, so printing a sheet never waits for the vision page. */
export function generate(id: number, sizePx: number): string {
  const code = CODES[id];
  if (code === undefined) throw new RangeError(`There is no marker ${id}`);
  if (!Number.isInteger(sizePx) || sizePx < CELLS || sizePx > MAX_SIZE_PX) {
    throw new RangeError(`A marker can't be ${sizePx} px wide`);
  }
  const cellAt = (pixel: number) => Math.floor(((pixel + 0.5) * CELLS) / sizePx);
  const linesOfCells = Array.from({ length: CELLS }, (_, row) => {
    // The first byte says that the line is not filtered.
    const line = new Array<number>(1 + Math.ceil(sizePx / 8)).fill(0);
    for (let x = 0; x < sizePx; x++) if (isWhite(code, cellAt(x), row)) line[1 + (x >> 3)] |= 0x80 >> (x & 7);
    return line;
  });
  const lines = Array.from({ length: sizePx }, (_, y) => linesOfCells[cellAt(y)]);
  const png = PNG_SIGNATURE.concat(
    chunk('IHDR', [...bigEndian(sizePx), ...bigEndian(sizePx), ...ONE_BIT_GREY]),
    chunk('IDAT', zlibStored(lines)),
    chunk('IEND', []),
  );
  return btoa(png.map((byte) => String.fromCharCode(byte)).join(''));
}
