import { useEffect } from 'react';
import { useSession } from '#/account/session';
import { addNotificationListeners, consumeInitialNotification, registerForPush } from './push';

/**
 * Runs push for the signed-in user. It stands beside the navigation: the session begins during the splash, which lasts
 * as long as a tap waits for its screen.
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
  return null;
}
