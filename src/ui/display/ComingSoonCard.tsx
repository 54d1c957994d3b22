/*
 * Centres a card in the space its parent leaves, with the caller's icon in a tinted tile and a
 * translated badge under it. It keeps no state and answers no touches.
 */
import type { ComponentType } from 'react';
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface Props {
  /**
   * A component, not a finished element, because the card itself sets the colour and the size: 34
   * in a tile of 72.
   */
  icon: ComponentType<{ color: string; size?: number }>;
}

/**
 * The prop is renamed since JSX takes a tag in lower case for a built-in element.
 */
export function ComingSoonCard({ icon: Icon }: Props) {
  const lang = useLang();
  return (
    <View style={styles.center}>
      <View style={styles.card}>
        <View style={styles.tile}>
          <Icon color={tokens.color.green} size={34} />
        </View>
        <View style={styles.badge}>
          <Text style={styles.badgeText}>{t(lang, 'screens.soon_badge')}</Text>
        </View>
      </View>
    </View>
  );
}

/**
 * The card fills the width up to 360: a parent 320 wide gets a card of 320, one 800 wide a card of
 * 360 in the middle.
 */
const styles = themed(() => ({
  center: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingBottom: 24 },
  card: {
    width: '100%',
    maxWidth: 360,
    alignItems: 'center',
    gap: 20,
    paddingVertical: 40,
    borderWidth: 1,
    borderColor: tokens.color.borderSoft,
    borderRadius: tokens.radius.lg,
    backgroundColor: tokens.color.panel,
  },
  tile: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: alpha(tokens.color.green, 0.35),
    borderRadius: tokens.radius.md,
    backgroundColor: alpha(tokens.color.green, 0.08),
  },
  badge: {
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderWidth: 1,
    borderColor: tokens.color.amber,
    borderRadius: tokens.radius.pill,
  },
  badgeText: { color: tokens.color.amber, ...textStyle.label, letterSpacing: 2 },
}));
