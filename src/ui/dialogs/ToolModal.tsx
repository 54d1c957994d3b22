/*
 * Puts a titled card on the shared `Dialog`: a head that stays in place, with the title and a ✕,
 * over a body that scrolls. The backdrop, the ✕ and the back key all end in the same `onClose`.
 * Nothing here changes `visible`, so the card stays until the caller does.
 */
import type { ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { OptionListHost } from '#/ui/fields/OptionList';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Dialog } from './Dialog';

interface ToolModalProps {
  visible: boolean;
  title: string;
  onClose: () => void;
  /** For a body of several pages: each one begins at its top. */
  page?: number;
  children: ReactNode;
}

/**
 * `page` is the `key` of the scroll view, so going from page 1 to 2 mounts a new one, scrolled to
 * its top. The children are mounted anew with it and lose their local state; what must last from
 * page to page belongs above this component.
 */
export function ToolModal({ visible, title, onClose, page, children }: ToolModalProps) {
  const lang = useLang();
  return (
    <Dialog
      form="card"
      visible={visible}
      label={title}
      onClose={onClose}
      closesOnBackdrop
      avoidsKeyboard
      style={s.sheet}
    >
      <View style={s.sheetHead}>
        <FitText numberOfLines={2} accessibilityRole="header" style={s.sheetTitle}>
          {title}
        </FitText>
        <Press reach={12} accessibilityRole="button" accessibilityLabel={t(lang, 'common.close')} onPress={onClose}>
          <Text style={s.cross}>✕</Text>
        </Press>
      </View>
      <ScrollView key={page} keyboardShouldPersistTaps="handled" style={s.sheetScroll}>
        <OptionListHost style={s.sheetBody}>{children}</OptionListHost>
      </ScrollView>
    </Dialog>
  );
}

/**
 * The card is as tall as its content, up to 82%. `flexGrow: 0` keeps a short body from stretching,
 * and `overflow` cuts the head's background to the card's round corners.
 */
const s = themed(() => {
  const { color, font } = tokens;
  return {
    sheet: { maxHeight: '82%', overflow: 'hidden' },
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
    cross: { ...textStyle.input, color: color.dim },
    sheetScroll: { flexGrow: 0 },
    sheetBody: { paddingTop: 14, paddingHorizontal: 14, paddingBottom: 16 },
  };
});
