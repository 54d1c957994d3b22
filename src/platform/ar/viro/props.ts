/*
 * Converts the contract's vectors, placement, sources and error callbacks into the shapes that
 * Viro's components take. A single number stands for all three axes, so a scale of 2 becomes [2,
 * 2, 2], and missing placement values become the origin, no rotation and full size.
 */
import type { ImageSourcePropType, NativeSyntheticEvent } from 'react-native';
import type { ArSource, PlacedProps, Vector } from '#/platform/ar/contract';

export type Triple = [number, number, number];

export const triple = (value: Vector | number): Triple =>
  typeof value === 'number' ? [value, value, value] : [...value];

export const placed = ({ position, rotation, scale = 1, opacity = 1, visible = true, billboard }: PlacedProps) => ({
  position: triple(position ?? 0),
  rotation: triple(rotation ?? 0),
  scale: triple(scale),
  opacity,
  visible,
  transformBehaviors: billboard ? ['billboard'] : [],
});

export const sourceOf = (source: ArSource): ImageSourcePropType =>
  typeof source === 'string' ? { uri: source } : source;

export const errorsTo =
  (onError?: (error: unknown) => void) =>
  ({ nativeEvent }: NativeSyntheticEvent<{ error: unknown }>) =>
    onError?.(new Error(String(nativeEvent.error)));
