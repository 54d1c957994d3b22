import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { hud } from './hudStyle';

interface Props {
  layer: number;
  icon?: ReactNode;
  title: string;
  text: string;
  maxWidth: number;
  /** A tap beside the card. */
  onDismiss?: () => void;
  children?: ReactNode;
}

/** A message in the middle of the screen, on a scrim that takes every touch. */
export function HudCard({ layer, icon, title, text, maxWidth, onDismiss, children }: Props) {
  return (
    <View style={[hud.fill, s.centre, { zIndex: layer }]}>
      <Pressable accessible={false} tabIndex={-1} style={[hud.fill, s.scrim]} onPress={onDismiss} />
      <View accessibilityRole="alert" style={[hud.panel, s.card, { maxWidth }]}>
        {icon}
        <Text style={s.title}>{title}</Text>
        <Text style={s.text}>{text}</Text>
        {children}
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    centre: { alignItems: 'center', justifyContent: 'center', padding: 20 },
    scrim: { backgroundColor: alpha(color.bg, 0.92) },
    card: { width: '100%', alignItems: 'center', gap: 10, padding: 22, borderRadius: radius.lg },
    title: { ...textStyle.heading, fontWeight: '700', letterSpacing: 1, textAlign: 'center', color: color.amber },
    text: { ...textStyle.note, lineHeight: 19, textAlign: 'center', color: color.fg },
  };
});
