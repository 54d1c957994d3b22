import { useNavigation } from '@react-navigation/native';
import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback } from 'react';
import { Text, View } from 'react-native';
import type { StackParams } from '#/core/navigation/routes';
import { type HistoryCounts, historyCounts } from '#/equipment/registry/logs';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { LinkRow } from '#/ui/controls/LinkRow';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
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
          <LinkRow
            key={log}
            variant="menu"
            label={t(lang, label)}
            right={<Text style={s.count}>{counts[log]}</Text>}
            style={index > 0 && s.divided}
            onPress={() => id && navigation.navigate(screen, { id })}
          />
        ))}
      </View>
    </ToolScaffold>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    list: { backgroundColor: color.panel, borderWidth: 1, borderColor: color.borderSoft, borderRadius: radius.sm },
    divided: { borderTopWidth: 1, borderTopColor: color.borderSoft },
    count: { minWidth: 16, textAlign: 'right', ...textStyle.data, color: color.dim },
  };
});
