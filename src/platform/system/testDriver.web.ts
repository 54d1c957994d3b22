/** Hands `tools` to a program that drives the browser, as `window.halvorex`. A person's browser never gets them. */
export function exposeToDriver(tools: Record<string, unknown>): void {
  if (!navigator.webdriver) return;
  const { halvorex } = window as { halvorex?: object };
  Object.assign(window, { halvorex: { ...halvorex, ...tools } });
}
