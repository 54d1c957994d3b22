import { memo } from 'react';
import { Text, View } from 'react-native';
import { distText } from '#/ballistics/units';
import { type HopMemory, isHopMemoryStale } from '#/equipment/registry/hopMemories';
import { deleteHopMemory } from '#/equipment/registry/store';
import { useLang, useUnits } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { useWriting } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

interface BarProps {
  count: number;
  /** There is a memory for this BB and distance, which saving replaces. */
  known: boolean;
  canSave: boolean;
  onOpen: () => void;
  onSave: () => void;
}

export const HopMemoryBar = memo(function HopMemoryBar({ count, known, canSave, onOpen, onSave }: BarProps) {
  useThemeVersion();
  const lang = useLang();
  return (
    <View style={s.bar}>
      <Button
        size="sm"
        variant="neutral"
        style={s.half}
        label={`${t(lang, 'tools.hop_mem_open')} · ${count}`}
        disabled={count === 0}
        onPress={onOpen}
      />
      <Button
        size="sm"
        variant="outline"
        style={s.half}
        label={t(lang, known ? 'tools.hop_mem_update' : 'tools.hop_mem_save')}
        disabled={!canSave}
        onPress={onSave}
      />
    </View>
  );
});

interface Props {
  memories: HopMemory[];
  /** The speed in force. */
  fps: number;
  onLoad: (memory: HopMemory) => void;
}

export function HopMemories({ memories, fps, onLoad }: Props) {
  const lang = useLang();
  const units = useUnits();
  const [, write] = useWriting('hopup.memory');
  return (
    <>
      <Text style={s.intro}>{t(lang, 'tools.hop_mem_intro')}</Text>
      {memories.map((memory) => (
        <View key={`${memory.bbMassG} ${memory.distM}`} style={s.row}>
          <Press accessibilityRole="button" style={s.memory} onPress={() => onLoad(memory)}>
            <Text style={s.slot}>
              {fmt(memory.bbMassG, 2)} {t(lang, 'tools.grams')} · {distText(memory.distM, units)}
            </Text>
            <Text style={s.hop}>
              {t(lang, 'tools.hop_hop')} {memory.hopPct}%
            </Text>
            {isHopMemoryStale(memory, fps) && (
              <Text style={s.stale}>{fill(t(lang, 'tools.hop_mem_stale'), { fps: fmt(memory.fps, 0) })}</Text>
            )}
          </Press>
          <Press
            reach={4}
            accessibilityRole="button"
            accessibilityLabel={t(lang, 'tools.hop_mem_remove')}
            style={s.remove}
            onPress={() => write(() => deleteHopMemory(memory.bbMassG, memory.distM))}
          >
            <Text style={s.cross}>✕</Text>
          </Press>
        </View>
      ))}
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    bar: { flexDirection: 'row', gap: 8, marginBottom: 12 },
    half: { flex: 1 },
    intro: { marginBottom: 12, ...textStyle.note, lineHeight: 19, color: color.dim },
    row: {
      flexDirection: 'row',
      alignItems: 'stretch',
      marginBottom: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    memory: { flex: 1, paddingVertical: 10, paddingLeft: 12 },
    slot: { ...textStyle.detail, color: color.dim },
    hop: { marginTop: 2, ...textStyle.heading, fontWeight: '700', color: color.green },
    stale: { marginTop: 3, ...textStyle.label, color: color.amber },
    remove: { width: 44, alignItems: 'center', justifyContent: 'center' },
    cross: { ...textStyle.value, color: color.dim },
  };
});
