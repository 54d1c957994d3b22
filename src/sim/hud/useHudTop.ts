import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePhase } from './usePhase';

/** From the safe area's top to the lower edge of an attempt's goals. */
export const CHALLENGE_HEADER_HEIGHT = 90;

/** Where the HUD begins: during an attempt, below its header. */
export function useHudTop(): number {
  const { top } = useSafeAreaInsets();
  return usePhase() === 'active' ? top + CHALLENGE_HEADER_HEIGHT : top;
}
