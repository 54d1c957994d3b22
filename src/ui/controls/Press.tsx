import type { ReactNode, Ref } from 'react';
import { Pressable, type PressableProps, StyleSheet, View } from 'react-native';
import { onKeys } from '#/platform/view/keys';

/** What a finger in a glove can hit, in points. */
const LEAST_SIDE = 44;
/** A browser presses only buttons with the space bar. */
const TOGGLES: unknown[] = ['switch', 'checkbox', 'radio'];

interface Props extends Omit<PressableProps, 'children' | 'hitSlop' | 'onPress'> {
  /** How far beyond its edges touches count, at the least. */
  reach?: number;
  onPress?: () => void;
  ref?: Ref<View>;
  children?: ReactNode;
}

/**
 * A Pressable that takes touches on at least 44 points each way, however small it is drawn. Browsers know no `hitSlop`,
 * so an unseen margin catches them; a parent that hides its overflow cuts that off.
 */
export function Press({ reach = 0, children, ...props }: Props) {
  const { accessibilityRole, disabled, onPress } = props;
  const space = onPress && !disabled && TOGGLES.includes(accessibilityRole) && onKeys({ ' ': onPress });
  return (
    <Pressable hitSlop={reach} {...space} {...props}>
      {!disabled && (
        <View style={[s.margin, { top: -reach, right: -reach, bottom: -reach, left: -reach }]}>
          <View collapsable={false} style={s.area} />
        </View>
      )}
      {children}
    </Pressable>
  );
}

const s = StyleSheet.create({
  margin: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
  area: { width: '100%', height: '100%', minWidth: LEAST_SIDE, minHeight: LEAST_SIDE },
});
