import type { ComponentProps, ComponentType } from 'react';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { ComingSoonCard } from '#/ui/display/ComingSoonCard';
import { Screen } from '#/ui/page/Screen';

type Icon = ComponentProps<typeof ComingSoonCard>['icon'];

/** The screen of a tab that has no content yet. */
export function makeComingSoon(title: TextKey, subtitle: TextKey, icon: Icon): ComponentType {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each route, while the module loads
  return function ComingSoonScreen() {
    const lang = useLang();
    return (
      <Screen title={t(lang, title)} subtitle={t(lang, subtitle)} scroll={false}>
        <ComingSoonCard icon={icon} />
      </Screen>
    );
  };
}
