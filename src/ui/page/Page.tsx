import type { ComponentProps, ReactNode } from 'react';
import { View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { themed, tokens } from '#/ui/theme';
import { ScreenHead } from './ScreenHead';

interface Props extends ComponentProps<typeof ScreenHead> {
  loading?: boolean;
  children: ReactNode;
}

/** A screen whose head stays in place while the rest scrolls. */
export function Page({ loading = false, children, ...head }: Props) {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  return (
    <View style={[s.screen, { paddingTop: insets.top + 14 }]}>
      <View style={s.inset}>
        <ScreenHead {...head} />
      </View>
      {loading ? (
        <OpsLoader size={56} label={t(lang, 'common.loading')} style={s.loader} />
      ) : (
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[s.inset, { paddingBottom: insets.bottom + 44 }]}
        >
          {children}
        </ScrollView>
      )}
    </View>
  );
}

const s = themed(() => ({
  screen: { flex: 1, backgroundColor: tokens.color.bg },
  inset: { paddingHorizontal: 18 },
  loader: { alignSelf: 'center', marginTop: 80 },
}));
