import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Animated, Easing, Pressable, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { conf } from '#/core/conf';
import { fmtDateTime } from '#/i18n/dates';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { useTabSwipeRef } from '#/ui/page/TabSwipe';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { Aviso } from './avisos';

const { avisoAutoAdvanceMs, avisoCardHeight } = conf.ui;
const START = 14;
const TURN_FRACTION = 0.34;
const TURN_VELOCITY = 600;
const EXIT_MS = 180;
const ENTRY_MS = 260;
const RETURN_MS = 200;
const easeOut = Easing.out(Easing.cubic);

type Direction = -1 | 1;

interface Props {
  a: Aviso;
  onPress: () => void;
  /** -1 after the card left to the left, 1 after it left to the right. */
  onSwipe: (direction: Direction) => void;
  /** There is another card to turn to. */
  pageable: boolean;
}

export function SwipeAvisoCard({ a, onPress, onSwipe, pageable }: Props) {
  const { width } = useSafeAreaFrame();
  const tabSwipe = useTabSwipeRef();
  const [offset] = useState(() => new Animated.Value(0));
  const [manual, setManual] = useState(false);
  const touching = useRef(false);
  const lastTurn = useRef<Direction | 0>(0);
  const [turns, setTurns] = useState(0);

  const latest = useRef({ onSwipe, pageable });
  latest.current = { onSwipe, pageable };

  const leave = useCallback(
    (direction: Direction) =>
      Animated.timing(offset, { toValue: direction * width, duration: EXIT_MS, useNativeDriver: nativeDriver }).start(
        ({ finished }) => {
          if (!finished) return;
          lastTurn.current = direction;
          latest.current.onSwipe(direction);
          setTurns((count) => count + 1);
        },
      ),
    [offset, width],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: a card comes in after each turn, be it the same one because the others are gone
  useEffect(() => {
    offset.setValue(-lastTurn.current * width);
    if (lastTurn.current !== 0) {
      Animated.timing(offset, {
        toValue: 0,
        duration: ENTRY_MS,
        easing: easeOut,
        useNativeDriver: nativeDriver,
      }).start();
    }
    lastTurn.current = 0;
  }, [a.key, turns, width, offset]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each card gets its full time
  useEffect(() => {
    if (!pageable || manual) return;
    const timer = setInterval(() => {
      if (!touching.current) leave(-1);
    }, avisoAutoAdvanceMs);
    return () => clearInterval(timer);
  }, [a.key, pageable, manual, leave]);

  const pan = useMemo(() => {
    const gesture = Gesture.Pan()
      .runOnJS(true)
      .activeOffsetX([-START, START])
      .failOffsetY([-START, START])
      .onTouchesDown(() => {
        touching.current = true;
      })
      .onFinalize(() => {
        touching.current = false;
      })
      .onUpdate(({ translationX }) => offset.setValue(translationX))
      .onEnd(({ translationX, velocityX }) => {
        const turns = Math.abs(translationX) > width * TURN_FRACTION || Math.abs(velocityX) > TURN_VELOCITY;
        if (latest.current.pageable && turns) {
          setManual(true);
          leave(translationX < 0 ? -1 : 1);
        } else {
          Animated.timing(offset, {
            toValue: 0,
            duration: RETURN_MS,
            easing: easeOut,
            useNativeDriver: nativeDriver,
          }).start();
        }
      });
    return tabSwipe ? gesture.blocksExternalGesture(tabSwipe) : gesture;
  }, [offset, width, leave, tabSwipe]);

  const news = a.kind === 'news';
  return (
    <GestureDetector gesture={pan} touchAction="pan-y">
      <Animated.View style={{ transform: [{ translateX: offset }] }}>
        <Pressable accessibilityRole="button" onPress={onPress} style={[styles.card, { borderColor: a.accent }]}>
          <View style={styles.head}>
            <Text style={[styles.tag, { color: a.accent }]}>{a.tag}</Text>
            <Text style={styles.time}>{fmtDateTime(a.at, '')}</Text>
          </View>
          <Text numberOfLines={2} style={[styles.title, news && styles.newsTitle]}>
            {a.title}
          </Text>
          {a.body ? (
            <Text numberOfLines={news ? 3 : 1} style={news ? styles.newsBody : styles.body}>
              {a.body}
            </Text>
          ) : null}
        </Pressable>
      </Animated.View>
    </GestureDetector>
  );
}

const styles = themed(() => ({
  card: {
    height: avisoCardHeight,
    overflow: 'hidden',
    padding: 14,
    gap: 6,
    borderWidth: 1,
    borderRadius: tokens.radius.md,
    backgroundColor: tokens.color.panel,
  },
  head: { flexDirection: 'row', justifyContent: 'space-between' },
  tag: { ...textStyle.caption, fontWeight: '700', letterSpacing: 2 },
  time: { color: tokens.color.dim, ...textStyle.caption },
  title: { color: tokens.color.fg, ...textStyle.heading, fontWeight: '600', lineHeight: 21 },
  newsTitle: { fontSize: 18, lineHeight: 23 },
  body: { color: tokens.color.dim, ...textStyle.label },
  newsBody: { color: tokens.color.dim, ...textStyle.note, lineHeight: 18 },
}));
