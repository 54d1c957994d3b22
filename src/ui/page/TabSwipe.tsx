import { useNavigation } from '@react-navigation/native';
import { type ComponentType, createContext, type ReactNode, useContext, useMemo, useRef } from 'react';
import { Gesture, GestureDetector, type GestureType } from 'react-native-gesture-handler';

export const TABSWIPE = { activate_offset_x: 20, fail_offset_y: 16, commit_distance: 70, commit_velocity: 450 };

type GestureRef = { current: GestureType | undefined };

const TabSwipeContext = createContext<GestureRef | null>(null);

/** A sideways gesture inside a tab screen blocks this one, so that it never changes the tab. */
export const useTabSwipeRef = () => useContext(TabSwipeContext);

/** How many tabs a finished drag moves: 1 to the right, -1 to the left, 0 for none. */
export function tabStep(translationX: number, velocityX: number): -1 | 0 | 1 {
  const { commit_distance, commit_velocity } = TABSWIPE;
  if (translationX <= -commit_distance || velocityX <= -commit_velocity) return 1;
  if (translationX >= commit_distance || velocityX >= commit_velocity) return -1;
  return 0;
}

export function TabSwipe({ children }: { children: ReactNode }) {
  const navigation = useNavigation();
  const ref: GestureRef = useRef<GestureType | undefined>(undefined);

  const pan = useMemo(() => {
    const { activate_offset_x, fail_offset_y } = TABSWIPE;
    return Gesture.Pan()
      .runOnJS(true)
      .activeOffsetX([-activate_offset_x, activate_offset_x])
      .failOffsetY([-fail_offset_y, fail_offset_y])
      .withRef(ref)
      .onEnd(({ translationX, velocityX }) => {
        const state = navigation.getState();
        const step = tabStep(translationX, velocityX);
        if (state?.type !== 'tab' || step === 0) return;
        const target = state.routeNames[state.index + step];
        if (target) navigation.navigate(target as never);
      });
  }, [navigation]);

  return (
    <TabSwipeContext.Provider value={ref}>
      <GestureDetector gesture={pan} touchAction="pan-y">
        {children}
      </GestureDetector>
    </TabSwipeContext.Provider>
  );
}

const wrappers = new WeakMap<ComponentType, ComponentType>();

/** The same component always gets the same wrapper. */
export function withTabSwipe(Screen: ComponentType): ComponentType {
  const known = wrappers.get(Screen);
  if (known) return known;
  const Swipeable = (props: object) => (
    <TabSwipe>
      <Screen {...props} />
    </TabSwipe>
  );
  wrappers.set(Screen, Swipeable);
  return Swipeable;
}
