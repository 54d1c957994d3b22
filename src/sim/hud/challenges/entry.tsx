/** What the launcher's cards and rows are made of. */
import type { ReactNode } from 'react';
import { Pressable, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface EntryProps {
  /** The colour of a strip along its left edge. */
  strip?: string;
  /**
   * Turns off presses as well as dimming the card.
   */
  locked?: boolean;
  /**
   * Laid over the shared card style, but under the locked and pressed styles, which win where they
   * set the same property.
   */
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
  children: ReactNode;
}

/**
 * The strip is placed absolutely, so it does not push the children aside, and the card's hidden
 * overflow clips it to the rounded corners. A strip left undefined draws nothing.
 */
export function Entry({ strip, locked, style, onPress, children }: EntryProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={locked}
      style={({ pressed }) => [entry.card, style, locked && s.locked, pressed && s.pressed]}
      onPress={onPress}
    >
      {strip !== undefined && <View style={[s.strip, { backgroundColor: strip }]} />}
      {children}
    </Pressable>
  );
}

/** Nothing without a text. */
export function Chip({ text, amber }: { text: string; amber?: boolean }) {
  // An empty string would otherwise leave a small bordered box with nothing in it.
  if (!text) return null;
  return (
    <View style={[entry.chip, amber && s.amberChip]}>
      <Text style={[entry.chipText, amber && s.amberText]}>{text}</Text>
    </View>
  );
}

/**
 * Exported because some cards need the look without Entry. PackCard puts card on a plain View,
 * since just its header row may react to a press and the buttons below have presses of their own.
 */
export const entry = themed(() => {
  // In a row, middle takes the width that its neighbours leave. name may shrink and stars may not,
  // so a narrow screen squeezes the name or the bar before the star count.
  const { color, radius } = tokens;
  return {
    card: {
      overflow: 'hidden',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.md,
    },
    row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    middle: { flex: 1, gap: 6 },
    iconBox: {
      width: 48,
      height: 48,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: alpha(color.green, 0.08),
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    name: { flexShrink: 1, ...textStyle.heading, fontWeight: '700', letterSpacing: 1, color: color.fg },
    detail: { ...textStyle.label, color: color.dim },
    stars: { flexShrink: 0, ...textStyle.detail, fontWeight: '700', color: color.amber },
    chevron: { ...textStyle.headline, color: color.dim },
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingHorizontal: 5,
      paddingVertical: 2,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.xs,
    },
    chipText: { ...textStyle.caption, color: color.dim },
  };
});

/**
 * Pinned at top and bottom, the strip follows the height of the card, whatever its content. The
 * locked and pressed opacities do not compete, because a locked card is disabled.
 */
const s = themed(() => ({
  strip: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 3 },
  locked: { opacity: 0.72, borderColor: tokens.color.borderSoft },
  pressed: { opacity: 0.82 },
  amberChip: { borderColor: alpha(tokens.color.amber, 0.5) },
  amberText: { color: tokens.color.amber },
}));
