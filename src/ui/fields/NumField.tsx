import { type ReactNode, useRef, useState } from 'react';
import { Modal, Pressable, ScrollView, Text, TextInput, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { KeyboardAvoidingView } from '#/platform/view/keyboardAware';
import { Press } from '#/ui/controls/Press';
import { alpha, themed, tokens } from '#/ui/theme';
import { OptionList, OptionListHost } from './OptionList';
import type { Option } from './options';

export type { Option };

/** The colours of the power categories, the same in both themes. */
export const RAU_HEX: Record<string, string | undefined> = {
  white: '#e9efe6',
  green: '#3fae5a',
  yellow: '#e0b13a',
  red: '#cf3b2e',
  black: '#0d0f0d',
};

/** The text colour that goes with a power category. */
export function rauInk(colorName: string): string {
  const { color } = tokens;
  if (colorName === 'green') return color.green;
  if (colorName === 'yellow') return color.amber;
  if (colorName === 'red') return color.dangerInk;
  return color.fg;
}

export function RauSwatch({ color, size = 11 }: { color: string; size?: number }) {
  return (
    <View
      style={{
        width: size,
        height: size,
        backgroundColor: RAU_HEX[color],
        borderWidth: 1,
        borderColor: tokens.color.border,
      }}
    />
  );
}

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
}

export function NumField(props: NumFieldProps) {
  const { label, value, onChange, unit, placeholder, onHelp, editable = true, signed = false } = props;
  return (
    <View style={s.field}>
      <View style={s.labelRow}>
        <Text numberOfLines={1} style={[s.label, s.shrink]}>
          {label}
        </Text>
        {onHelp && (
          <Press
            reach={10}
            accessibilityRole="button"
            accessibilityLabel={`Help: ${label}`}
            style={s.help}
            onPress={onHelp}
          >
            <Text style={s.helpMark}>?</Text>
          </Press>
        )}
      </View>
      <View style={[s.box, !editable && s.boxLocked]}>
        <TextInput
          accessibilityLabel={label}
          value={value}
          onChangeText={onChange}
          editable={editable}
          keyboardType={signed ? 'numeric' : 'decimal-pad'}
          placeholder={placeholder}
          placeholderTextColor={tokens.color.faint}
          style={[s.input, !editable && s.inputLocked]}
        />
        {unit ? <Text style={[s.unit, s.boxEnd]}>{unit}</Text> : null}
      </View>
    </View>
  );
}

interface MassFieldProps {
  label: string;
  value: string;
  onChange: (text: string) => void;
  options: Option[];
  unit?: string;
}

export function MassField({ label, value, onChange, options, unit }: MassFieldProps) {
  const box = useRef<View>(null);
  const [open, setOpen] = useState(false);
  return (
    <View style={[s.field, open && s.raised]}>
      <View style={s.labelRow}>
        <Text numberOfLines={1} style={[s.label, s.shrink]}>
          {label}
        </Text>
      </View>
      <View ref={box} style={s.box}>
        <TextInput
          accessibilityLabel={label}
          value={value}
          onChangeText={onChange}
          keyboardType="decimal-pad"
          style={s.input}
        />
        {unit ? <Text style={s.unit}>{unit}</Text> : null}
        <Press
          reach={4}
          accessibilityRole="button"
          accessibilityLabel={label}
          aria-expanded={open}
          style={s.toggle}
          onPress={() => setOpen(!open)}
        >
          <Text style={s.toggleMark}>{open ? '▾' : '▸'}</Text>
        </Press>
        {open && (
          <OptionList
            field={box}
            label={label}
            options={options}
            value={value}
            onPick={(picked) => {
              onChange(picked);
              setOpen(false);
            }}
          />
        )}
      </View>
    </View>
  );
}

interface PickProps {
  options: Option[];
  value: string;
  onChange: (value: string) => void;
}

export function Dropdown({ label, unit, options, value, onChange }: PickProps & { label?: string; unit?: string }) {
  const box = useRef<View>(null);
  const [open, setOpen] = useState(false);
  const shown = options.find((option) => option.value === value)?.label ?? (value || '—');
  return (
    <View style={[s.field, open && s.raised]}>
      {label ? (
        <Text numberOfLines={1} style={[s.label, s.dropdownLabel]}>
          {label}
        </Text>
      ) : null}
      <View ref={box}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={label ? `${label}: ${shown}` : shown}
          aria-expanded={open}
          style={s.box}
          onPress={() => setOpen(!open)}
        >
          <Text numberOfLines={1} style={s.shown}>
            {shown}
            {unit ? <Text style={s.unit}> {unit}</Text> : null}
          </Text>
          <Text style={[s.toggleMark, s.boxEnd]}>{open ? '▾' : '▸'}</Text>
        </Pressable>
        {open && (
          <OptionList
            field={box}
            label={label || shown}
            options={options}
            value={value}
            onPick={(picked) => {
              onChange(picked);
              setOpen(false);
            }}
          />
        )}
      </View>
    </View>
  );
}

export function Chips({ options, value, onChange }: PickProps) {
  return (
    <View accessibilityRole="radiogroup" style={s.chips}>
      {options.map((option) => {
        const marked = option.value === value;
        return (
          <Press
            key={option.value}
            reach={3}
            accessibilityRole="radio"
            aria-checked={marked}
            style={[s.chip, marked && s.chipMarked]}
            onPress={() => onChange(option.value)}
          >
            <Text style={[s.chipText, marked && s.chipTextMarked]}>{option.label}</Text>
          </Press>
        );
      })}
    </View>
  );
}

