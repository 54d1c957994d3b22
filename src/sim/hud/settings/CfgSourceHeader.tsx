/*
 * Names the current source of the range's values and opens a menu to choose another. The options
 * are built on each render from the custom entry and the active replicas; a choice goes to the
 * loadout, and the source hook brings it back as the new name and the checked row. Only whether
 * the menu is open is kept here.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { setSimSource } from '#/sim/engine/loadout';
import { SIM_SOURCE_CUSTOM, useSimSource } from '#/sim/engine/state';
import { useClosedByBack } from '#/sim/hud/backRule';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { Press } from '#/ui/controls/Press';
import { IconScope } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface OptionProps {
  label: string;
  on: boolean;
  /** The replica has a sight. */
  scoped: boolean;
  onPress: () => void;
}

/**
 * The label may shrink and is cut to one line, so a long name doesn't push the scope sign out of
 * the row.
 */
function SourceOption({ label, on, scoped, onPress }: OptionProps) {
  const { green, dim } = tokens.color;
  return (
    <Press accessibilityRole="radio" aria-checked={on} style={[s.option, on && s.optionOn]} onPress={onPress}>
      <Text numberOfLines={1} style={[s.optionText, on && s.optionTextOn]}>
        {label}
      </Text>
      {scoped && <IconScope color={on ? green : dim} size={12} />}
    </Press>
  );
}

/** Whose values the range shoots with: the player's own, or those of one of their replicas. */
export function CfgSourceHeader() {
  const lang = useLang();
  const source = useSimSource();
  // Replicas with another status are left out of the menu.
  const replicas = useEquipment().list.filter(({ status }) => status === 'active');
  const [open, setOpen] = useState(false);
  // Enters the open menu into the back rule at the trigger's layer, so going back closes the menu
  // first.
  useClosedByBack(open, LAYER.trigger, () => setOpen(false));

  // Kept apart from the list because it serves twice: as the first option, and as the label to
  // fall back on.
  const custom = { id: SIM_SOURCE_CUSTOM, label: t(lang, 'sim.src_custom'), scoped: false };
  // `||` also skips an empty name, which `??` would keep: a replica with the name '' shows its
  // brand, and one without either shows the general word.
  const options = [
    custom,
    ...replicas.map(({ id, name, brand, sight }) => ({
      id,
      label: name || brand || t(lang, 'sim.src_marcadora'),
      scoped: !!sight,
    })),
  ];
  // Choosing the option that is already checked sets it again and still closes the menu.
  const choose = (id: string) => {
    setSimSource(id);
    setOpen(false);
  };
  // If the source's id is not among the options, for instance because its replica is no longer
  // active, the header shows the custom label and no row is checked. The menu opens upwards, hence
  // the arrow that points up while it is closed.
  return (
    <View style={s.header}>
      <Press
        testID="source"
        accessibilityRole="button"
        aria-expanded={open}
        reach={6}
        style={s.line}
        onPress={() => setOpen(!open)}
      >
        <Text numberOfLines={1} style={s.name}>
          {(options.find(({ id }) => id === source) ?? custom).label}
        </Text>
        <Text style={s.chevron}>{open ? '▾' : '▴'}</Text>
      </Press>
      {open && (
        <View accessibilityRole="radiogroup" style={[hud.panel, s.menu]}>
          <ScrollView>
            {options.map(({ id, ...option }) => (
              <SourceOption key={id} {...option} on={id === source} onPress={() => choose(id)} />
            ))}
          </ScrollView>
        </View>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  // The header's `zIndex` keeps the open menu above the siblings after it. At 44 points a row, the
  // menu's 290 hold about six and a half rows, so a longer list shows a cut row that invites
  // scrolling.
  return {
    header: { zIndex: 1 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingVertical: 4 },
    name: { flex: 1, ...textStyle.label, fontWeight: '700', color: color.green },
    chevron: { ...textStyle.label, color: color.green },
    menu: {
      position: 'absolute',
      right: -6,
      bottom: '100%',
      width: 180,
      maxHeight: 290,
      marginBottom: 6,
      overflow: 'hidden',
      backgroundColor: color.panel,
    },
    option: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 12 },
    optionOn: { backgroundColor: alpha(color.green, 0.16) },
    optionText: { flexShrink: 1, ...textStyle.detail, color: color.dim },
    optionTextOn: { fontWeight: '700', color: color.green },
  };
});
