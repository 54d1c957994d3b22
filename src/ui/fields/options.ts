/** A choice of the pickers. */
export interface Option {
  value: string;
  label: string;
  /** A short second text that `PickerField` shows and searches. */
  hint?: string;
  /** In capitals. Whoever types one means this choice before any that merely contains it. */
  abbreviations?: string[];
}

/** "sao" finds "São Tomé". */
export const folded = (text: string) =>
  text
    .normalize('NFD')
    .replace(/\p{Mn}/gu, '')
    .toLowerCase();

export function searchOptions(options: Option[], text: string): Option[] {
  const query = folded(text.trim());
  if (!query) return options;
  const isMeant = ({ abbreviations }: Option) => abbreviations?.includes(query.toUpperCase());
  const contains = ({ label, hint }: Option) => folded(label).includes(query) || (hint && folded(hint).includes(query));
  return [...options.filter(isMeant), ...options.filter((option) => !isMeant(option) && contains(option))];
}

export interface PickProps {
  options: Option[];
  value: string;
  onChange: (value: string) => void;
}
