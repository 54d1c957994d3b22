import { useNavigation } from '@react-navigation/native';
import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback } from 'react';
import { Text, View } from 'react-native';
import type { StackParams } from '#/core/navigation/routes';
import { type HistoryCounts, historyCounts } from '#/equipment/registry/logs';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { themed, tokens } from '#/ui/theme';

const NO_ENTRIES: HistoryCounts = { chrono: 0, precision: 0, maintenance: 0, bbs: 0, usage: 0 };

const LOGS = [
  ['chrono', 'equipment.hist_chrono', 'ChronoLog'],
  ['precision', 'precision.hist_title', 'PrecisionLog'],
  ['maintenance', 'equipment.hist_maintenance', 'MaintenanceLog'],
  ['bbs', 'equipment.hist_bbs', 'BbTests'],
  ['usage', 'equipment.hist_usage', 'UsageLog'],
] as const satisfies [keyof HistoryCounts, TextKey, keyof StackParams][];

export function MarcadoraHistory({ route }: StackScreenProps<StackParams, 'MarcadoraHistory'>) {
  const lang = useLang();
  const navigation = useNavigation();
  const id = route.params?.id;
  const load = useCallback(async () => (id ? historyCounts(id) : NO_ENTRIES), [id]);
  const { data: counts } = useReloadable(load, NO_ENTRIES);
  return (
    <ToolScaffold title={t(lang, 'equipment.history_title')}>
      <View style={s.list}>
        {LOGS.map(([log, label, screen], index) => (
          <Press
            key={log}
            accessibilityRole="button"
            style={[s.row, index > 0 && s.divided]}
            onPress={() => id && navigation.navigate(screen, { id })}
          >
            <View style={s.square} />
            <Text numberOfLines={1} style={s.label}>
              {t(lang, label)}
            </Text>
            <Text style={s.count}>{counts[log]}</Text>
            <Text style={s.chevron}>›</Text>
          </Press>
        ))}
      </View>
    </ToolScaffold>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    list: { backgroundColor: color.panel, borderWidth: 1, borderColor: color.borderSoft, borderRadius: radius.sm },
    row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 54, paddingHorizontal: 14 },
    divided: { borderTopWidth: 1, borderTopColor: color.borderSoft },
    square: { width: 7, height: 7, backgroundColor: color.green },
    label: { flex: 1, fontFamily: font.displaySemi, fontSize: 15, letterSpacing: 0.5, color: color.fg },
    count: { minWidth: 16, textAlign: 'right', fontFamily: font.mono, fontSize: 13, color: color.dim },
    chevron: { fontFamily: font.display, fontSize: 20, color: color.dim },
  };
});
