import { type HopupConfig, updateHopupConfig } from '#/ballistics/hopupStore';
import { tellOfFailure } from '#/ui/hooks/useWriting';

// Every keystroke is a write of its own.
let telling = false;

/** Changes the hop-up settings, and tells the user when they won't outlast this run. */
export async function changeSettings(patch: Partial<HopupConfig>): Promise<void> {
  const saved = await updateHopupConfig(patch);
  if (saved || telling) return;
  telling = true;
  tellOfFailure(() => {
    telling = false;
  });
}
