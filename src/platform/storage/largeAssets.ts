/** They are part of the installed app. */
export async function keepLargeAssets(): Promise<void> {}
