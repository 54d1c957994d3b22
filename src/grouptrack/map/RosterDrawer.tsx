/*
 * The two halves of the member list on a map screen: a button with the number of members, and the
 * drawer it is meant to open. Neither holds the open state. The screen passes `visible` and the
 * count, and reacts to `onPress` and `onClose`. The rows are the caller's children, so the drawer
 * supplies only the header, the scrolling and the distance from the screen's edges.
 */
import type { ReactNode } from 'react';
import { type DimensionValue, ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { Dialog } from '#/ui/dialogs/Dialog';
import { IconGroup } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/**
 * The icon has no text, so the spoken label joins the title and the count. A count of 0 is still
 * shown.
 */
export function RosterButton({ count, onPress }: { count: number; onPress: () => void }) {
  const lang = useLang();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${t(lang, 'grouptrack.roster_title')} ${count}`}
      style={s.button}
      onPress={onPress}
    >
      <IconGroup color={tokens.color.green} size={20} />
      <Text style={s.badge}>{count}</Text>
    </Press>
  );
}

interface Props {
  visible: boolean;
  onClose: () => void;
  width?: DimensionValue;
  /** Stands at the right of the title. */
  action?: ReactNode;
  children: ReactNode;
}

/**
 * Both the spoken label of the dialog and the visible header use the same title. A press on the
 * backdrop closes the drawer through `onClose`, as other ways of closing do.
 */
export function RosterDrawer({ visible, onClose, width = '50%', action, children }: Props) {
  const title = t(useLang(), 'grouptrack.roster_title');
  // The insets keep the header and the last row clear of a notch or system bar. With a top inset
  // of 47 the header starts 65 down, because `paddingTop` wins over the general `padding` of 12.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <Dialog form="drawer" closesOnBackdrop visible={visible} label={title} onClose={onClose} style={{ width }}>
      <View style={[s.head, { paddingTop: top + 18 }]}>
        <FitText accessibilityRole="header" style={s.title}>
          {title}
        </FitText>
        {action}
      </View>
      <ScrollView contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: bottom + 12 }}>{children}</ScrollView>
    </Dialog>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    button: {
      width: 40,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    badge: {
      position: 'absolute',
      // At the top the offline strip would cover it.
      bottom: -7,
      right: -6,
      minWidth: 16,
      paddingHorizontal: 3,
      ...textStyle.caption,
      lineHeight: 16,
      fontWeight: '700',
      textAlign: 'center',
      color: color.onGreen,
      backgroundColor: color.green,
      borderRadius: radius.pill,
    },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 8,
      padding: 12,
      paddingBottom: 16,
    },
    title: { flexShrink: 1, ...textStyle.detail, letterSpacing: 2, color: color.green },
  };
});
