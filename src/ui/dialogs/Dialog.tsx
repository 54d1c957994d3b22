import type { ReactNode } from 'react';
import { Modal, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { KeyboardAvoidingView } from '#/platform/view/keyboardAware';
import { alpha, themed, tokens } from '#/ui/theme';

interface Common {
  visible: boolean;
  /** What a screen reader calls the dialog. */
  label: string;
  /** The back key always calls it. */
  onClose: () => void;
  /** Of the box that holds the children. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

interface BoxProps extends Common {
  /** A card in the middle, a sheet that slides up from the bottom or a drawer at the right; each over a backdrop. */
  form: 'card' | 'sheet' | 'drawer';
  closesOnBackdrop?: boolean;
  avoidsKeyboard?: boolean;
  /** Kept free all round the box (the keyboard's room replaces it below). Without it a card keeps 16 at its sides. */
  margin?: number;
}

interface ScreenProps extends Common {
  /** The whole screen: an opaque page, or a dark viewer for a picture, which any tap closes. */
  form: 'full' | 'viewer';
}

/** The window under every modal. For a card with a title, a ✕ and a scrolling body, take `ToolModal`. */
export function Dialog(props: BoxProps | ScreenProps) {
  const { visible, form, label, onClose } = props;
  return (
    <Modal
      visible={visible}
      transparent={form !== 'full'}
      animationType={form === 'sheet' ? 'slide' : 'fade'}
      statusBarTranslucent
      navigationBarTranslucent
      aria-label={label}
      // In a browser the window takes the focus, or its first control would. A viewer is all one control.
      tabIndex={form === 'viewer' ? undefined : -1}
      onRequestClose={onClose}
    >
      <Content {...props} />
    </Modal>
  );
}

function Content(props: BoxProps | ScreenProps) {
  switch (props.form) {
    case 'card':
    case 'sheet':
    case 'drawer':
      return <Box {...props} />;
    case 'full':
      return <View style={[s.full, props.style]}>{props.children}</View>;
    case 'viewer':
      return <Viewer {...props} />;
  }
}

function Box({ form, onClose, closesOnBackdrop, avoidsKeyboard, margin, style, children }: BoxProps) {
  const room = margin === undefined ? form === 'card' && s.cardSides : { padding: margin };
  const backdrop = [StyleSheet.absoluteFill, s[`${form}Backdrop`]];
  const stage = [s[`${form}Stage`], room];
  const layers = (
    <>
      {closesOnBackdrop ? (
        <Pressable accessible={false} aria-hidden tabIndex={-1} style={backdrop} onPress={onClose} />
      ) : (
        <View style={backdrop} />
      )}
      <View style={[s[form], style]}>{children}</View>
    </>
  );
  if (!avoidsKeyboard) return <View style={stage}>{layers}</View>;
  return (
    <KeyboardAvoidingView behavior="padding" style={stage}>
      {layers}
    </KeyboardAvoidingView>
  );
}

function Viewer({ onClose, style, children }: ScreenProps) {
  const lang = useLang();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t(lang, 'common.close')}
      style={[s.viewer, style]}
      onPress={onClose}
    >
      {children}
    </Pressable>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    cardStage: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    cardSides: { paddingHorizontal: 16 },
    cardBackdrop: { backgroundColor: alpha('#000000', 0.72) },
    card: {
      width: '100%',
      backgroundColor: color.bg,
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.lg,
    },
    sheetStage: { flex: 1, justifyContent: 'flex-end' },
    sheetBackdrop: { backgroundColor: '#000000bb' },
    sheet: {
      maxHeight: '85%',
      paddingHorizontal: 16,
      backgroundColor: color.bg,
      borderTopWidth: 1,
      borderTopColor: color.border,
    },
    drawerStage: { flex: 1, alignItems: 'flex-end' },
    drawerBackdrop: { backgroundColor: alpha('#000000', 0.5) },
    drawer: { flex: 1, backgroundColor: color.bg, borderLeftWidth: 1, borderLeftColor: color.border },
    full: { flex: 1, backgroundColor: color.bg },
    viewer: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: alpha('#000000', 0.92) },
  };
});
