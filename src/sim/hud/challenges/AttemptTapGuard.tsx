import { challengeStore } from '#/sim/challenges/attemptStore';
import { useChallengeLauncher } from '#/sim/challenges/launcherStore';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { themed } from '#/ui/theme';

/** Where a level was chosen lies the trigger a moment later, and under the last shot's finger the result's buttons. */
export function AttemptTapGuard() {
  const attempt = challengeStore.useSelector(({ phase, startedAt }) => `${phase} ${startedAt}`);
  const launcherOpen = useChallengeLauncher();
  return <DoubleTapGuard layout={`${attempt} ${launcherOpen}`} style={[hud.layer, s.guard]} />;
}

const s = themed(() => ({ guard: { zIndex: LAYER.tapGuard } }));
