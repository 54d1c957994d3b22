/*
 * Draws the small marks that the launcher's cards and the timer share: corner brackets, a bar,
 * category icons and stars. They keep no state, so what they show follows from their props and the
 * theme.
 */
import { Text, View } from 'react-native';
import { clamp } from '#/core/math';
import type { ChallengeCategory } from '#/sim/challenges/levels/catalog';
import { hud } from '#/sim/hud/hudStyle';
import { IconBalloon, IconHazard, IconMap, IconRings } from '#/ui/icons';
import { alpha, themed, tokens } from '#/ui/theme';
import { STAR_PLACES } from './progress';

/**
 * The first letter gives the vertical side and the second the horizontal one. Corners reads them
 * separately, so a new name must keep this form.
 */
const CORNERS = ['tl', 'tr', 'bl', 'br'] as const;

interface CornersProps {
  color: string;
  corners?: readonly (typeof CORNERS)[number][];
  inset?: number;
  len?: number;
  w?: number;
}

/**
 * Each corner is a square with borders on its two outer sides. The squares are placed absolutely
 * in the parent, which therefore sets the frame: 'tl' with an inset of 9 sits 9 from the top and 9
 * from the left.
 */
export function Corners({ color, corners = CORNERS, inset = 10, len = 14, w = 2 }: CornersProps) {
  return corners.map((corner) => (
    <View
      key={corner}
      style={[
        s.corner,
        hud.inert,
        { width: len, height: len, borderColor: color },
        corner.startsWith('t') ? { top: inset, borderTopWidth: w } : { bottom: inset, borderBottomWidth: w },
        corner.endsWith('l') ? { left: inset, borderLeftWidth: w } : { right: inset, borderRightWidth: w },
      ]}
    />
  ));
}

interface BarProps {
  /** From 0 to 1. */
  pct: number;
  color: string;
  height?: number;
  track?: string;
}

/**
 * The share is clamped, so 1.2 fills the track and -0.1 leaves it empty, while 0.5 gives a width
 * of 50%.
 */
export function Bar({ pct, color, height = 4, track = alpha(tokens.color.green, 0.14) }: BarProps) {
  return (
    <View style={s.barRow}>
      <View style={[s.track, { height, backgroundColor: track }]}>
        <View style={{ width: `${100 * clamp(pct, 0, 1)}%`, height, backgroundColor: color }} />
      </View>
    </View>
  );
}

export function CatIcon({ cat, color, size = 24 }: { cat: ChallengeCategory; color: string; size?: number }) {
  // Handled apart from the lookup below because this icon takes a second colour.
  if (cat === 'figure') return <IconRings color={color} accent={tokens.color.amber} size={size} />;
  // The return above has removed 'figure' from the type of cat, so the table needs just the
  // remaining categories. One added to the type needs an icon here too.
  const Icon = { balloon: IconBalloon, zombie: IconHazard, scenarios: IconMap }[cat];
  return <Icon color={color} size={size} />;
}

interface StarRowProps {
  earned: number;
  size?: number;
  /**
   * Applies to the star in the middle alone, and equals size when left out.
   */
  middleSize?: number;
  empty?: string;
}

export function StarRow({
  earned,
  size = 13,
  middleSize = size,
  empty = alpha(tokens.color.green, 0.18),
}: StarRowProps) {
  // Grouped as one image, so a screen reader gets a label such as 2/3 ★ instead of separate stars.
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={`${earned}/${STAR_PLACES.length} ★`} style={s.stars}>
      {STAR_PLACES.map((place) => {
        const fontSize = place === 1 ? middleSize : size;
        // Places count from 0, so an earned value of 2 lights places 0 and 1.
        const color = place < earned ? tokens.color.amber : empty;
        return (
          <Text key={place} style={{ fontSize, lineHeight: 1.2 * fontSize, color }}>
            ★
          </Text>
        );
      })}
    </View>
  );
}

/**
 * The track's hidden overflow is what rounds the ends of the fill, which has no radius of its own.
 */
const s = themed(() => ({
  corner: { position: 'absolute' },
  // As wide as it may be, in a row as in a column.
  barRow: { width: '100%', flexShrink: 1 },
  track: { overflow: 'hidden', borderRadius: tokens.radius.pill },
  stars: { flexDirection: 'row', alignItems: 'center', gap: 2 },
}));
