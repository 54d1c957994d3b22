import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Press } from './Press';

/**
 * Cards of their own: `section` (a part of what the screen shows), `record` (one of the user's things), `resource`
 * (something to look up) and `action` (in green). Dashed, after a list: `add`, and `manage` in a dialog.
 * Without a frame, for rows that share a card: `menu` and `setting`.
 */
type Variant = 'section' | 'record' | 'resource' | 'action' | 'add' | 'manage' | 'menu' | 'setting';

interface Props {
  label: string;
  /** A second line. */
  summary?: string;
  variant?: Variant;
  /** Stands before the label: an icon or a picture. */
  left?: ReactNode;
  /** Stands before the "›": a count or a badge. */
  right?: ReactNode;
  /** For what is put away, yet can still be opened. */
  dimmed?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
}

/** The side of the green square that these begin with, unless `left` is given. */
const BULLET: Partial<Record<Variant, number>> = { section: 7, resource: 8, menu: 7 };

/** A row that leads somewhere, and ends in a "›" to say so. */
export function LinkRow({ label, summary, variant = 'section', left, right, dimmed, style, onPress }: Props) {
  const bullet = BULLET[variant];
  const lines = variant === 'record' || variant === 'menu' ? 2 : undefined;
  return (
    <Press
      accessibilityRole="button"
      style={({ pressed }) => [
        s.row,
        s[variant],
        pressed && variant === 'resource' && s.pressed,
        dimmed && s.dimmed,
        style,
      ]}
      onPress={onPress}
    >
      {left ?? (bullet ? <View style={[s.bullet, { width: bullet, height: bullet }]} /> : null)}
      <View style={s.texts}>
        <Text numberOfLines={lines} style={[s[`${variant}Label`], dimmed && s.dimmedLabel]}>
          {label}
        </Text>
        {summary !== undefined && (
          <Text numberOfLines={lines} style={s.summary}>
            {summary}
          </Text>
        )}
      </View>
      {right}
      <Text aria-hidden style={variant === 'manage' ? s.manageChevron : s.chevron}>
        ›
      </Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  const frame = { marginBottom: 10, borderWidth: 1, borderColor: color.borderSoft, borderRadius: radius.sm };
  const card = { ...frame, backgroundColor: color.panel };
  const dashed = { ...frame, borderStyle: 'dashed' as const };
  return {
    row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 50, paddingHorizontal: 14 },
    pressed: { opacity: 0.7 },
    dimmed: { opacity: 0.85 },
    dimmedLabel: { color: color.dim },
    bullet: { backgroundColor: color.green },
    texts: { flex: 1, minWidth: 0 },
    summary: { marginTop: 3, ...textStyle.label, color: color.dim },
    chevron: { ...textStyle.title, color: color.dim },

    section: { ...card, minHeight: 58, paddingVertical: 12 },
    sectionLabel: { fontFamily: font.display, fontSize: 14, letterSpacing: 1, color: color.fg },
    record: { ...card, minHeight: 62, paddingVertical: 10 },
    recordLabel: { ...textStyle.heading, letterSpacing: 0.5, color: color.fg },
    resource: { ...card, marginBottom: 8 },
    resourceLabel: { ...textStyle.item, color: color.fg },
    action: { ...card, minHeight: 52, marginTop: 16, paddingVertical: 12, borderColor: alpha(color.green, 0.45) },
    actionLabel: { fontFamily: font.display, fontSize: 14, letterSpacing: 1, color: color.green },

    add: { ...dashed, minHeight: 62, marginTop: 6, paddingVertical: 10, borderColor: alpha(color.green, 0.6) },
    addLabel: { fontFamily: font.displaySemi, fontSize: 14, letterSpacing: 0.5, color: color.green },
    manage: { ...dashed, marginTop: 4, marginBottom: 0, paddingHorizontal: 12 },
    manageLabel: { ...textStyle.item, color: color.green },
    manageChevron: { ...textStyle.value, color: color.green },

    menu: { minHeight: 54 },
    menuLabel: { ...textStyle.item, letterSpacing: 0.5, color: color.fg },
    setting: { paddingVertical: 10 },
    settingLabel: { ...textStyle.paragraph, color: color.fg },
  };
});
