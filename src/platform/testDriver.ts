/** Only a browser can be driven from outside. */
export function exposeToDriver(_tools: Record<string, unknown>): void {}
