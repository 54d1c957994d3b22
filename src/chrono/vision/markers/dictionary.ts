/** DICT_4X4_50. Row by row from the top left, highest bit first; a set bit is a white cell. */
export const CODES = [
  0xb532, 0x0f9a, 0x332d, 0x9946, 0x549e, 0x79cd, 0x9e2e, 0xc4f2, 0xfeda, 0xcf56, 0xf991, 0x11a7, 0x0eb7, 0x2a0f,
  0x24b1, 0x263e, 0x4665, 0x6600, 0x6c5e, 0x76af, 0x868b, 0xb02b, 0xccd5, 0xdd82, 0xfe47, 0x9471, 0xace4, 0xa554,
  0x2123, 0x346f, 0x4415, 0x57b2, 0x9ecf, 0xf0cb, 0x08ae, 0x0929, 0x1875, 0x04ff, 0x0df6, 0x1c5a, 0x1718, 0x2a28,
  0x328c, 0x38b2, 0x24e8, 0x2eeb, 0x2d3f, 0x4b64, 0x502e, 0x5013,
];

/** Cells along a side: four of the code and the black border. */
export const CELLS = 6;

export const isBorder = (column: number, row: number) => Math.min(column, row) < 1 || Math.max(column, row) > CELLS - 2;

/** The paper round a marker counts as white. */
export function isWhite(code: number, column: number, row: number): boolean {
  if (Math.min(column, row) < 0 || Math.max(column, row) >= CELLS) return true;
  return !isBorder(column, row) && ((code >> (15 - 4 * (row - 1) - (column - 1))) & 1) === 1;
}
