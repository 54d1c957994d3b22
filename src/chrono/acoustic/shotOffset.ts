import { conf } from '#/core/conf';
import { stored } from '#/core/stored';

const shotOffset = stored<number>('halvorex.chrono.shotOffsetMs', {
  parse: (text) =>
    text !== null && Number.isFinite(Number(text)) ? Number(text) : conf.chronograph.shotAnchorOffsetMs,
  format: String,
});

/** What is taken off every heard delay on this device. */
export const getShotOffsetMs = (): Promise<number> => shotOffset.read();

export async function setShotOffsetMs(ms: number): Promise<void> {
  if (Number.isFinite(ms)) await shotOffset.write(ms);
}
