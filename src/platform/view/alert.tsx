import { useEffect, useState } from 'react';
import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { AlertButton, ShowAlert } from './contract';

interface AlertRequest {
  id: number;
  title: string;
  message?: string;
  buttons: AlertButton[];
}

// Android's own dialog closes one that is still unread, and takes three buttons at most.
let queue: AlertRequest[] = [];
let count = 0;
let redraw = () => {};

const DOUBLE_TAP_MS = 400;

let shieldTimer: ReturnType<typeof setTimeout> | undefined;

/** The second tap of a double one was meant neither for the alert that the first opened, nor for what lies beneath. */
function show(next: AlertRequest[]): void {
  queue = next;
  shieldTimer ??= setTimeout(() => {
    shieldTimer = undefined;
    redraw();
  }, DOUBLE_TAP_MS);
  redraw();
}

/** What is asked for while an alert shows, or before the first screen, follows after it. */
export const showAlert: ShowAlert = (title, message, buttons) => {
  count += 1;
  show([...queue, { id: count, title, message, buttons: buttons?.length ? buttons : [{ text: 'OK' }] }]);
};

/** Draws the alerts. The root mounts it once, over everything else. */
export function AlertHost() {
  const [, setTick] = useState(0);
  // Nothing is undone at the end: Android may end one window's host after the next one's has begun.
  useEffect(() => {
    redraw = () => setTick((tick) => tick + 1);
    redraw();
  }, []);

  const request = queue[0];
  const shield = shieldTimer ? <View style={[StyleSheet.absoluteFill, styles.shield]} /> : null;
  if (!request) return shield;
  const close = (button?: AlertButton) => {
    // A busy phone hands over both taps of a double one before it draws again.
    if (queue[0] !== request) return;
    show(queue.slice(1));
    button?.onPress?.();
  };
  const dismiss = () => {
    // The back key goes past the shield.
    if (!shieldTimer) close(request.buttons.find((button) => button.style === 'cancel'));
  };

  // One window for all: between two, the screen beneath would flash up and take a tap.
  return (
    <Modal
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      aria-label={request.title}
      tabIndex={-1}
      onRequestClose={dismiss}
    >
      <View style={styles.scrim} aria-live="polite">
        <Pressable style={StyleSheet.absoluteFill} onPress={dismiss} accessible={false} tabIndex={-1} />
        {/* A tap that a busy phone hands over late must not press the button of the next alert. */}
        <View key={request.id} style={styles.card} role="alertdialog" aria-label={request.title}>
          <Text style={styles.title}>{request.title}</Text>
          {request.message ? (
            <ScrollView style={styles.message}>
              <Text style={styles.words}>{request.message}</Text>
            </ScrollView>
          ) : null}
          <View style={[styles.buttons, request.buttons.length > 2 && styles.stacked]}>
            {request.buttons.map((button) => (
              <Pressable key={button.text} role="button" style={styles.button} onPress={() => close(button)}>
                <Text style={[styles.label, button.style === 'destructive' && styles.destructive]}>{button.text}</Text>
              </Pressable>
            ))}
          </View>
        </View>
        {shield}
      </View>
    </Modal>
  );
}

// As the system's alerts do, it keeps its own colours whatever the app's theme.
const styles = StyleSheet.create({
  // On Android, a gesture's touches go through what has no background.
  shield: { backgroundColor: '#00000001' },
  scrim: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 28, backgroundColor: 'rgba(0,0,0,0.6)' },
  card: { width: '100%', maxWidth: 340, maxHeight: '100%', padding: 22, borderRadius: 18, backgroundColor: '#22292a' },
  title: { color: '#f2f9f4', fontSize: 18, fontWeight: '600' },
  // Large letters may need more than the screen, and the buttons must stay on it.
  message: { flexGrow: 0, flexShrink: 1, marginTop: 10 },
  words: { color: '#b9c6bd', fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 6, marginTop: 18 },
  stacked: { flexDirection: 'column', flexWrap: 'nowrap', alignItems: 'flex-end' },
  button: { minHeight: 44, minWidth: 64, paddingHorizontal: 14, alignItems: 'center', justifyContent: 'center' },
  label: { color: '#57f08a', fontSize: 15, fontWeight: '600' },
  destructive: { color: '#ff7a6a' },
});
