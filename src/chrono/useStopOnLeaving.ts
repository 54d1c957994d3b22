import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { appState } from '#/platform/system/appState';
import { useStable } from '#/ui/hooks/useStable';

/**
 * Ends the listening when another screen covers this one, when the app leaves the front, and when another replica is
 * picked, whose shots the old one's signature and offset don't fit.
 */
export function useStopOnLeaving(stop: () => void, running: boolean, replicaId: string) {
  const stopNow = useStable(stop);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of replica has to run the clean-up
  useFocusEffect(useCallback(() => stopNow, [stopNow, replicaId]));

  // Only once running: Android's permission prompt takes the app out of the front too.
  useEffect(() => (running ? appState.onChange((active) => active || stopNow()) : undefined), [running, stopNow]);
}
