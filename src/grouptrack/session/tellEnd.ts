import { conf } from '#/core/conf';
import type { GroupEnd, Role } from '#/grouptrack/protocol/events';
import { langStore } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { appState } from '#/platform/system/appState';
import { showAlert } from '#/platform/view/alert';

/** Tells the player, on whatever screen, that the group is over. The owner knows who finalised it. */
export function tellEnd(end: GroupEnd, role: Role): void {
  if (end === 'closed' && role === 'owner') return;
  if (appState.isActive()) {
    show(end);
    return;
  }
  // Asked for in the pocket, an alert may never show.
  const unlisten = appState.onChange((active) => {
    if (!active) return;
    unlisten();
    show(end);
  });
}

function show(end: GroupEnd): void {
  const lang = langStore.get();
  const body = fill(t(lang, `grouptrack.${end}_body`), { h: conf.groupTrack.sessionHours });
  showAlert(t(lang, `grouptrack.${end}_title`), body, [{ text: t(lang, 'common.ok'), style: 'cancel' }]);
}
