import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/** Stands in the place of what could not be loaded. */
export function LoadFailed({ text, onRetry }: { text: string; onRetry?: () => void }) {
  const lang = useLang();
  return (
    <View style={s.box}>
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
