import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { themed, tokens } from '#/ui/theme';
import { FormScroll } from './FormScroll';
import { ScreenHead } from './ScreenHead';

export function LogScaffold({ title, children }: { title: string; children: ReactNode }) {
  const insets = useSafeAreaInsets();
  return (
    <FormScroll contentContainerStyle={[s.page, { paddingTop: insets.top + 14, paddingBottom: insets.bottom + 44 }]}>
      <ScreenHead title={title} />
      {children}
    </FormScroll>
  );
}

export function LogState({ loading, empty, emptyText }: { loading: boolean; empty: boolean; emptyText: string }) {
  const lang = useLang();
  if (loading) return <OpsLoader size={48} label={t(lang, 'common.loading')} style={s.loader} />;
  return empty ? <Text style={s.empty}>{emptyText}</Text> : null;
}

const s = themed(() => {
  const { color, font } = tokens;
  return {
    page: { paddingHorizontal: 18 },
    loader: { alignSelf: 'center', marginVertical: 24 },
    empty: {
      marginVertical: 24,
      textAlign: 'center',
      fontFamily: font.body,
      fontSize: 13,
      lineHeight: 19,
      color: color.dim,
    },
  };
});
