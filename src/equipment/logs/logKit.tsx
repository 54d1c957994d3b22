import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { useWriting } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

/** Opens and closes the form of a new entry. */
export function AddToggle({ open, onPress, label }: { open: boolean; onPress: () => void; label: string }) {
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-expanded={open}
      style={[s.toggle, open && s.toggleOpen]}
      onPress={onPress}
    >
      <Text style={[s.toggleSign, open && s.toggleTextOpen]}>{open ? '–' : '+'}</Text>
      <Text style={[s.toggleLabel, open && s.toggleTextOpen]}>{label}</Text>
    </Press>
  );
}

interface SaveProps {
  /** While its promise is open, further presses do nothing; a rejection is told to the user. */
  onPress: () => unknown;
  label: string;
  disabled?: boolean;
}

export function SaveButton({ onPress, label, disabled = false }: SaveProps) {
  const [busy, write] = useWriting('equipment.log.save');
  return <Button label={label} disabled={disabled || busy} style={s.save} onPress={() => write(onPress)} />;
}

interface EntryProps {
  children: ReactNode;
  right?: ReactNode;
  /** As `onPress` of the save button. */
  onDelete: () => unknown;
}

export function EntryCard({ children, right, onDelete }: EntryProps) {
  const lang = useLang();
  const [armed, setArmed] = useState(false);
  const [busy, write] = useWriting('equipment.log.delete');
  return (
    <View style={s.entry}>
      <View style={s.entryContent}>{children}</View>
      <View style={s.entryEnd}>
        {right}
        {armed ? (
          <View style={s.confirm}>
            <Press
              reach={8}
              accessibilityRole="button"
              accessibilityLabel={t(lang, 'common.cancel')}
              onPress={() => setArmed(false)}
            >
              <Text style={s.cross}>✕</Text>
            </Press>
            <Press
              accessibilityRole="button"
              disabled={busy}
              style={[s.delete, busy && s.deleting]}
              onPress={() => write(onDelete)}
            >
              <Text style={s.deleteLabel}>{t(lang, 'equipment.del')}</Text>
            </Press>
          </View>
        ) : (
          <Press reach={10} accessibilityRole="button" style={s.arm} onPress={() => setArmed(true)}>
            <Text style={s.armLabel}>{t(lang, 'equipment.del')}</Text>
          </Press>
        )}
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    toggle: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      marginBottom: 14,
      paddingHorizontal: 14,
      paddingVertical: 13,
      backgroundColor: alpha(color.green, 0.06),
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.sm,
    },
    toggleOpen: { backgroundColor: color.panel2, borderColor: color.faint },
    toggleSign: { width: 12, textAlign: 'center', fontFamily: font.mono, fontSize: 17, color: color.green },
    toggleLabel: { flex: 1, fontFamily: font.display, fontSize: 14, letterSpacing: 1, color: color.green },
    toggleTextOpen: { color: color.dim },
    save: { marginTop: 4, borderWidth: 0 },
    entry: {
      flexDirection: 'row',
      gap: 12,
      marginBottom: 10,
      padding: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    entryContent: { flex: 1, minWidth: 0 },
    // Far enough apart that neither takes the other's touches.
    entryEnd: { alignItems: 'flex-end', justifyContent: 'space-between', gap: 24 },
    confirm: { flexDirection: 'row', alignItems: 'center', gap: 18 },
    cross: { fontFamily: font.mono, fontSize: 15, color: color.dim },
    arm: { paddingVertical: 5 },
    armLabel: { ...textStyle.label, letterSpacing: 1, color: color.faint },
    delete: {
      paddingHorizontal: 9,
      paddingVertical: 4,
      backgroundColor: alpha(color.danger, 0.1),
      borderWidth: 1,
      borderColor: color.danger,
      borderRadius: radius.xs,
    },
    deleting: { opacity: 0.45 },
    deleteLabel: { ...textStyle.label, letterSpacing: 1, color: color.dangerInk },
  };
});
