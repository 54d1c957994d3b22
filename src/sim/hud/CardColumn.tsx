import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { themed } from '#/ui/theme';
import { hud } from './hudStyle';
import { LAYER } from './layers';

/** The corner to the right of the trigger. */
export function CardColumn({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return <View style={[hud.group, s.column, { bottom: bottom + 20 }]}>{children}</View>;
}

export function Card({ children }: { children: ReactNode }) {
  return <View style={[hud.panel, s.card]}>{children}</View>;
}

const s = themed(() => ({
  column: { zIndex: LAYER.trigger, right: 12, alignItems: 'flex-end', gap: 10 },
  card: { width: 114, paddingHorizontal: 9, paddingVertical: 4 },
}));
