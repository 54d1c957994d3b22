export const two = (value: number) => String(value).padStart(2, '0');

/** The local day of a stored time, "dd/mm/yyyy". A text that names only a day means that day wherever it is read. */
export function fmtDate(text: string | null | undefined): string {
  if (!text) return '—';
  const date = new Date(/^\d{4}-\d{2}-\d{2}$/.test(text) ? `${text}T00:00` : text);
  if (Number.isNaN(date.getTime())) return '—';
  return `${two(date.getDate())}/${two(date.getMonth() + 1)}/${date.getFullYear()}`;
}

export function fmtDateTime(iso: string | null | undefined, separator = '· '): string | null {
  const date = new Date(iso || Number.NaN);
  if (Number.isNaN(date.getTime())) return null;
  const day = `${two(date.getDate())}/${two(date.getMonth() + 1)}`;
  return `${day} ${separator}${two(date.getHours())}:${two(date.getMinutes())}`;
}
