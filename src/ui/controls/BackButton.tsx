/*
 * Draws a back chevron and leaves the navigation to onPress. Screen readers get a translated label
 * in place of the glyph, and useLang supplies the language it is looked up in.
 */
import { Text } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { themed, tokens } from '#/ui/theme';
import { Press } from './Press';

export function BackButton({ onPress }: { onPress: () => void }) {
  const lang = useLang();
  return (
    <Press
      reach={12}
      accessibilityRole="button"
      accessibilityLabel={t(lang, 'tools.chrono_help_back')}
      style={s.box}
      onPress={onPress}
    >
      <Text style={s.chevron}>‹</Text>
    </Press>
  );
}

const s = themed(() => ({
  // Above the title, which would take the touches at its right.
  box: { width: 22, zIndex: 1 },
  chevron: { fontFamily: tokens.font.display, fontSize: 28, color: tokens.color.ink },
}));
