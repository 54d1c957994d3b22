import { useEffect } from 'react';
import { useSession } from '#/account/session';
import { onOnlineChange } from '#/core/online';
import { appState } from '#/platform/system/appState';
import { addNotificationListeners, consumeInitialNotification, registerForPush, repeatDeregistrations } from './push';

/**
 * Runs push for the signed-in user, and ends it for who signed out without signal. It stands beside the navigation: the
 * session begins during the splash, which lasts as long as a tap waits for its screen.
 */
export function PushHookup() {
  const { user } = useSession();
  useEffect(() => {
    if (!user) return;
    void registerForPush();
    // The sign-in form closes first. Under the tap's screen it would stay open.
    const timer = setTimeout(consumeInitialNotification);
    const stopListening = addNotificationListeners();
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [user]);
  useEffect(() => {
    const repeatIf = (wanted: boolean) => void (wanted && repeatDeregistrations());
    repeatIf(true);
    const stops = [onOnlineChange(repeatIf), appState.onChange(repeatIf)];
    return () => {
      for (const stop of stops) stop();
    };
  }, []);
  return null;
}
