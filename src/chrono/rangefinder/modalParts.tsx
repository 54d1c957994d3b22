import { Text, View } from 'react-native';
import { fmt } from '#/i18n/numbers';
import { FitText } from '#/platform/view/fitText';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function Hint({ text }: { text: string }) {
  return <Text style={s.hint}>{text}</Text>;
}

/** How the last press went: amber, or green for `good` news. */
export function Message({ text, good = false }: { text: string; good?: boolean }) {
  return (
    <Text accessibilityRole="alert" style={[s.message, good && s.good]}>
      {text}
    </Text>
  );
}

interface DistanceResultProps {
  metres: number;
  useLabel: string;
  onUse: () => void;
}

export function DistanceResult({ metres, useLabel, onUse }: DistanceResultProps) {
  return (
    <View style={s.result}>
      <Text accessibilityLiveRegion="polite" style={s.distance}>{`${fmt(metres, 2)} m`}</Text>
      <Button label={useLabel} size="sm" style={s.use} onPress={onUse} />
    </View>
  );
}

interface TextButtonProps {
  label: string;
  disabled?: boolean;
  danger?: boolean;
  onPress: () => void;
}

export function TextButton({ label, disabled = false, danger = false, onPress }: TextButtonProps) {
  return (
    <Press reach={6} accessibilityRole="button" disabled={disabled} style={s.textButton} onPress={onPress}>
      <FitText style={[s.link, danger && s.danger, disabled && s.disabled]}>{label}</FitText>
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    hint: { ...textStyle.note, lineHeight: 18, color: color.dim },
    message: { ...textStyle.note, textAlign: 'center', color: color.amber },
    good: { color: color.green },
    result: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 12,
      paddingVertical: 8,
      paddingHorizontal: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    distance: { fontFamily: font.display, fontSize: 28, color: color.green },
    use: { flexShrink: 1, minWidth: 96 },
    textButton: { minHeight: 32, justifyContent: 'center' },
    link: { ...textStyle.detail, textAlign: 'center', textDecorationLine: 'underline', color: color.dim },
    danger: { color: color.dangerInk },
    disabled: { opacity: 0.45 },
  };
});
