import { asText, storedStrictly } from '#/core/stored';
import { random } from '#/platform/system/random';

// Strictly: a read that fails once must not replace the id.
const installId = storedStrictly('halvorex.telemetry.install_id', asText);

/** Tells the reports of one installation apart when nobody is signed in. */
export async function getInstallId(): Promise<string> {
  const id = await installId.update((known) => known ?? random.uuid()).catch(() => null);
  return id ?? random.uuid();
}

export function resetInstallId(): Promise<void> {
  return installId.write(null).catch(() => undefined);
}
