/*
 * A row of chips of which at most one is on, for choosing the map's background. It keeps no choice
 * itself: a press goes to `onChange`, and the chip lights up once the parent passes the new
 * `value`.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { themed, tokens } from '#/ui/theme';
import type { Basemap } from './contract';
import { MapChip } from './MapChip';

/**
 * The map can still show `osm`, so `value` may be a key without a chip, and then none is on.
 */
export type OfferedBasemap = Exclude<Basemap, 'osm'>;

interface Props {
  order: readonly OfferedBasemap[];
  value: Basemap;
  onChange: (basemap: OfferedBasemap) => void;
  style?: StyleProp<ViewStyle>;
}

export function BasemapSwitch({ order, value, onChange, style }: Props) {
  const lang = useLang();
  return (
    <View accessibilityRole="radiogroup" style={[s.row, style]}>
      {order.map((key) => (
        <MapChip
          key={key}
          kind="radio"
          label={t(lang, `grouptrack.map_${key}`)}
          on={key === value}
          color={tokens.color.green}
          onPress={() => onChange(key)}
        />
      ))}
    </View>
  );
}

const s = themed(() => ({ row: { flexDirection: 'row', gap: 3 } }));
