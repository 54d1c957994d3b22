import { orientation } from '#/platform/orientation';
import { logError } from './log';

export async function lockAppPortrait(): Promise<void> {
  try {
    await orientation?.lockPortrait();
  } catch (error) {
    logError('app.orientation.lock', error);
  }
}
