import { useEffect } from 'react';
import { useSession } from '#/account/session';
import { useStageOpen } from '#/core/navigation/stage';
import { startFlatGuard } from '#/sim/engine/field/flatGuard';
import { useTooFlat } from '#/sim/engine/state';
import { AttemptTapGuard } from './challenges/AttemptTapGuard';
import { HudFrame } from './HudFrame';
import { FlatWarning } from './readouts/FlatWarning';
import { SimSurface } from './SimSurface';
import { refreshLiveWind } from './settings/liveWind';

/** All that lies over the range. It stays mounted while the stage is closed, so what it starts follows the stage. */
export function SimChrome() {
  const open = useStageOpen();
  const userId = useSession().user?.id;
  const tooFlat = useTooFlat();

  useEffect(() => (open ? startFlatGuard() : undefined), [open]);
  useEffect(() => {
    if (open && userId !== undefined) void refreshLiveWind();
  }, [open, userId]);

  return (
    <HudFrame>
      <AttemptTapGuard>
        <SimSurface />
      </AttemptTapGuard>
      {tooFlat && <FlatWarning />}
    </HudFrame>
  );
}
