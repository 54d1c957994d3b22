/*
 * Draws a labelled text input with an error under it and, for a secret, a button that shows or
 * hides the text. The text belongs to the caller: it comes in as `value`, and edits go out through
 * `onChange`. The one thing kept here is whether a secret is shown, so it is hidden again after
 * each new mount.
 */
import type { Ref } from 'react';
import { useState } from 'react';
import { type KeyboardTypeOptions, Text, TextInput, type TextInputProps, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { EXTRA_WORDS } from '#/i18n/extraWords';
import { Press } from '#/ui/controls/Press';
import { IconEye, IconEyeOff } from '#/ui/icons';
import { themed, tokens } from '#/ui/theme';
import { fieldStyle } from './fieldStyle';

interface Props {
  label: string;
  value: string;
  onChange: (text: string) => void;
  onBlur?: () => void;
  onSubmitEditing?: () => void;
  /** Hides the text until the user reveals it. */
  secure?: boolean;
  placeholder?: string;
  keyboardType?: KeyboardTypeOptions;
  autoCapitalize?: TextInputProps['autoCapitalize'];
  /** Tells password managers what the field is for. */
  autoComplete?: TextInputProps['autoComplete'];
  /**
   * Goes on to the `TextInput` with the other props, so the caller can move the focus here.
   */
  ref?: Ref<TextInput>;
  autoFocus?: boolean;
  maxLength?: number;
  /**
   * Null and an empty string both mean no error, for the border as for the text.
   */
  error?: string | null;
}

/**
 * Props not named here land in `input` and go straight to the `TextInput`. They are spread first,
 * so what is set after them wins. Capitals are off unless asked for and autocorrect is off
 * throughout, which leaves names and passwords as typed.
 */
export function AuthField({ label, onChange, secure = false, autoCapitalize = 'none', error, ...input }: Props) {
  const lang = useLang();
  const [shown, setShown] = useState(false);
  // The icon and its label tell what a press will do, not the present state.
  const RevealIcon = shown ? IconEyeOff : IconEye;
  return (
    <View style={fieldStyle.wrap}>
      <Text style={fieldStyle.label}>{label}</Text>
      <View>
        <TextInput
          {...input}
          accessibilityLabel={label}
          onChangeText={onChange}
          secureTextEntry={secure && !shown}
          autoCapitalize={autoCapitalize}
          autoCorrect={false}
          placeholderTextColor={tokens.color.faint}
          style={[fieldStyle.control, secure && s.besideReveal, error && fieldStyle.controlError]}
        />
        {secure && (
          <Press
            reach={8}
            accessibilityRole="button"
            accessibilityLabel={EXTRA_WORDS[lang][shown ? 'hideText' : 'showText']}
            style={s.reveal}
            onPress={() => setShown(!shown)}
          >
            <RevealIcon size={20} color={tokens.color.dim} />
          </Press>
        )}
      </View>
      {error ? <Text style={fieldStyle.error}>{error}</Text> : null}
    </View>
  );
}

/**
 * The padding of 46 keeps a long text from running under the button, which is 44 wide and as tall
 * as the input.
 */
const s = themed(() => ({
  besideReveal: { paddingRight: 46 },
  reveal: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    width: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
