import { useEffect, useState } from 'react';
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import type { AlertButton, ShowAlert } from './contract';

interface AlertRequest {
  title: string;
  message?: string;
  buttons: AlertButton[];
}

// Several alerts can be asked for at once; like the system's they show one after another.
let queue: AlertRequest[] = [];
let redraw = () => {};

export const showOwnAlert: ShowAlert = (title, message, buttons) => {
  queue = [...queue, { title, message, buttons: buttons?.length ? buttons : [{ text: 'OK' }] }];
  redraw();
};

const DOUBLE_TAP_MS = 400;

let shieldTimer: ReturnType<typeof setTimeout> | undefined;

/** Call it when an alert closes. The second tap on its button was not meant for what lies beneath. */
export function shieldScreens(): void {
  clearTimeout(shieldTimer);
  shieldTimer = setTimeout(() => {
    shieldTimer = undefined;
    redraw();
  }, DOUBLE_TAP_MS);
  redraw();
}

/** Draws the alerts. The root mounts it once, over everything else. */
export function AlertHost() {
  const [, setTick] = useState(0);
  useEffect(() => {
    redraw = () => setTick((tick) => tick + 1);
    redraw();
    return () => {
      redraw = () => {};
    };
  }, []);

  const request = queue[0];
  const shield = shieldTimer ? <View style={[StyleSheet.absoluteFill, styles.shield]} /> : null;
  if (!request) return shield;
  const close = (button?: AlertButton) => {
    queue = queue.slice(1);
    shieldScreens();
    button?.onPress?.();
  };
  const dismiss = () => close(request.buttons.find((button) => button.style === 'cancel'));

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
      <View style={styles.scrim}>
        <Pressable style={StyleSheet.absoluteFill} onPress={dismiss} accessible={false} tabIndex={-1} />
        <View style={styles.card} role="alertdialog" aria-label={request.title}>
          <Text style={styles.title}>{request.title}</Text>
          {request.message ? <Text style={styles.message}>{request.message}</Text> : null}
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

// The system's alert keeps its own colours whatever the app's theme, and so does this one.
const styles = StyleSheet.create({
  // On Android, a gesture's touches go through what has no background.
  shield: { backgroundColor: '#00000001' },
  scrim: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 28, backgroundColor: 'rgba(0,0,0,0.6)' },
  card: { width: '100%', maxWidth: 340, padding: 22, borderRadius: 18, backgroundColor: '#22292a' },
  title: { color: '#f2f9f4', fontSize: 18, fontWeight: '600' },
  message: { color: '#b9c6bd', fontSize: 14, lineHeight: 20, marginTop: 10 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 6, marginTop: 18 },
  stacked: { flexDirection: 'column', flexWrap: 'nowrap', alignItems: 'flex-end' },
  button: { minHeight: 44, minWidth: 64, paddingHorizontal: 14, alignItems: 'center', justifyContent: 'center' },
  label: { color: '#57f08a', fontSize: 15, fontWeight: '600' },
  destructive: { color: '#ff7a6a' },
});
