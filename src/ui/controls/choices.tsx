/*
 * Offers a choice among options as loose chips or as one joined bar, and an on/off switch in a
 * row. The two choosers share a hook that returns props to spread: one set for the group, and one
 * for each radio by its index. None of these keeps the chosen value; they report a press or key
 * through a callback and redraw when the caller passes the new value. The hook keeps only the
 * radios' views, so that the arrow keys can move the focus.
 */
import { useRef } from 'react';
import { Text, View } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import { onKeys } from '#/platform/view/keys';
import type { PickProps } from '#/ui/fields/options';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Press } from './Press';

/** The arrow keys choose the next option, round at the ends, and take the focus along. */
function useRadioGroup({ options, value, onChange }: PickProps) {
  // Views by option index. A ref, since storing them must not cause a render.
  const radios = useRef<(View | null)[]>([]);
  // Returns a handler for one direction, bound to the value of this render.
  const move = (by: number) => () => {
    const current = options.findIndex((option) => option.value === value);
    // Adding the length keeps the remainder from going negative: of three options, back from 0
    // gives (0 - 1 + 3) % 3 = 2, and on from 2 gives 0. If the value matches no option, either
    // direction starts at the first.
    const next = current < 0 ? 0 : (current + by + options.length) % options.length;
    onChange(options[next].value);
    radios.current[next]?.focus();
  };
  return {
    group: {
      accessibilityRole: 'radiogroup' as const,
      ...onKeys({ ArrowLeft: move(-1), ArrowUp: move(-1), ArrowRight: move(1), ArrowDown: move(1) }),
    },
    // The index must be the option's place in the same options array, as the value and the focus
    // are both looked up by it.
    radio: (index: number) => ({
      ref(view: View | null) {
        // React passes null when the view goes away, so the focus call allows for a missing one.
        radios.current[index] = view;
      },
      accessibilityRole: 'radio' as const,
      'aria-checked': options[index].value === value,
      // Also fires for the option already chosen, so onChange may get an unchanged value.
      onPress: () => onChange(options[index].value),
    }),
  };
}

/**
 * Chips wrap onto further lines. Their reach of 3 on both sides uses 6 of the 9 points between
 * columns.
 */
export function Chips(props: PickProps) {
  const { group, radio } = useRadioGroup(props);
  return (
    <View {...group} style={s.chips}>
      {props.options.map(({ value, label }, index) => {
        const marked = value === props.value;
        return (
          <Press key={value} {...radio(index)} reach={3} style={[s.chip, marked && s.chipMarked]}>
            <Text style={[s.chipText, marked && s.chipTextMarked]}>{label}</Text>
          </Press>
        );
      })}
    </View>
  );
}

/**
 * Segments share the width equally and touch each other, so they are given no extra reach.
 */
export function Segmented(props: PickProps) {
  const { group, radio } = useRadioGroup(props);
  return (
    <View {...group} style={s.segments}>
      {props.options.map(({ value, label }, index, { length }) => {
        const marked = value === props.value;
        // Rounds the outer corners, one less than the group's radius to fit inside its border of
        // 1. A single option gets both ends.
        const ends = [index === 0 && s.firstSegment, index === length - 1 && s.lastSegment];
        return (
          <Press key={value} {...radio(index)} style={[s.segment, ends, marked && s.segmentMarked]}>
            <FitText numberOfLines={2} style={[s.segmentText, marked && s.segmentTextMarked]}>
              {label}
            </FitText>
          </Press>
        );
      })}
    </View>
  );
}

/**
 * Only a picture, without touch or role. Border and padding take 8 of the 48 points, so the thumb
 * of 20 moves across the remaining 40 from one half to the other.
 */
export function SwitchTrack({ on }: { on: boolean }) {
  return (
    <View style={[s.track, on && s.trackOn]}>
      <View style={[s.thumb, on && s.thumbOn]} />
    </View>
  );
}

interface SwitchRowProps {
  label: string;
  hint?: string;
  value: boolean;
  /**
   * Gets no value: the caller flips its own.
   */
  onToggle: () => void;
}

/**
 * The hint stands outside the Press, so touching it doesn't toggle the switch. An empty hint is
 * left out.
 */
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
        <SwitchTrack on={value} />
      </Press>
      {hint ? <Text style={s.switchHint}>{hint}</Text> : null}
    </View>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    field: { marginBottom: 14 },
    // Far enough apart that even the smallest share no touches.
    chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 9, rowGap: 14, marginBottom: 14 },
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
    },
    firstSegment: { borderTopLeftRadius: radius.sm - 1, borderBottomLeftRadius: radius.sm - 1 },
    lastSegment: { borderTopRightRadius: radius.sm - 1, borderBottomRightRadius: radius.sm - 1 },
    segment: {
      flex: 1,
      justifyContent: 'center',
      paddingHorizontal: 4,
      paddingVertical: 12,
      backgroundColor: color.panel,
    },
    segmentMarked: { backgroundColor: color.greenMuted },
    segmentText: { textAlign: 'center', ...textStyle.label, letterSpacing: 1, color: color.dim },
    segmentTextMarked: { fontFamily: font.display, fontWeight: '700', color: color.onFill },
    // Above its hint, which would take the touches below it.
    switchRow: { zIndex: 1, flexDirection: 'row', alignItems: 'center' },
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
