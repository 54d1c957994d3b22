export const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

/** 0 for no values. */
export const mean = (values: readonly number[]): number =>
  values.reduce((sum, value) => sum + value, 0) / Math.max(values.length, 1);

/** Of an even count, the mean of the two in the middle; 0 for no values. */
export function median(values: readonly number[]): number {
  const sorted = [...values].sort((a, b) => a - b);
  return mean(sorted.slice(Math.floor((sorted.length - 1) / 2), Math.floor(sorted.length / 2) + 1));
}

export const lerp = (from: number, to: number, fraction: number): number => from + (to - from) * fraction;

export const toRad = (deg: number): number => (deg * Math.PI) / 180;
export const toDeg = (rad: number): number => (rad * 180) / Math.PI;

/** Halves go up. */
export const roundTo = (value: number, decimals: number): number => Math.round(value * 10 ** decimals) / 10 ** decimals;

/** At most so many of the items, with the first and the last among them. */
export function evenlySpread<Item>(items: readonly Item[], most: number): Item[] {
  const length = Math.min(items.length, most);
  const placeOf = (i: number) => Math.round((i * (items.length - 1)) / Math.max(1, length - 1));
  return Array.from({ length }, (_, i) => items[placeOf(i)]);
}
