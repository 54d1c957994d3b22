import type { ReactNode } from 'react';
import { Pressable, type PressableProps, View } from 'react-native';

interface Props extends Omit<PressableProps, 'children' | 'hitSlop'> {
  /** How far beyond its edges touches count. */
  reach?: number;
  children?: ReactNode;
}

/** A Pressable that gloves can hit. Browsers know no `hitSlop`: there an unseen margin catches the touches. */
export function Press({ reach = 0, children, ...props }: Props) {
  return (
    <Pressable hitSlop={reach} {...props}>
      {reach > 0 && !props.disabled && (
        <View style={{ position: 'absolute', top: -reach, right: -reach, bottom: -reach, left: -reach }} />
      )}
      {children}
    </Pressable>
  );
}
