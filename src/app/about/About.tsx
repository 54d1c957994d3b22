import { useEffect, useState } from 'react';
import { Image, Text, View } from 'react-native';
import { shownVersion } from '#/core/version';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { arEngine } from '#/platform/ar/arEngine';
import { appConfig } from '#/platform/system/appConfig';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { Screen } from '#/ui/page/Screen';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import logo from '../../../assets/brand/logo.png';
import { arSupported, runtimeInfo } from './runtimeInfo';

type Row = [label: string, value: string | undefined];

function Rows({ rows }: { rows: Row[] }) {
  return (
    <View style={styles.list}>
      {rows.map(([label, value], index) => (
        <View key={label} style={[styles.row, index > 0 && styles.divided]}>
          <Text style={styles.label}>{label}</Text>
          <Text style={styles.value}>{value ?? '—'}</Text>
        </View>
      ))}
    </View>
  );
}

export function About() {
  const lang = useLang();
  const [support, setSupport] = useState<boolean | null | 'pending'>('pending');
  useEffect(() => {
    void arSupported().then(setSupport);
  }, []);

  const facts = runtimeInfo();
  const supportText = {
    pending: t(lang, 'about.checking'),
    true: t(lang, 'about.ar_ok'),
    false: t(lang, 'about.ar_none'),
    null: undefined,
  }[`${support}`];
  return (
    <Screen title={t(lang, 'about.title')}>
      <View style={styles.hero}>
        <Image source={logo} style={styles.logo} accessibilityLabel="Halvorex" />
        <Text style={styles.name}>{t(lang, 'about.app_name')}</Text>
        <Text style={styles.tagline}>{t(lang, 'common.app_tagline')}</Text>
      </View>
      <Rows
        rows={[
          [t(lang, 'about.version'), shownVersion],
          [t(lang, 'about.build'), appConfig.build ?? 'dev'],
        ]}
      />
      <SectionHeader label={t(lang, 'about.runtime')} />
      <Rows
        rows={[
          [t(lang, 'about.engine_ar'), facts.arEngine && `${arEngine?.name} ${facts.arEngine}`],
          ['Expo SDK', facts.sdk],
          ['React', facts.ui],
          [t(lang, 'about.os'), facts.os],
          [t(lang, 'about.abi'), facts.abi],
          [t(lang, 'about.ar_support'), supportText],
        ]}
      />
      <Text style={styles.description}>{t(lang, 'about.desc')}</Text>
    </Screen>
  );
}

const styles = themed(() => ({
  hero: { alignItems: 'center', paddingVertical: 20 },
  logo: { width: 96, height: 96 },
  name: { marginTop: 10, color: tokens.color.fg, fontFamily: tokens.font.display, fontSize: 24, fontWeight: '700' },
  tagline: { marginTop: 4, color: tokens.color.green, ...textStyle.caption, letterSpacing: 2 },
  list: {
    borderWidth: 1,
    borderColor: tokens.color.borderSoft,
    borderRadius: tokens.radius.md,
    backgroundColor: tokens.color.panel,
  },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, paddingHorizontal: 14, paddingVertical: 12 },
  divided: { borderTopWidth: 1, borderTopColor: tokens.color.borderSoft },
  label: { color: tokens.color.dim, ...textStyle.detail },
  value: { flexShrink: 1, textAlign: 'right', color: tokens.color.ink, ...textStyle.detail },
  description: { marginTop: 20, color: tokens.color.dim, fontSize: 13, lineHeight: 20 },
}));
