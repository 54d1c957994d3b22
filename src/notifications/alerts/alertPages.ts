const MAX_DOTS = 5;

/** `page` counts on without end in both directions; this is the alert that it stands for. */
export const alertIndex = (page: number, count: number): number => (count === 0 ? 0 : ((page % count) + count) % count);

/** The alerts that get a dot, and how many are left without one. */
export function pageDots(index: number, count: number): { dots: number[]; rest: number } {
  const first = Math.min(Math.max(0, index - (MAX_DOTS - 1)), Math.max(0, count - MAX_DOTS));
  const shown = Math.min(count, MAX_DOTS);
  return { dots: Array.from({ length: shown }, (_, offset) => first + offset), rest: count - shown };
}
