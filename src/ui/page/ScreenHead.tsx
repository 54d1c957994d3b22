import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { BackButton } from '#/ui/controls/BackButton';
import { themed, tokens } from '#/ui/theme';

interface HeadProps {
  title: string;
  subtitle?: string;
  /** Stands at the right end. */
  action?: ReactNode;
}

export function ScreenHead({ title, subtitle, action }: HeadProps) {
  const navigation = useNavigation();
  return (
    <View style={s.head}>
      <BackButton onPress={() => navigation.goBack()} />
      <View style={s.titles}>
        <Text accessibilityRole="header" numberOfLines={1} style={s.title}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={s.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {action}
    </View>
  );
}

const s = themed(() => {
  const { color, font } = tokens;
  return {
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 16 },
    titles: { flex: 1, minWidth: 0 },
    title: { fontFamily: font.display, fontSize: 20, letterSpacing: 1, color: color.fg },
    subtitle: { marginTop: 2, fontFamily: font.mono, fontSize: 10, letterSpacing: 2, color: color.dim },
  };
});
