/*
 * Loads the preferences on mount and keeps them beside the flags whose saving failed. A change
 * goes to the screen first and then to the server, and the outcome only moves its flag in or out
 * of unsaved, which failed and retry read.
 */
import { useCallback, useEffect, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import { getNotifPrefs, type NotifPrefs, updateNotifPrefs } from './prefsApi';

interface Flag {
  section: keyof NotifPrefs;
  name: string;
}

const LOG_TYPES = { channels: 'notifprefs.channel', topics: 'notifprefs.topic' };

/** The server's preferences. A change shows at once and stays, also when the server did not get it. */
export function usePrefs() {
  const [prefs, setPrefs] = useState<NotifPrefs | null>(null);
  const [loadFailed, setLoadFailed] = useState(false);
  const [unsaved, setUnsaved] = useState<Flag[]>([]);

  const load = useCallback(async () => {
    try {
      setPrefs((await getNotifPrefs()).preferences);
      setLoadFailed(false);
    } catch (error) {
      logError('notifprefs.load', error);
      setLoadFailed(true);
    }
  }, []);
  useEffect(() => void load(), [load]);

  async function save({ section, name }: Flag, value: boolean) {
    // The name alone identifies a flag here, so a channel and a topic must never share one.
    const others = (flags: Flag[]) => flags.filter((flag) => flag.name !== name);
    try {
      await updateNotifPrefs({ [section]: { [name]: value } });
      setUnsaved(others);
    } catch (error) {
      logError(LOG_TYPES[section], error);
      setUnsaved((flags) => [...others(flags), { section, name }]);
    }
  }

  return {
    prefs,
    failed: loadFailed || unsaved.length > 0,
    // Sends the values shown now, not those that failed: a push flag that failed as true and was
    // since switched off goes out as false.
    retry: () => (prefs ? Promise.all(unsaved.map((flag) => save(flag, prefs[flag.section][flag.name]))) : load()),
    change(section: Flag['section'], name: string, value: boolean) {
      setPrefs((now) => now && { ...now, [section]: { ...now[section], [name]: value } });
      void save({ section, name }, value);
    },
  };
}
