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
      const answer = backgroundLocation.hasPermission().catch(() => false);
      void answer.then((granted) => focused && setLocationGranted(granted));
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
    if (!(await askForeground())) return;
    if (await backgroundLocation.requestPermission()) setLocationGranted(true);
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
    const granted = await backgroundLocation.hasPermission();
    setLocationGranted(granted);
    if (!granted) showError('grouptrack.req_bg_needed');
    return granted;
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
