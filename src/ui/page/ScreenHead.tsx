import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { FitText } from '#/platform/view/fitText';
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

/** The head of a `Page`. A `roomy` one keeps more distance, and gives a long title more lines. */
export function ScreenHead({ title, subtitle, action, onBack, roomy }: HeadProps & { roomy?: boolean }) {
  const navigation = useNavigation();
  return (
    <View style={[s.head, roomy && s.roomy]}>
      <BackButton onPress={onBack ?? (() => navigation.goBack())} />
      <View style={s.titles}>
        <FitText numberOfLines={roomy ? 4 : 2} accessibilityRole="header" style={s.title}>
          {title}
        </FitText>
        {subtitle ? (
          <FitText numberOfLines={2} style={s.subtitle}>
            {subtitle}
          </FitText>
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
