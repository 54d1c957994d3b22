/*
 * Shows a countdown as clock text above a shrinking bar and reports when it runs out. An interval
 * samples the wall clock into state, countdownAt derives the figures from that sample on render,
 * and an effect calls onExpire once the seconds reach zero.
 */
import { useEffect, useRef, useState } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Bar } from './pieces';
import { countdownAt } from './progress';
import { clockText } from './texts';

const TICK_MS = 120;

interface Props {
  endsAt: number;
  totalMs: number;
  /** Called once at the most. */
  onExpire: () => void;
  warnSec?: number;
  style?: StyleProp<ViewStyle>;
}

export function CountdownTimer({ endsAt, totalMs, onExpire, warnSec = 10, style }: Props) {
  const [now, setNow] = useState(Date.now);
  // A ref, so setting it causes no render. It stays true while mounted, so a later endsAt does not
  // arm onExpire again.
  const expired = useRef(false);
  const { seconds, share, opacity, tone } = countdownAt(now, endsAt, totalMs, warnSec);
  const color = tokens.color[tone];

  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), TICK_MS);
    return () => clearInterval(timer);
  }, []);
  useEffect(() => {
    // The seconds are rounded up, so 1 ms left still counts as 1. A new onExpire function runs
    // this effect again, and the ref then prevents a second call.
    if (seconds > 0 || expired.current) return;
    expired.current = true;
    onExpire();
  }, [seconds, onExpire]);

  return (
    <View style={style}>
      <Text accessibilityRole="timer" style={[s.time, { color, opacity }]}>
        {clockText(seconds)}
      </Text>
      <Bar pct={share} color={color} height={3} />
    </View>
  );
}

const s = themed(() => ({
  time: { ...textStyle.headline, fontWeight: '700', fontVariant: ['tabular-nums'], textAlign: 'center' },
}));
