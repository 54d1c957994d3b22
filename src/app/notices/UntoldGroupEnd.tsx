import { useEffect } from 'react';
import { logAs } from '#/core/diagnostics/log';
import { asText, stored } from '#/core/stored';
import { UNTOLD_END } from '#/grouptrack/session/activeGroup';
import { appState } from '#/platform/system/appState';

const tell = () =>
  stored(UNTOLD_END, asText)
    .read()
    .then(async (end) => end && (await import('#/grouptrack/screens')).tellUntoldEnd())
    .catch(logAs('grouptrack.untold_end'));

/** Mounted once the language is known. */
export function UntoldGroupEnd() {
  useEffect(() => {
    void tell();
    return appState.onChange((active) => active && void tell());
  }, []);
  return null;
}
