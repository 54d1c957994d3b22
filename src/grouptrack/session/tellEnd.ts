import { conf } from '#/core/conf';
import { asOneOf, stored } from '#/core/stored';
import type { GroupEnd, Role } from '#/grouptrack/protocol/events';
import { langStore } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { appState } from '#/platform/system/appState';
import { showAlert } from '#/platform/view/alert';
import { UNTOLD_END } from './activeGroup';

const untoldEnd = stored(UNTOLD_END, asOneOf(['kicked', 'closed', 'expired'], null));

/** Tells the player, on whatever screen, that the group is over. The owner knows who finalised it. */
export function tellEnd(end: GroupEnd, role: Role): void {
  if (end === 'closed' && role === 'owner') return;
  if (appState.isActive()) show(end);
  // Asked for in the pocket, an alert may never show. And an app that Android started for the task alone ends with it, or
  // does not know its player's language yet.
  else void untoldEnd.write(end);
}

/** What ended in the pocket, perhaps in an earlier run of the app. */
export async function tellUntoldEnd(): Promise<void> {
  const end = await untoldEnd.read();
  if (!end) return;
  await untoldEnd.write(null);
  show(end);
}

function show(end: GroupEnd): void {
  const lang = langStore.get();
  const body = fill(t(lang, `grouptrack.${end}_body`), { h: conf.groupTrack.sessionHours });
  showAlert(t(lang, `grouptrack.${end}_title`), body, [{ text: t(lang, 'common.ok'), style: 'cancel' }]);
}
