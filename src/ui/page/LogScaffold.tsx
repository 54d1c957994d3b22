import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Page } from './Page';

export function LogScaffold({ title, children }: { title: string; children: ReactNode }) {
  return (
    <Page layout="form" title={title}>
      {children}
    </Page>
  );
}

export function LogState({ loading, empty, emptyText }: { loading: boolean; empty: boolean; emptyText: string }) {
  const lang = useLang();
  if (loading) return <OpsLoader size={48} label={t(lang, 'common.loading')} style={s.loader} />;
  return empty ? <Text style={s.empty}>{emptyText}</Text> : null;
}

const s = themed(() => {
  const { color } = tokens;
  return {
    loader: { alignSelf: 'center', marginVertical: 24 },
    empty: { marginVertical: 24, textAlign: 'center', ...textStyle.note, lineHeight: 19, color: color.dim },
  };
});
