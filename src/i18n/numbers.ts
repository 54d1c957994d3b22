/** The number at the start of a typed text, with a comma or a point; NaN when there is none. */
export function num(text: string): number {
  const value = Number.parseFloat(text.replace(',', '.'));
  return Number.isFinite(value) ? value : Number.NaN;
}

/** For what can't be less than nothing, such as a speed or a mass. */
export const unsignedNum = (text: string): number => (num(text) < 0 ? Number.NaN : num(text));

/** For a count, in which "12.500" and "12,500" are twelve thousand five hundred. */
export const wholeNum = (text: string): number => Math.round(num(text.replace(/[.,'’\s](?=\d{3}(?!\d))/g, '')));

/** For a field: rounded, and without zeros at the end. */
export const fieldText = (value: number): string => String(Number(value.toFixed(2)));

export function fmt(value: number, digits = 2): string {
  if (!Number.isFinite(value)) return '—';
  const text = value.toFixed(digits);
  return Number(text) === 0 ? text.replace('-', '') : text;
}
