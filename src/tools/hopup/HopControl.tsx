import { memo, useMemo, useRef } from 'react';
import { Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { conf } from '#/core/conf';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { onKeys } from '#/platform/view/keys';
import { Press } from '#/ui/controls/Press';
import { useStable } from '#/ui/hooks/useStable';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

const { hopStep } = conf.tools;
const percent = (fraction: number) => Math.round(fraction * 100);

interface Props {
  hop: number;
  /** The flattest one, which rules until another is set. */
  flatHop: number;
  auto: boolean;
  /** Null goes back to the flattest. */
  onChange: (hop: number | null) => void;
}

export function HopControl({ hop, flatHop, auto, onChange }: Props) {
  const lang = useLang();
  const name = t(lang, 'tools.hop_hop');
  const step = (by: number) => onChange(Math.min(1, Math.max(0, Math.round((hop + by) * 100) / 100)));
  const less = useStable(() => step(-hopStep));
  const more = useStable(() => step(hopStep));
  const follow = useStable(() => onChange(null));

  return (
    <View style={s.control}>
      <View style={s.line}>
        <Text style={s.hop}>
          {name} · <Text style={s.value}>{percent(hop)}%</Text>
        </Text>
        <FitText numberOfLines={2} style={s.hint}>
          {fill(t(lang, 'tools.hop_recommended'), { pct: percent(flatHop) })}
        </FitText>
        <Auto label={t(lang, 'tools.hop_auto')} on={auto} onPress={follow} />
      </View>
      <View style={s.line}>
        <Step label={`${name} −`} sign="−" onPress={less} />
        <HopSlider value={hop} onChange={onChange} label={name} onLess={less} onMore={more} />
        <Step label={`${name} +`} sign="+" onPress={more} />
      </View>
    </View>
  );
}

const Auto = memo(function Auto({ label, on, onPress }: { label: string; on: boolean; onPress: () => void }) {
  useThemeVersion();
  return (
    <Press reach={8} accessibilityRole="button" aria-pressed={on} style={[s.auto, on && s.autoOn]} onPress={onPress}>
      <Text style={[s.autoText, on && s.autoTextOn]}>{label}</Text>
    </Press>
  );
});

const Step = memo(function Step({ label, sign, onPress }: { label: string; sign: string; onPress: () => void }) {
  useThemeVersion();
  return (
    <Press accessibilityRole="button" accessibilityLabel={label} style={s.step} onPress={onPress}>
      <Text style={s.sign}>{sign}</Text>
    </Press>
  );
});

interface SliderProps {
  value: number;
  onChange: (value: number) => void;
  label: string;
  /** For screen readers and arrow keys, which move a slider step by step. */
  onLess: () => void;
  onMore: () => void;
}

const STEPS = [{ name: 'decrement' }, { name: 'increment' }];

function HopSlider({ value, onChange, label, onLess, onMore }: SliderProps) {
  const width = useRef(0);
  const set = useStable((x: number) => {
    if (width.current > 0) onChange(Math.min(1, Math.max(0, x / width.current)));
  });

  // Sideways only, so that the page still scrolls under a finger that comes down here.
  const gesture = useMemo(
    () =>
      Gesture.Race(
        Gesture.Pan()
          .runOnJS(true)
          .activeOffsetX([-3, 3])
          .failOffsetY([-10, 10])
          // A busy phone may report a whole drag at once, and that report is no update yet.
          .onStart(({ x }) => set(x))
          .onUpdate(({ x }) => set(x)),
        Gesture.Tap()
          .runOnJS(true)
          .onEnd(({ x }, done) => {
            if (done) set(x);
          }),
      ),
    [set],
  );

  const filled = percent(value);
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View
        accessible
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={filled}
        tabIndex={0}
        {...onKeys({ ArrowLeft: onLess, ArrowDown: onLess, ArrowRight: onMore, ArrowUp: onMore })}
        accessibilityActions={STEPS}
        onAccessibilityAction={({ nativeEvent }) => (nativeEvent.actionName === 'increment' ? onMore : onLess)()}
        style={s.slider}
        onLayout={({ nativeEvent }) => {
          width.current = nativeEvent.layout.width;
        }}
      >
        <View style={[s.fill, { width: `${filled}%` }]} />
        <View style={[s.marker, { left: `${filled}%` }]} />
      </View>
    </GestureDetector>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    control: { marginBottom: 12, gap: 10 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    hop: { flex: 1, ...textStyle.label, letterSpacing: 2, color: color.dim },
    value: { ...textStyle.title, fontWeight: '700', letterSpacing: 0, color: color.fg },
    hint: { flexShrink: 1, ...textStyle.label, color: color.dim },
    auto: {
      paddingHorizontal: 12,
      paddingVertical: 6,
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.xs,
    },
    autoOn: { backgroundColor: color.greenMuted, borderColor: color.greenMuted },
    autoText: { ...textStyle.label, letterSpacing: 1, color: color.green },
    autoTextOn: { fontWeight: '700', color: color.onFill },

    step: {
      width: 44,
      height: 44,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    sign: { ...textStyle.title, lineHeight: 24, color: color.green },
    slider: {
      flex: 1,
      height: 44,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
      overflow: 'hidden',
    },
    fill: { position: 'absolute', top: 0, bottom: 0, left: 0, backgroundColor: alpha(color.green, 0.22) },
    marker: { position: 'absolute', top: 0, bottom: 0, width: 3, marginLeft: -2, backgroundColor: color.green },
  };
});
