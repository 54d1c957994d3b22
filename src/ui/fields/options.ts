/** A choice of the pickers. */
export interface Option {
  value: string;
  label: string;
  /** A short second text that `PickerField` shows and searches. */
  hint?: string;
}

/** "sao" finds "São Tomé". */
const folded = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{Mn}/gu, '')
    .toLowerCase();

export function searchOptions(options: Option[], text: string): Option[] {
  const query = folded(text.trim());
  if (!query) return options;
  return options.filter(({ label, hint }) => folded(label).includes(query) || (hint && folded(hint).includes(query)));
}

export interface PickProps {
  options: Option[];
  value: string;
  onChange: (value: string) => void;
}
