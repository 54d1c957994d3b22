import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import { asFlag, stored } from '#/core/stored';
import type { TextKey } from '#/i18n/t';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import { location } from '#/platform/sensors/location';
import { links } from '#/platform/sharing/links';
import { openBatterySettings, requestBatteryExemption } from './battery';

/** That the user was taken to the exemption, whatever they answered there. */
const storedBatteryAck = stored('grouptrack.battery_acked', asFlag);

/** What a phone's permission still lacks. */
async function findLack(): Promise<TextKey | null> {
  if (!(await backgroundLocation.hasPermission())) return 'grouptrack.req_bg_needed';
  return (await location.isPrecise()) ? null : 'grouptrack.req_exact_needed';
}

/** What sharing from a pocket needs. A browser can't share from there, and needs only the position. */
export function useRequirements(showError: (error: TextKey | null) => void) {
  const [locationGranted, setLocationGranted] = useState(false);
  const [batteryAcked, setBatteryAcked] = useState(false);

  useEffect(() => {
    void storedBatteryAck.read().then((acked) => acked && setBatteryAcked(true));
  }, []);

  useFocusEffect(
    useCallback(() => {
      let focused = true;
      const answer = findLack().catch(() => 'unknown');
      void answer.then((lack) => focused && setLocationGranted(lack === null));
      return () => {
        focused = false;
      };
    }, []),
  );

  async function askForeground(): Promise<boolean> {
    const granted = await location.requestPermission();
    if (!granted) showError('grouptrack.req_fg_needed');
    return granted;
  }

  async function askLocation(): Promise<void> {
    showError(null);
    const hadPermission = await location.hasPermission();
    if (!(await askForeground())) return;
    const isPrecise = await location.isPrecise();
    if (!isPrecise) showError('grouptrack.req_exact_needed');
    // At the next request Android offers the precise location again. Whoever declines it then has only the settings.
    if (!isPrecise && !hadPermission) return;
    if (isPrecise && (await backgroundLocation.requestPermission())) setLocationGranted(true);
    else await links.openAppSettings();
  }

  function askBattery(): void {
    void (batteryAcked ? openBatterySettings() : requestBatteryExemption());
    setBatteryAcked(true);
    void storedBatteryAck.write(true);
  }

  /** At the last moment: the permission may have been taken back since it was shown as granted. */
  async function checkLocation(): Promise<boolean> {
    if (!backgroundLocation.isAvailable) return askForeground();
    const lack = await findLack();
    setLocationGranted(lack === null);
    showError(lack);
    return lack === null;
  }

  return {
    apply: backgroundLocation.isAvailable,
    met: !backgroundLocation.isAvailable || (locationGranted && batteryAcked),
    locationGranted,
    batteryAcked,
    askLocation: () => askLocation().catch((error) => logError('grouptrack.perm.bg', error)),
    askBattery,
    checkLocation,
  };
}

export type Requirements = ReturnType<typeof useRequirements>;
