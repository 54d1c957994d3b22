/*
 * Draws a centred message and, if the caller can try again, a button under it. It keeps no state
 * and loads nothing, so the caller decides when it goes.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Props {
  text: string;
  /**
   * Without it the message stands alone.
   */
  onRetry?: () => void;
  /**
   * Applied after the box's own style, so it can replace the vertical margin of 60.
   */
  style?: StyleProp<ViewStyle>;
}

/** Stands in the place of what could not be loaded. */
export function LoadFailed({ text, onRetry, style }: Props) {
  const lang = useLang();
  return (
    <View style={[s.box, style]}>
      <Text style={s.text}>{text}</Text>
      {onRetry && (
        <Press reach={12} accessibilityRole="button" onPress={onRetry}>
          <Text style={s.retry}>{t(lang, 'common.retry')}</Text>
        </Press>
      )}
    </View>
  );
}

const s = themed(() => ({
  box: { alignItems: 'center', gap: 16, marginVertical: 60 },
  text: { ...textStyle.paragraph, textAlign: 'center', color: tokens.color.dim },
  retry: { ...textStyle.value, letterSpacing: 1, color: tokens.color.green },
}));
