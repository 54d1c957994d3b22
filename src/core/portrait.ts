import { orientation } from '#/platform/view/orientation';
import { logError } from './diagnostics/log';

export async function lockAppPortrait(): Promise<void> {
  try {
    await orientation?.lockPortrait();
  } catch (error) {
    logError('app.orientation.lock', error);
  }
}
