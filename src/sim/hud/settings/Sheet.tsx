/*
 * Shows its children in a sheet that slides over the scene and can be dragged down to close. One
 * animated value, `away`, drives everything: 0 is open, 1 is a full sheet height down, and both
 * the position and the scrim's opacity are derived from it. The slide hook moves it when `open`
 * changes, and the drag writes it directly while a finger pulls. The parent owns `open`; handle,
 * drag and back only call `onClose`.
 */
import { type ReactNode, useMemo, useRef, useState } from 'react';
import { Animated, PanResponder, ScrollView, View } from 'react-native';
import { useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { useClosedByBack } from '#/sim/hud/backRule';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { useSlide } from '#/sim/hud/useSlide';
import { Press } from '#/ui/controls/Press';
import { useStable } from '#/ui/hooks/useStable';
import { alpha, themed, tokens } from '#/ui/theme';

/**
 * The smaller of this and the window's share wins: a window of 800 gives 736, one of 900 would
 * give 828 and is held at 780.
 */
const MAX_HEIGHT = 780;
const WINDOW_SHARE = 0.92;
/**
 * Used for the handle's style and for telling whether a touch began on it, so the two can't drift
 * apart.
 */
const HANDLE_HEIGHT = 42;
const SLIDE_MS = 300;
/**
 * Up to this distance the touch is left to the rows and the scroll view, so a tap with a slight
 * slip still counts as a tap.
 */
const FOLLOW_DY = 10;
/**
 * Counted from where the finger came down. The responder's own `dy` starts after the first 10
 * points, so a slow release has to come more than 110 further down.
 */
const DISMISS_DY = 120;
/** Points per millisecond. */
const DISMISS_SPEED = 0.8;
const SPRING = { damping: 18, stiffness: 200 };

/** A drag down takes the sheet along, unless it has scrolled content to bring back first. */
function useDragDown(away: Animated.Value, height: number, onDismiss: () => void) {
  // The sheet stands on the window's bottom edge: in a window of 800 a sheet of 736 begins at 64,
  // and its handle reaches to 106.
  const top = useSafeAreaFrame().height - height;
  const dismiss = useStable(onDismiss);
  const [dragging, setDragging] = useState(false);
  // Refs, because the handlers need the latest value between renders and a change here should not
  // cause one.
  const scrolled = useRef(false);
  const byHandle = useRef(false);
  // Kept between renders, since a new responder in the middle of a drag would lose the gesture.
  // This is why `onDismiss` is wrapped first.
  const { panHandlers } = useMemo(() => {
    // Touches are let back in either way. A dismissal is left to the parent; otherwise the sheet
    // springs back to open, clamped because an overshoot below 0 would lift its lower edge off the
    // window's bottom.
    const letGo = (dismissed: boolean) => {
      setDragging(false);
      if (dismissed) dismiss();
      else
        Animated.spring(away, {
          toValue: 0,
          ...SPRING,
          overshootClamping: true,
          useNativeDriver: nativeDriver,
        }).start();
    };
    return PanResponder.create({
      // Only notes where the touch began and never claims it. The capture phase runs before the
      // children's handlers, so this is noted even when a row then takes the touch.
      onStartShouldSetPanResponderCapture: ({ nativeEvent }) => {
        byHandle.current = nativeEvent.pageY < top + HANDLE_HEIGHT;
        return false;
      },
      // Claims the move ahead of the scroll view. From the handle a drag works at any scroll
      // position; elsewhere the content has to be at its top.
      onMoveShouldSetPanResponderCapture: (_, { dy }) => dy > FOLLOW_DY && (byHandle.current || !scrolled.current),
      onPanResponderGrant: () => setDragging(true),
      // A pull of 184 on a sheet of 736 gives 0.25. Upward movement is held at 0, as the sheet
      // can't go higher than open.
      onPanResponderMove: (_, { dy }) => away.setValue(Math.max(0, dy) / height),
      // The way is counted anew from where the sheet began to follow.
      onPanResponderRelease: (_, { dy, vy }) => letGo(dy + FOLLOW_DY > DISMISS_DY || vy > DISMISS_SPEED),
      // A gesture taken away by something else is no decision to close, so the sheet returns.
      onPanResponderTerminate: () => letGo(false),
    });
  }, [away, top, height, dismiss]);
  return { panHandlers, dragging, scrolled };
}

interface Props {
  open: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** Slides up from the bottom. What it holds stays mounted while it is closed. */
export function Sheet({ open, onClose, children }: Props) {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  const maxHeight = Math.min(MAX_HEIGHT, Math.round(useSafeAreaFrame().height * WINDOW_SHARE));
  const [measured, setMeasured] = useState(0);
  // Until the first layout nothing is measured and 0 falls through to the maximum. After that a
  // sheet with little content uses its own, smaller height, so 1 still means just out of view.
  const height = measured || maxHeight;
  const { away, inSight } = useSlide(open, SLIDE_MS);
  const { panHandlers, dragging, scrolled } = useDragDown(away, height, onClose);
  useClosedByBack(open, LAYER.drawer, onClose);
  const opacity = away.interpolate({ inputRange: [0, 1], outputRange: [1, 0] });
  const translateY = away.interpolate({ inputRange: [0, 1], outputRange: [0, height] });
  // On closing, the layer lets touches through at once, while `display: 'none'` waits until the
  // slide hook reports it out of sight. Hiding it right away would cut off the animation.
  return (
    <View style={[hud.fill, s.layer, !open && hud.inert, !inSight && s.hidden]}>
      <Animated.View style={[hud.fill, s.scrim, { opacity }]} />
      <Animated.View
        testID="drawer"
        {...panHandlers}
        style={[s.sheet, { maxHeight, transform: [{ translateY }] }]}
        onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.height)}
      >
        {/* A mouse that lets go of the sheet would otherwise click the row that came along under it. */}
        <View style={[s.inside, dragging && hud.inert]}>
          <Press
            accessibilityRole="button"
            accessibilityLabel={t(lang, 'common.close')}
            style={s.handle}
            onPress={onClose}
          >
            <View style={s.grabber} />
          </Press>
          <ScrollView
            showsVerticalScrollIndicator={false}
            scrollEventThrottle={32}
            contentContainerStyle={[s.content, { paddingBottom: bottom + 16 }]}
            onScroll={({ nativeEvent }) => {
              // The bounce at the top reports negative offsets, which count as not scrolled, so a
              // pull there can take the sheet.
              scrolled.current = nativeEvent.contentOffset.y > 0;
            }}
          >
            {children}
          </ScrollView>
        </View>
      </Animated.View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  // `flex-end` puts the sheet at the bottom, and `overflow: 'hidden'` cuts off what has slid below
  // the edge. `inside` may shrink, which holds long content to the sheet's maximum height and
  // leaves the rest to scrolling.
  return {
    layer: { zIndex: LAYER.drawer, justifyContent: 'flex-end', overflow: 'hidden' },
    hidden: { display: 'none' },
    scrim: { backgroundColor: alpha(color.bg, 0.6) },
    sheet: {
      backgroundColor: color.panel,
      borderWidth: 1,
      borderBottomWidth: 0,
      borderColor: color.border,
      borderTopLeftRadius: radius.lg,
      borderTopRightRadius: radius.lg,
    },
    inside: { flexShrink: 1 },
    handle: { height: HANDLE_HEIGHT, alignItems: 'center', justifyContent: 'center' },
    grabber: { width: 44, height: 5, backgroundColor: color.dim, borderRadius: radius.pill },
    content: { paddingHorizontal: 18 },
  };
});
