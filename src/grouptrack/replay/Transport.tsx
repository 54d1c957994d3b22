import { useMemo, useRef } from 'react';
import { Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { conf } from '#/core/conf';
import { MapChip } from '#/grouptrack/map/MapChip';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { onKeys } from '#/platform/view/keys';
import { Press } from '#/ui/controls/Press';
import { useStable } from '#/ui/hooks/useStable';
import { IconPause, IconPlay, IconRewind } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { fmtClock } from './timeTexts';
import { fractionAt, type Playback } from './usePlayback';

export function Transport({ playback }: { playback: Playback }) {
  const lang = useLang();
  const { playing } = playback;
  const IconToggle = playing ? IconPause : IconPlay;
  return (
    <View style={s.bar}>
      <View style={s.row}>
        <Press
          accessibilityRole="button"
          accessibilityLabel={t(lang, 'grouptrack.replay_rewind')}
          style={s.button}
          onPress={playback.rewind}
        >
          <IconRewind color={tokens.color.fg} size={18} />
        </Press>
        <Press
          accessibilityRole="button"
          accessibilityLabel={t(lang, playing ? 'grouptrack.replay_pause' : 'grouptrack.replay_play')}
          style={[s.button, s.play]}
          onPress={playback.toggle}
        >
          <IconToggle color={tokens.color.onGreen} size={18} />
        </Press>
        <Progress playback={playback} />
      </View>
      <View accessibilityRole="radiogroup" style={s.row}>
        {conf.groupTrack.trackView.playbackSpeeds.map((speed) => (
          <MapChip
            key={speed}
            kind="radio"
            label={`${speed}×`}
            on={speed === playback.speed}
            color={tokens.color.amber}
            style={s.speed}
            onPress={() => playback.setSpeed(speed)}
          />
        ))}
      </View>
    </View>
  );
}

function Progress({ playback }: { playback: Playback }) {
  const { t: now, from, to } = playback.time.use() ?? { t: 0, from: 0, to: 0 };
  const [elapsed, total] = [fmtClock(now - from), fmtClock(to - from)];
  return (
    <>
      <Scrubber fraction={fractionAt(now, from, to)} label={`${elapsed} / ${total}`} onScrub={playback.scrub} />
      {/* As wide as it will ever be, so that the scrubber keeps its length under the finger. */}
      <Text style={[s.clock, { minWidth: 13 * total.length + 6 }]}>
        {elapsed}
        <Text style={s.total}> / {total}</Text>
      </Text>
    </>
  );
}

/** For screen readers and arrow keys. */
const STEP = 0.05;
const STEPS = [{ name: 'decrement' }, { name: 'increment' }];

function Scrubber({ fraction, label, onScrub }: { fraction: number; label: string; onScrub: (x: number) => void }) {
  const width = useRef(0);
  const touch = useStable(({ x }: { x: number }) => {
    if (width.current > 0) onScrub(x / width.current);
  });
  const gesture = useMemo(
    () => Gesture.Pan().runOnJS(true).minDistance(0).onBegin(touch).onStart(touch).onUpdate(touch),
    [touch],
  );
  const step = (by: number) => onScrub(fraction + by);
  const percent = 100 * fraction;

  return (
    <GestureDetector gesture={gesture}>
      <View
        accessible
        focusable
        accessibilityRole="adjustable"
        accessibilityLabel={label}
        aria-valuenow={Math.round(percent)}
        accessibilityActions={STEPS}
        onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? STEP : -STEP)}
        {...onKeys({ ArrowLeft: () => step(-STEP), ArrowRight: () => step(STEP) })}
        style={s.scrubber}
        onLayout={({ nativeEvent }) => {
          width.current = nativeEvent.layout.width;
        }}
      >
        <View style={s.track}>
          <View style={[s.filled, { width: `${percent}%` }]} />
          <View style={[s.knob, { left: `${percent}%` }]} />
        </View>
      </View>
    </GestureDetector>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    bar: { gap: 10, padding: 10, borderTopWidth: 1, borderTopColor: color.borderSoft },
    row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    button: {
      width: 42,
      height: 40,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    play: { backgroundColor: color.green, borderColor: color.green },
    scrubber: { flex: 1, height: 44, justifyContent: 'center', marginHorizontal: 8 },
    track: { height: 4, backgroundColor: color.borderSoft, borderRadius: radius.pill, pointerEvents: 'none' },
    filled: { height: 4, backgroundColor: color.green, borderRadius: radius.pill },
    knob: {
      position: 'absolute',
      top: -6,
      width: 16,
      height: 16,
      marginLeft: -8,
      backgroundColor: color.green,
      borderRadius: radius.pill,
    },
    clock: { ...textStyle.label, textAlign: 'right', fontVariant: ['tabular-nums'], color: color.fg },
    total: { color: color.dim },
    speed: { flex: 1 },
  };
});
