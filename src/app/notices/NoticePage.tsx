import { type ReactNode, useState } from 'react';
import { ScrollView, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';
import { Dialog } from '#/ui/dialogs/Dialog';
import { themed } from '#/ui/theme';

const SWIPE = { activate_offset_y: 24, fail_offset_x: 28, commit_distance: 90, commit_velocity: 600 };

interface Props {
  visible: boolean;
  title: string;
  /** The back key, a swipe down and the page's own button. */
  onDismiss: () => void;
  style: ViewStyle;
  grabColor: string;
  /** Stays in place under the scrolling content. */
  button: ReactNode;
  children: ReactNode;
}

/** A full-screen notice that a swipe down closes. */
export function NoticePage({ visible, title, onDismiss, style, grabColor, button, children }: Props) {
  const [height, setHeight] = useState(0);
  const [contentHeight, setContentHeight] = useState(0);
  const pan = Gesture.Pan()
    .runOnJS(true)
    .activeOffsetY(SWIPE.activate_offset_y)
    .failOffsetX([-SWIPE.fail_offset_x, SWIPE.fail_offset_x])
    .onEnd(({ translationY, velocityY }) => {
      if (translationY >= SWIPE.commit_distance || velocityY >= SWIPE.commit_velocity) onDismiss();
    });
  return (
    <Dialog form="full" visible={visible} label={title} onClose={onDismiss}>
      <GestureHandlerRootView style={styles.root}>
        <GestureDetector gesture={pan}>
          <View style={[styles.page, style]}>
            <View style={[styles.grab, { backgroundColor: grabColor }]} />
            <ScrollView
              // Where all fits, the swipe gets the drags.
              scrollEnabled={contentHeight > height + 1}
              onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
              onContentSizeChange={(_, total) => setContentHeight(total)}
              contentContainerStyle={styles.content}
            >
              {children}
            </ScrollView>
            {button}
          </View>
        </GestureDetector>
      </GestureHandlerRootView>
    </Dialog>
  );
}

const styles = themed(() => ({
  root: { flex: 1 },
  page: { flex: 1, gap: 12, paddingHorizontal: 24 },
  grab: { alignSelf: 'center', width: 44, height: 5, borderRadius: 3 },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 20 },
}));
