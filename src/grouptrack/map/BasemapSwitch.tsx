import { View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { themed, tokens } from '#/ui/theme';
import type { Basemap } from './contract';
import { MapChip } from './MapChip';

export type OfferedBasemap = Exclude<Basemap, 'osm'>;

interface Props {
  order: readonly OfferedBasemap[];
  value: Basemap;
  onChange: (basemap: OfferedBasemap) => void;
}

/** Floats in the top right corner of its parent. */
export function BasemapSwitch({ order, value, onChange }: Props) {
  const lang = useLang();
  return (
    <View accessibilityRole="radiogroup" style={s.row}>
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

const s = themed(() => ({ row: { position: 'absolute', top: 8, right: 8, flexDirection: 'row', gap: 3 } }));
