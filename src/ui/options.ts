/** A choice of the pickers. */
export interface Option {
  value: string;
  label: string;
  /** A short second text that `PickerField` shows and searches. */
  hint?: string;
}

export function searchOptions(options: Option[], text: string): Option[] {
  const query = text.trim().toLowerCase();
  if (!query) return options;
  return options.filter(
    ({ label, hint }) => label.toLowerCase().includes(query) || hint?.toLowerCase().includes(query),
  );
}
