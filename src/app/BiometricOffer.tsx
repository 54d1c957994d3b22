import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { useSession } from '#/account/session';
import { t } from '#/i18n/t';
import { Button } from '#/ui/Button';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

function Fingerprint() {
  const arc = (radius: number) => `M ${50 - radius} 58 V 50 A ${radius} ${radius} 0 0 1 ${50 + radius} 50 V 58`;
  return (
    <Svg width={120} height={120} viewBox="0 0 100 100" accessibilityElementsHidden>
      <Circle cx={50} cy={50} r={46} fill="none" stroke={tokens.color.green} strokeWidth={2.5} />
      {[28, 19, 10].map((radius, index) => (
        <Path
          key={radius}
          d={arc(radius)}
          fill="none"
          stroke={tokens.color.green}
          strokeWidth={4}
          strokeLinecap="round"
          opacity={0.9 - index * 0.25}
        />
      ))}
    </Svg>
  );
}

export function BiometricOffer() {
  useThemeVersion();
  const { lang, resolveBioOffer } = useSession();
  const [busy, setBusy] = useState(false);
  const answer = (accept: boolean) => {
    setBusy(true);
    void resolveBioOffer(accept);
  };
  return (
    <View style={styles.root}>
      <Fingerprint />
      <Text style={styles.title} accessibilityRole="header">
        {t(lang, 'common.bio_offer_title')}
      </Text>
      <Text style={styles.body}>{t(lang, 'common.bio_offer_body')}</Text>
      <Button
        label={t(lang, 'common.bio_offer_enable')}
        onPress={() => answer(true)}
        disabled={busy}
        style={[styles.enable, busy && styles.busy]}
      />
      <Pressable accessibilityRole="button" disabled={busy} hitSlop={12} onPress={() => answer(false)}>
        <Text style={styles.skip}>{t(lang, 'common.bio_offer_skip')}</Text>
      </Pressable>
    </View>
  );
}

const styles = themed(() => ({
  root: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 28, backgroundColor: tokens.color.bg },
  title: { marginTop: 26, color: tokens.color.fg, fontFamily: tokens.font.display, fontSize: 20, letterSpacing: 2 },
  body: {
    marginVertical: 14,
    maxWidth: 320,
    textAlign: 'center',
    color: tokens.color.dim,
    fontSize: 14,
    lineHeight: 21,
  },
  enable: { alignSelf: 'stretch', marginTop: 10 },
  busy: { opacity: 0.5 },
  skip: { marginTop: 22, color: tokens.color.dim, fontFamily: tokens.font.mono, fontSize: 13 },
}));
