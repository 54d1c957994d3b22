/*
 * Draws a bare chevron that goes back through the caller's onPress; the reach of 12 widens touches
 * beyond the narrow box.
 */
import { Text } from 'react-native';
import { Press } from './Press';
import { themed, tokens } from './theme';

export function BackButton({ onPress }: { onPress: () => void }) {
  return (
    <Press reach={12} accessibilityRole="button" accessibilityLabel="Back" style={s.box} onPress={onPress}>
      <Text style={s.chevron}>‹</Text>
    </Press>
  );
}

const s = themed(() => ({
  box: { width: 22 },
  chevron: { fontFamily: tokens.font.display, fontSize: 28, color: tokens.color.ink },
}));
