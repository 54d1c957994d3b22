import { useNavigation } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { openStage } from '#/core/navigation/stage';
import { useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { Hatch } from '#/ui/display/Hatch';
import { IconMap, IconMarker, IconPhone, IconTarget, IconTools, IconTrajectory } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Tile {
  title: TextKey;
  icon: typeof IconTools;
  tint?: 'green' | 'danger';
  meta?: string;
  open: () => void;
}

export function ToolTiles() {
  const lang = useLang();
  const navigation = useNavigation();
  const { activeId, list } = useEquipment();
  const active = list.find(({ id }) => id === activeId);

  const tiles: Tile[] = [
    { title: 'tools.title', icon: IconTools, open: () => navigation.navigate('Utilities') },
    {
      title: 'equipment.title',
      icon: IconMarker,
      meta: active && (active.name.trim() || t(lang, 'equipment.unnamed')),
      open: () => navigation.navigate('Equipment'),
    },
    { title: 'precision.title', icon: IconTarget, open: () => navigation.navigate('Precision') },
    { title: 'grouptrack.title', icon: IconMap, open: () => navigation.navigate('GroupGps') },
    { title: 'sim.launch', icon: IconTrajectory, open: () => openStage('sim') },
    { title: 'emergency.tile_title', icon: IconPhone, tint: 'danger', open: () => navigation.navigate('Emergency') },
  ];

  return (
    <View style={styles.grid}>
      {tiles.map(({ title, icon: Icon, tint = 'green', meta, open }) => {
        const color = tokens.color[tint];
        return (
          <Press
            key={title}
            accessibilityRole="button"
            onPress={open}
            style={({ pressed }) => [styles.tile, { borderColor: color }, pressed && styles.pressed]}
          >
            <Hatch color={color} opacity={0.3} wash={0.05} />
            <Icon color={color} size={24} />
            <View style={styles.texts}>
              <FitText numberOfLines={2} style={styles.title}>
                {t(lang, title)}
              </FitText>
              {meta ? (
                <Text numberOfLines={1} style={styles.meta}>
                  {meta}
                </Text>
              ) : null}
            </View>
          </Press>
        );
      })}
    </View>
  );
}

const styles = themed(() => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tile: {
    flexBasis: '48%',
    flexGrow: 1,
    minHeight: 104,
    justifyContent: 'space-between',
    gap: 12,
    overflow: 'hidden',
    padding: 12,
    borderWidth: 1,
    borderRadius: tokens.radius.md,
    backgroundColor: tokens.color.bg,
  },
  pressed: { opacity: 0.8 },
  // On a narrow phone a long word needs some of the tile's padding.
  texts: { marginRight: -8 },
  title: {
    color: tokens.color.fg,
    fontFamily: tokens.font.display,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 0.3,
  },
  meta: { marginTop: 2, color: tokens.color.dim, ...textStyle.label },
}));
