import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { hud } from '#/sim/hud/hudStyle';
import { FireButton } from '#/sim/hud/input/FireButton';
import { LAYER } from '#/sim/hud/layers';
import { themed } from '#/ui/theme';

interface Props {
  left: ReactNode;
  right?: ReactNode;
  /** The turrets. */
  children: ReactNode;
}

/** What stands below the scope: turrets, and under them the trigger between two buttons. */
export function ScopeControls({ left, right, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[hud.group, s.controls, { bottom: bottom + 16 }]}>
      <View style={[s.row, s.turrets]}>{children}</View>
      <View style={s.row}>
        <View style={s.side}>{left}</View>
        <FireButton />
        <View style={[s.side, s.right]}>{right}</View>
      </View>
    </View>
  );
}

const s = themed(() => ({
  controls: { zIndex: LAYER.trigger, left: 16, right: 16, gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 14, pointerEvents: 'box-none' },
  // Above the trigger's reach: a click too many is cheaper than a shot.
  turrets: { zIndex: 1 },
  side: { flex: 1, alignItems: 'flex-start', pointerEvents: 'box-none' },
  right: { alignItems: 'flex-end' },
}));
