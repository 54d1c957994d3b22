import type { ReactNode } from 'react';
import { View } from 'react-native';
import { challengeStore } from '#/sim/challenges/attemptStore';
import { useChallengeLauncher } from '#/sim/challenges/launcherStore';
import { hud } from '#/sim/hud/hudStyle';
import { useUnsettled } from '#/ui/controls/DoubleTapGuard';

/**
 * Where a level was chosen lies the trigger a moment later, and under the last shot's finger the result's buttons.
 * The picture beneath keeps its touches, so that a quick hand aims at once.
 */
export function AttemptTapGuard({ children }: { children: ReactNode }) {
  const attempt = challengeStore.useSelector(({ phase, startedAt }) => `${phase} ${startedAt}`);
  const launcherOpen = useChallengeLauncher();
  const unsettled = useUnsettled(`${attempt} ${launcherOpen}`);
  // In a browser, a control may take touches that its parents don't, unless they are inert.
  const inert: object = { inert: unsettled };
  return (
    <View {...inert} style={[hud.layer, unsettled && hud.inert]}>
      {children}
    </View>
  );
}
