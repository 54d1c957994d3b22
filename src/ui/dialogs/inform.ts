import { langStore } from '#/i18n/current';
import { t } from '#/i18n/t';
import { showAlert } from '#/platform/view/alert';

/** An alert that asks nothing. Left to itself, its button would read "OK" in every language. */
export function inform(title: string, message?: string): void {
  showAlert(title, message, [{ text: t(langStore.get(), 'common.ok') }]);
}
