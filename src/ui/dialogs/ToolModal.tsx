import type { ReactNode } from 'react';
import { Modal, Pressable, ScrollView, Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { KeyboardAvoidingView } from '#/platform/view/keyboardAware';
import { Press } from '#/ui/controls/Press';
import { OptionListHost } from '#/ui/fields/OptionList';
import { alpha, themed, tokens } from '#/ui/theme';

interface ToolModalProps {
  visible: boolean;
  title: string;
  onClose: () => void;
  children: ReactNode;
}

export function ToolModal({ visible, title, onClose, children }: ToolModalProps) {
  const lang = useLang();
  return (
    <Modal
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      aria-label={title}
      tabIndex={-1}
      onRequestClose={onClose}
    >
      <KeyboardAvoidingView behavior="padding" style={s.stage}>
        <Pressable accessible={false} aria-hidden tabIndex={-1} style={s.backdrop} onPress={onClose} />
        <View style={s.sheet}>
          <View style={s.sheetHead}>
            <Text accessibilityRole="header" numberOfLines={1} style={s.sheetTitle}>
              {title}
            </Text>
            <Press reach={12} accessibilityRole="button" accessibilityLabel={t(lang, 'common.close')} onPress={onClose}>
              <Text style={s.cross}>✕</Text>
            </Press>
          </View>
          <ScrollView keyboardShouldPersistTaps="handled" style={s.sheetScroll}>
            <OptionListHost style={s.sheetBody}>{children}</OptionListHost>
          </ScrollView>
        </View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    stage: { flex: 1, justifyContent: 'center', paddingHorizontal: 16 },
    backdrop: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, backgroundColor: alpha('#000000', 0.72) },
    sheet: {
      maxHeight: '82%',
      overflow: 'hidden',
      backgroundColor: color.bg,
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.lg,
    },
    sheetHead: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingHorizontal: 14,
      paddingVertical: 12,
      backgroundColor: color.panel,
      borderBottomWidth: 1,
      borderBottomColor: color.borderSoft,
    },
    sheetTitle: { flex: 1, marginRight: 12, fontFamily: font.display, fontSize: 15, letterSpacing: 1, color: color.fg },
    cross: { fontFamily: font.mono, fontSize: 16, color: color.dim },
    sheetScroll: { flexGrow: 0 },
    sheetBody: { paddingTop: 14, paddingHorizontal: 14, paddingBottom: 16 },
  };
});
