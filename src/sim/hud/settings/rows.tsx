import { createContext, type ReactNode, useContext } from 'react';
import { Text, View } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import { HudButton, StepButton } from '#/sim/hud/HudButton';
import { hud } from '#/sim/hud/hudStyle';
import { SwitchTrack } from '#/ui/controls/choices';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { Step } from './steps';

const LockedContext = createContext(false);

/** While `locked`, the rows inside are dimmed and answer neither a finger nor a key. */
export function Lockable({ locked, children }: { locked: boolean; children: ReactNode }) {
  const lockedOutside = useContext(LockedContext);
  return <LockedContext.Provider value={locked || lockedOutside}>{children}</LockedContext.Provider>;
}

interface StepperProps {
  label: string;
  value: string | number;
  unit?: string;
  onStep: (by: Step) => void;
}

export function StepperRow({ label, value, unit, onStep }: StepperProps) {
  const locked = useContext(LockedContext);
  const button = (by: Step) => (
    <StepButton of={label} by={by} size={30} reach={7} disabled={locked} style={s.step} onStep={onStep} />
  );
  return (
    <View style={[s.row, locked && hud.off]}>
      <Text style={s.label}>{label}</Text>
      {button(-1)}
      <Text style={s.value}>
        {value}
        <Text style={s.unit}>{unit}</Text>
      </Text>
      {button(1)}
    </View>
  );
}

export function DrawerSwitchRow({ label, value, onToggle }: { label: string; value: boolean; onToggle: () => void }) {
  const locked = useContext(LockedContext);
  return (
    <Press
      accessibilityRole="switch"
      accessibilityLabel={label}
      aria-checked={value}
      disabled={locked}
      style={[s.row, locked && hud.off]}
      onPress={onToggle}
    >
      <Text style={s.label}>{label}</Text>
      <SwitchTrack on={value} />
    </Press>
  );
}

export function DrawerButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <HudButton size={38} disabled={useContext(LockedContext)} style={s.button} onPress={onPress}>
      <Text style={s.buttonText}>{label}</Text>
    </HudButton>
  );
}

export const DrawerHint = ({ text }: { text: string }) => <Text style={s.hint}>{text}</Text>;

interface CollapsibleProps {
  title: string;
  open: boolean;
  onToggle: () => void;
  children: ReactNode;
}

export function Collapsible({ title, open, onToggle, children }: CollapsibleProps) {
  return (
    <View style={s.group}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-expanded={open}
        style={s.row}
        onPress={onToggle}
      >
        <FitText style={s.title}>{title}</FitText>
        <Text style={s.chevron}>{open ? '▼' : '▶'}</Text>
      </Press>
      {open && <View style={s.rows}>{children}</View>}
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
    label: { flex: 1, ...textStyle.note, color: color.fg },
    // The row is dimmed as a whole.
    step: { opacity: 1, borderRadius: radius.xs },
    value: { minWidth: 76, ...textStyle.value, fontWeight: '700', textAlign: 'center', color: color.ink },
    unit: { ...textStyle.caption, fontWeight: '400', color: color.dim },
    button: { marginVertical: 4, paddingHorizontal: 12 },
    buttonText: { ...textStyle.detail, letterSpacing: 1, textAlign: 'center', color: color.green },
    hint: { marginBottom: 4, ...textStyle.label, color: color.amber },
    group: { borderBottomWidth: 1, borderBottomColor: color.borderSoft },
    title: { flex: 1, ...textStyle.label, fontWeight: '700', letterSpacing: 1.5, color: color.green },
    chevron: { ...textStyle.caption, color: color.dim },
    rows: { paddingBottom: 8 },
  };
});
