import { type HopupConfig, updateHopupConfig } from '#/ballistics/hopupStore';
import { logError } from '#/core/diagnostics/log';
import { tellOfFailure } from '#/ui/hooks/useWriting';

// Every keystroke is a write of its own.
let telling = false;

/** Changes the hop-up settings, and tells the user when they won't outlast this run. */
export async function changeSettings(patch: Partial<HopupConfig>): Promise<void> {
  try {
    await updateHopupConfig(patch);
  } catch (error) {
    logError('hopup.setup', error);
    if (telling) return;
    telling = true;
    tellOfFailure(error, () => {
      telling = false;
    });
  }
}
