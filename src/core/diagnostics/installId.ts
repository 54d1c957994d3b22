import { runExclusive } from '#/core/exclusive';
import { secureStorage } from '#/platform/storage/secureStorage';
import { random } from '#/platform/system/random';

const KEY = 'halvorex.telemetry.install_id';

/** Tells the reports of one installation apart when nobody is signed in. */
export function getInstallId(): Promise<string> {
  return runExclusive(KEY, async () => {
    try {
      const stored = await secureStorage.get(KEY);
      if (stored) return stored;
      const id = random.uuid();
      await secureStorage.set(KEY, id);
      return id;
    } catch {
      return random.uuid();
    }
  });
}

export function resetInstallId(): Promise<void> {
  return runExclusive(KEY, () => secureStorage.remove(KEY).catch(() => undefined));
}
