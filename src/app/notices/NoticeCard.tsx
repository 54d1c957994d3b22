import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { Dialog } from '#/ui/dialogs/Dialog';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Props {
  visible: boolean;
  title: string;
  lead: string;
  action: { label: string; onPress: () => void; disabled?: boolean };
  /** The quiet way out, which the back key takes too. */
  later: { label: string; onPress: () => void };
  /** For a card with a text field. */
  avoidsKeyboard?: boolean;
  children: ReactNode;
}

/** A question to the user over whatever screen is showing. Its two answers stay in view while the rest scrolls. */
export function NoticeCard({ visible, title, lead, action, later, avoidsKeyboard, children }: Props) {
  return (
    <Dialog
      form="card"
      visible={visible}
      label={title}
      onClose={later.onPress}
      avoidsKeyboard={avoidsKeyboard}
      margin={20}
      style={styles.card}
    >
      <View style={styles.bar} />
      <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        <Text style={styles.title} accessibilityRole="header">
          {title}
        </Text>
        <Text style={styles.lead}>{lead}</Text>
        {children}
      </ScrollView>
      <View style={styles.buttons}>
        <Button
          label={action.label}
          onPress={action.onPress}
          disabled={action.disabled}
          style={action.disabled && styles.off}
        />
        <Press reach={6} accessibilityRole="button" style={styles.later} onPress={later.onPress}>
          <Text style={styles.laterText}>{later.label}</Text>
        </Press>
      </View>
    </Dialog>
  );
}

const styles = themed(() => ({
  card: { maxWidth: 420, maxHeight: '94%', overflow: 'hidden' },
  bar: { height: 3, backgroundColor: tokens.color.green },
  content: { padding: 20, paddingBottom: 8 },
  title: { color: tokens.color.fg, fontFamily: tokens.font.display, fontSize: 19, fontWeight: '700', letterSpacing: 1 },
  lead: { marginTop: 8, color: tokens.color.ink, fontSize: 15, lineHeight: 21 },
  buttons: { padding: 20, paddingTop: 12 },
  off: { opacity: 0.4 },
  later: { alignSelf: 'center', minHeight: 40, marginTop: 6, paddingHorizontal: 16, justifyContent: 'center' },
  laterText: { color: tokens.color.dim, ...textStyle.data },
}));
