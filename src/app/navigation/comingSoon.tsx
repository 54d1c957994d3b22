import type { ComponentProps, ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { ComingSoonCard } from '#/ui/display/ComingSoonCard';
import { Screen } from '#/ui/page/Screen';
import { ToolScaffold } from '#/ui/page/ToolScaffold';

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

/** The same for a route of the stack, which needs a way back. */
export function comingSoonRoute(title: TextKey, icon: Icon): ComponentType {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each route, while the module loads
  return function ComingSoonRoute() {
    const lang = useLang();
    return (
      <ToolScaffold title={t(lang, title)} scroll={false}>
        <View style={styles.inset}>
          <ComingSoonCard icon={icon} />
        </View>
      </ToolScaffold>
    );
  };
}

const styles = StyleSheet.create({ inset: { flex: 1, paddingHorizontal: 18 } });