export function Segmented({ options, value, onChange }: PickProps) {
  return (
    <View accessibilityRole="radiogroup" style={s.segments}>
      {options.map((option) => {
        const marked = option.value === value;
        return (
          <Pressable
            key={option.value}
            accessibilityRole="radio"
            aria-checked={marked}
            style={[s.segment, marked && s.segmentMarked]}
            onPress={() => onChange(option.value)}
          >
            <Text numberOfLines={1} style={[s.segmentText, marked && s.segmentTextMarked]}>
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

interface SwitchRowProps {
  label: string;
  hint?: string;
  value: boolean;
  onToggle: () => void;
}

export function SwitchRow({ label, hint, value, onToggle }: SwitchRowProps) {
  return (
    <View style={s.field}>
      <Press
        reach={6}
        accessibilityRole="switch"
        accessibilityLabel={label}
        aria-checked={value}
        style={s.switchRow}
        onPress={onToggle}
      >
        <Text style={s.switchLabel}>{label}</Text>
        <View style={[s.track, value && s.trackOn]}>
          <View style={[s.thumb, value && s.thumbOn]} />
        </View>
      </Press>
      {hint ? <Text style={s.switchHint}>{hint}</Text> : null}
    </View>
  );
}

interface ReadoutProps {
  label: string;
  value: string | number;
  unit?: string;
  tone?: 'green' | 'amber' | 'danger' | 'dim';
}

export function Readout({ label, value, unit, tone = 'green' }: ReadoutProps) {
  const { color } = tokens;
  return (
    <View style={s.readout}>
      <Text style={[s.label, s.readoutLabel]}>{label}</Text>
      <Text style={[s.readoutValue, { color: tone === 'danger' ? color.dangerInk : color[tone] }]}>
        {value}
        {unit ? <Text style={s.readoutUnit}> {unit}</Text> : null}
      </Text>
    </View>
  );
}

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
    field: { marginBottom: 14 },
    raised: { zIndex: 1 },
    labelRow: {
      height: 16,
      marginBottom: 7,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
    },
    label: { fontFamily: font.mono, fontSize: 9, color: color.dim, letterSpacing: 2 },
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
    helpMark: { fontFamily: font.mono, fontSize: 11, lineHeight: 14, color: color.green },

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
      fontFamily: font.mono,
      fontSize: 16,
    },
    inputLocked: { color: color.dim },
    shown: {
      flex: 1,
      paddingHorizontal: 13,
      paddingVertical: 12,
      color: color.ink,
      fontFamily: font.mono,
      fontSize: 16,
    },
    unit: { fontFamily: font.mono, fontSize: 11, letterSpacing: 1, color: color.dim },
    toggle: { alignSelf: 'stretch', justifyContent: 'center', paddingLeft: 6, paddingRight: 13 },
    toggleMark: { fontFamily: font.mono, fontSize: 12, color: color.dim },

    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 7, marginBottom: 14 },
    chip: {
      paddingHorizontal: 11,
      paddingVertical: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.xs,
    },
    chipMarked: { backgroundColor: color.panel2, borderColor: color.green },
    chipText: { fontFamily: font.mono, fontSize: 11, color: color.dim },
    chipTextMarked: { color: color.green },

    segments: {
      flexDirection: 'row',
      marginBottom: 16,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
      overflow: 'hidden',
    },
    segment: { flex: 1, alignItems: 'center', paddingHorizontal: 4, paddingVertical: 12, backgroundColor: color.panel },
    segmentMarked: { backgroundColor: color.greenMuted },
    segmentText: { fontFamily: font.mono, fontSize: 11, letterSpacing: 1, color: color.dim },
    segmentTextMarked: { fontFamily: font.display, fontWeight: '700', color: color.onFill },

    switchRow: { flexDirection: 'row', alignItems: 'center' },
    switchLabel: {
      flex: 1,
      marginRight: 12,
      fontFamily: font.mono,
      fontSize: 11,
      letterSpacing: 1.4,
      color: color.dim,
    },
    switchHint: { marginTop: 6, fontFamily: font.body, fontSize: 11, lineHeight: 16, color: color.dim },
    track: {
      width: 48,
      height: 28,
      padding: 3,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.pill,
    },
    trackOn: { backgroundColor: alpha(color.green, 0.25), borderColor: color.green },
    thumb: { width: 20, height: 20, borderRadius: 10, backgroundColor: color.dim },
    thumbOn: { alignSelf: 'flex-end', backgroundColor: color.green },

    readout: {
      flexDirection: 'row',
      alignItems: 'flex-end',
      justifyContent: 'space-between',
      marginTop: 4,
      paddingTop: 12,
      borderTopWidth: 1,
      borderStyle: 'dashed',
      borderColor: color.borderSoft,
    },
    readoutLabel: { flexShrink: 1, marginRight: 12, marginBottom: 5 },
    readoutValue: { fontFamily: font.display, fontSize: 24 },
    readoutUnit: { fontFamily: font.mono, fontSize: 12, color: color.dim },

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
