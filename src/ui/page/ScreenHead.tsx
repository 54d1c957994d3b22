import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { BackButton } from '#/ui/controls/BackButton';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export interface HeadProps {
  title: string;
  subtitle?: string;
  /** Stands at the right end. */
  action?: ReactNode;
  /** In place of leaving the screen. */
  onBack?: () => void;
}

/** The head of a `Page`. A `roomy` one keeps more distance, and lets a long title wrap. */
export function ScreenHead({ title, subtitle, action, onBack, roomy }: HeadProps & { roomy?: boolean }) {
  const navigation = useNavigation();
  return (
    <View style={[s.head, roomy && s.roomy]}>
      <BackButton onPress={onBack ?? (() => navigation.goBack())} />
      <View style={s.titles}>
        <Text accessibilityRole="header" numberOfLines={roomy ? undefined : 1} style={s.title}>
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
  const { color } = tokens;
  return {
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 16 },
    roomy: { marginBottom: 24 },
    titles: { flex: 1, minWidth: 0 },
    title: { ...textStyle.title, letterSpacing: 1, color: color.fg },
    subtitle: { marginTop: 2, ...textStyle.caption, letterSpacing: 2, color: color.dim },
  };
});
