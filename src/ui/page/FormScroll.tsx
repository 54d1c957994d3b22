import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { KeyboardAwareScrollView } from '#/platform/view/keyboardAware';
import { OptionListHost } from '#/ui/fields/OptionList';
import { tokens } from '#/ui/theme';

interface Props {
  contentContainerStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The scrolling content of a screen with inputs: the focused one stays above the keyboard. */
export function FormScroll({ contentContainerStyle, children }: Props) {
  return (
    <KeyboardAwareScrollView
      bottomOffset={24}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      bounces={false}
      style={{ backgroundColor: tokens.color.bg }}
      contentContainerStyle={s.fill}
    >
      <OptionListHost style={[s.fill, contentContainerStyle]}>{children}</OptionListHost>
    </KeyboardAwareScrollView>
  );
}

const s = StyleSheet.create({ fill: { flexGrow: 1 } });
