import { Pressable, Text, View } from 'react-native';
import type { PickProps } from '#/ui/fields/options';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Press } from './Press';

export function Chips({ options, value, onChange }: PickProps) {
  return (
    <View accessibilityRole="radiogroup" style={s.chips}>
      {options.map((option) => {
        const marked = option.value === value;
        return (
          <Press
            key={option.value}
            reach={3}
            accessibilityRole="radio"
            aria-checked={marked}
            style={[s.chip, marked && s.chipMarked]}
            onPress={() => onChange(option.value)}
          >
            <Text style={[s.chipText, marked && s.chipTextMarked]}>{option.label}</Text>
          </Press>
        );
      })}
    </View>
  );
}

export function Segmented({ options, value, onChange }: PickProps) {
  return (
    <View accessibilityRole="radiogroup" style={s.segments}>
      {options.map((option) => {
        const marked = option.value === value;
        return (
          <Pressable
            key={option.value}
            accessibilityRole="radio"
            aria-checked={marked}
            style={[s.segment, marked && s.segmentMarked]}
            onPress={() => onChange(option.value)}
          >
            <Text numberOfLines={1} style={[s.segmentText, marked && s.segmentTextMarked]}>
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

interface SwitchRowProps {
  label: string;
  hint?: string;
  value: boolean;
  onToggle: () => void;
}

export function SwitchRow({ label, hint, value, onToggle }: SwitchRowProps) {
  return (
    <View style={s.field}>
      <Press
        reach={6}
        accessibilityRole="switch"
        accessibilityLabel={label}
        aria-checked={value}
        style={s.switchRow}
        onPress={onToggle}
      >
        <Text style={s.switchLabel}>{label}</Text>
        <View style={[s.track, value && s.trackOn]}>
          <View style={[s.thumb, value && s.thumbOn]} />
        </View>
      </Press>
      {hint ? <Text style={s.switchHint}>{hint}</Text> : null}
    </View>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    field: { marginBottom: 14 },
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 7, marginBottom: 14 },
    chip: {
      paddingHorizontal: 11,
      paddingVertical: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.xs,
    },
    chipMarked: { backgroundColor: color.panel2, borderColor: color.green },
    chipText: { ...textStyle.label, color: color.dim },
    chipTextMarked: { color: color.green },
    segments: {
      flexDirection: 'row',
      marginBottom: 16,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
      overflow: 'hidden',
    },
    segment: { flex: 1, alignItems: 'center', paddingHorizontal: 4, paddingVertical: 12, backgroundColor: color.panel },
    segmentMarked: { backgroundColor: color.greenMuted },
    segmentText: { ...textStyle.label, letterSpacing: 1, color: color.dim },
    segmentTextMarked: { fontFamily: font.display, fontWeight: '700', color: color.onFill },
    switchRow: { flexDirection: 'row', alignItems: 'center' },
    switchLabel: { flex: 1, marginRight: 12, ...textStyle.label, letterSpacing: 1.4, color: color.dim },
    switchHint: { marginTop: 6, fontFamily: font.body, fontSize: 11, lineHeight: 16, color: color.dim },
    track: {
      width: 48,
      height: 28,
      padding: 3,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.pill,
    },
    trackOn: { backgroundColor: alpha(color.green, 0.25), borderColor: color.green },
    thumb: { width: 20, height: 20, borderRadius: 10, backgroundColor: color.dim },
    thumbOn: { alignSelf: 'flex-end', backgroundColor: color.green },
  };
});
