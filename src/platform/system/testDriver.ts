/** Hands `tools` to the program that runs the app without a phone. On a phone nobody waits for them. */
export function exposeToDriver(tools: Record<string, unknown>): void {
  const { halvorexDriver } = globalThis as { halvorexDriver?: object };
  if (halvorexDriver) Object.assign(halvorexDriver, tools);
}
