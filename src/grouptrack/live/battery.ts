import { logError } from '#/core/diagnostics/log';
import { batterySaver } from '#/platform/system/batterySaver';

export const openBatterySettings = (): Promise<void> =>
  batterySaver.openSettings().catch((error) => logError('grouptrack.battery.settings', error));

export async function requestBatteryExemption(): Promise<void> {
  const asked = await batterySaver.askForExemption().catch((error) => logError('grouptrack.battery.intent', error));
  if (!asked) await openBatterySettings();
}
