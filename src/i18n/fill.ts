/** "{name}" everywhere; the sign-in texts have three of their own, and any other colon is punctuation. */
const PLACEHOLDER = /\{(\w+)\}|:(email|sec|min)\b/g;

/** Puts values into a text's placeholders. Values go in as they are; a placeholder without one stays. */
export function fill(text: string, values: Readonly<Record<string, string | number>>): string {
  return text.replace(PLACEHOLDER, (placeholder, inBraces?: string, afterColon?: string) => {
    const name = inBraces ?? afterColon ?? '';
    return Object.hasOwn(values, name) ? String(values[name]) : placeholder;
  });
}
