import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Press } from '#/ui/controls/Press';
import { fieldStyle } from './fieldStyle';
import { OptionSheet } from './OptionSheet';
import type { Option } from './options';

interface Props {
  label: string;
  value: string;
  options: Option[];
  onChange: (value: string) => void;
  placeholder?: string;
  error?: string | null;
  disabled?: boolean;
}

export function PickerField({ label, value, options, onChange, placeholder = '—', error, disabled = false }: Props) {
  const [open, setOpen] = useState(false);
  const chosen = useMemo(() => options.find((option) => option.value === value), [options, value]);
  const shown = chosen?.label ?? placeholder;

  return (
    <View style={fieldStyle.wrap}>
      <Text style={fieldStyle.label}>{label}</Text>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${label}: ${shown}`}
        disabled={disabled}
        style={[fieldStyle.control, fieldStyle.row, error && fieldStyle.controlError, disabled && s.disabled]}
        onPress={() => setOpen(true)}
      >
        <Text numberOfLines={1} style={[chosen ? fieldStyle.value : fieldStyle.placeholder, s.shown]}>
          {shown}
        </Text>
        <Text style={fieldStyle.chev}>▸</Text>
      </Press>
      {error ? <Text style={fieldStyle.error}>{error}</Text> : null}

      <OptionSheet
        visible={open}
        label={label}
        value={value}
        options={options}
        onClose={() => setOpen(false)}
        onPick={(picked) => {
          onChange(picked);
          setOpen(false);
        }}
      />
    </View>
  );
}

const s = StyleSheet.create({
  disabled: { opacity: 0.4 },
  shown: { flexShrink: 1, marginRight: 8 },
});
