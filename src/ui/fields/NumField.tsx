import { useRef, useState } from 'react';
import { Pressable, Text, TextInput, type TextStyle, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { helpOn } from '#/i18n/extraWords';
import { num, wholeNum } from '#/i18n/numbers';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { fieldStyle } from './fieldStyle';
import { OptionList } from './OptionList';
import type { Option, PickProps } from './options';

interface NumFieldProps {
  label: string;
  value: string;
  onChange?: (text: string) => void;
  unit?: string;
  placeholder?: string;
  onHelp?: () => void;
  editable?: boolean;
  /** Asks for a keypad with a minus. */
  signed?: boolean;
  /** Marks a number that is not above 0. Refusing it is up to the form. */
  positive?: boolean;
  /** For a count: marks one below 0. Refusing it is up to the form. */
  whole?: boolean;
  /** Common values, in a list that opens under the field. */
  options?: Option[];
  onBlur?: () => void;
}

/** Spread `input` over the text input. While it is being typed, "0." is on its way to 0.25 and no fault yet. */
function useRefusal({ value: text, positive, whole, onBlur }: Omit<NumFieldProps, 'label'>) {
  const [typing, setTyping] = useState(false);
  const isNoAmount = positive && num(text) <= 0 && !(typing && /^0?[.,]?0?$/.test(text));
  // In signs, which every language reads.
  const refusal = isNoAmount ? '✕ ≤ 0' : whole && wholeNum(text) < 0 ? '✕ < 0' : null;
  return {
    refusal,
    input: {
      'aria-invalid': refusal !== null,
      onFocus: () => setTyping(true),
      onBlur: () => {
        setTyping(false);
        onBlur?.();
      },
    },
  };
}

/** Three fields share a row: larger letters would cut their figures, and 330 would read 33. */
const LARGEST_LETTERS = 1.3;

/** The list that opens under a field, until one of its options is picked. */
function useOptionList({ label, options, value, onChange }: PickProps & { label: string }) {
  const box = useRef<View>(null);
  const [open, setOpen] = useState(false);
  const pick = (picked: string) => {
    onChange(picked);
    setOpen(false);
  };
  return {
    box,
    open,
    toggle: () => setOpen(!open),
    list: open && <OptionList field={box} label={label} options={options} value={value} onPick={pick} />,
  };
}

export function NumField(props: NumFieldProps) {
  const lang = useLang();
  const { label, value, onChange = () => {}, unit, placeholder, onHelp, editable = true, signed, options } = props;
  const { refusal, input } = useRefusal(props);
  const { box, open, toggle, list } = useOptionList({ label, options: options ?? [], value, onChange });
  return (
    <View style={[s.field, open && s.raised]}>
      <View style={s.labelRow}>
        <FitText style={[s.label, s.shrink]}>{label}</FitText>
        {onHelp && (
          <Press
            reach={10}
            accessibilityRole="button"
            accessibilityLabel={helpOn(lang, label)}
            style={s.help}
            onPress={onHelp}
          >
            <Text style={s.helpMark}>?</Text>
          </Press>
        )}
      </View>
      <View ref={box} style={[s.box, !editable && s.boxLocked, refusal && fieldStyle.controlError]}>
        <TextInput
          {...input}
          accessibilityLabel={label}
          maxFontSizeMultiplier={LARGEST_LETTERS}
          value={value}
          onChangeText={onChange}
          editable={editable}
          keyboardType={signed ? 'numeric' : 'decimal-pad'}
          placeholder={placeholder}
          placeholderTextColor={tokens.color.faint}
          style={[s.input, !editable && s.inputLocked]}
        />
        {unit ? (
          <Text maxFontSizeMultiplier={LARGEST_LETTERS} style={[s.unit, !options && s.boxEnd]}>
            {unit}
          </Text>
        ) : null}
        {options && (
          <Press
            reach={4}
            accessibilityRole="button"
            accessibilityLabel={label}
            aria-expanded={open}
            style={s.toggle}
            onPress={toggle}
          >
            <Text style={s.toggleMark}>{open ? '▾' : '▸'}</Text>
          </Press>
        )}
        {list}
      </View>
      {refusal && (
        <Text accessibilityLiveRegion="polite" style={fieldStyle.error}>
          {refusal}
        </Text>
      )}
    </View>
  );
}

/** A number that is mostly one of a few. */
export const MassField = (props: NumFieldProps & PickProps) => <NumField {...props} />;

interface DropdownProps extends PickProps {
  label?: string;
  /** For a form whose other fields have larger labels. */
  labelStyle?: TextStyle;
  unit?: string;
}

export function Dropdown({ label, labelStyle, unit, options, value, onChange }: DropdownProps) {
  const shown = options.find((option) => option.value === value)?.label ?? (value || '—');
  const { box, open, toggle, list } = useOptionList({ label: label || shown, options, value, onChange });
  return (
    <View style={[s.field, open && s.raised]}>
      {label ? <FitText style={[s.label, s.dropdownLabel, labelStyle]}>{label}</FitText> : null}
      <View ref={box}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={label ? `${label}: ${shown}` : shown}
          aria-expanded={open}
          style={s.box}
          onPress={toggle}
        >
          <Text numberOfLines={1} style={s.shown}>
            {shown}
            {unit ? <Text style={s.unit}> {unit}</Text> : null}
          </Text>
          <Text style={[s.toggleMark, s.boxEnd]}>{open ? '▾' : '▸'}</Text>
        </Pressable>
        {list}
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    field: { marginBottom: 14 },
    raised: { zIndex: 1 },
    labelRow: {
      // Its "?" takes touches a little way into the box below.
      zIndex: 1,
      height: 16,
      marginBottom: 7,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
    },
    label: { ...textStyle.micro, color: color.dim, letterSpacing: 2 },
    shrink: { flexShrink: 1 },
    dropdownLabel: { marginBottom: 7 },
    help: {
      width: 16,
      height: 16,
      marginLeft: 6,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.xs,
      borderWidth: 1,
      borderColor: color.faint,
    },
    helpMark: { ...textStyle.label, lineHeight: 14, color: color.green },
    box: {
      flexDirection: 'row',
      alignItems: 'center',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    boxLocked: { backgroundColor: color.panel2, borderColor: color.borderSoft, borderStyle: 'dashed' },
    boxEnd: { marginRight: 13 },
    input: {
      flex: 1,
      minWidth: 0,
      paddingLeft: 13,
      paddingRight: 4,
      paddingVertical: 12,
      color: color.ink,
      ...textStyle.input,
    },
    inputLocked: { color: color.dim },
    shown: { flex: 1, paddingHorizontal: 13, paddingVertical: 12, color: color.ink, ...textStyle.input },
    unit: { ...textStyle.label, letterSpacing: 1, color: color.dim },
    toggle: { alignSelf: 'stretch', justifyContent: 'center', paddingLeft: 6, paddingRight: 13 },
    toggleMark: { ...textStyle.detail, color: color.dim },
  };
});
