import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { LinkRow } from '#/ui/controls/LinkRow';
import { Press } from '#/ui/controls/Press';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { replicaName } from './registry/labels';
import { activeMarcadora, setActive, useEquipment } from './registry/store';

/** Names the replica that the tools follow, and lets the player change it. */
export function MarcadoraChip() {
  const lang = useLang();
  const navigation = useNavigation();
  const { available, list, activeId } = useEquipment();
  const [picking, setPicking] = useState(false);
  if (!available || list.length === 0) return null;

  const active = activeMarcadora();
  const close = () => setPicking(false);
  const pick = (id: string) => {
    setActive(id).catch((error) => logError('equipment.active', error));
    close();
  };
  const manage = () => {
    close();
    navigation.navigate('Equipment');
  };

  return (
    <>
      <Press accessibilityRole="button" aria-expanded={picking} style={s.chip} onPress={() => setPicking(true)}>
        <Text style={s.label}>{t(lang, 'equipment.chip_label')}</Text>
        <Text numberOfLines={1} style={s.name}>
          {active ? replicaName(lang, active.name) : t(lang, 'equipment.chip_none')}
        </Text>
        <Text style={s.mark}>▾</Text>
      </Press>

      <ToolModal visible={picking} title={t(lang, 'equipment.picker_title')} onClose={close}>
        {list.map(({ id, name, kind }) => (
          <Pressable
            key={id}
            accessibilityRole="button"
            aria-selected={id === activeId}
            style={[s.row, id === activeId && s.rowActive]}
            onPress={() => pick(id)}
          >
            <View style={[s.kind, { backgroundColor: kind === 'primary' ? tokens.color.green : tokens.color.bravo }]} />
            <Text numberOfLines={1} style={s.name}>
              {replicaName(lang, name)}
            </Text>
            {id === activeId && <Text style={s.badge}>{t(lang, 'equipment.active_badge')}</Text>}
          </Pressable>
        ))}
        <LinkRow variant="manage" label={t(lang, 'equipment.manage')} onPress={manage} />
      </ToolModal>
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 46,
      marginBottom: 16,
      paddingHorizontal: 14,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    label: { ...textStyle.micro, letterSpacing: 2, color: color.green },
    name: { flex: 1, ...textStyle.item, color: color.fg },
    mark: { ...textStyle.value, color: color.dim },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      minHeight: 50,
      marginBottom: 8,
      paddingHorizontal: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    rowActive: { backgroundColor: color.panel2, borderColor: color.green },
    kind: { width: 10, height: 10 },
    badge: {
      paddingHorizontal: 7,
      paddingVertical: 3,
      ...textStyle.micro,
      fontWeight: '700',
      letterSpacing: 1,
      color: color.onGreen,
      backgroundColor: color.green,
      borderRadius: radius.xs,
    },
  };
});
