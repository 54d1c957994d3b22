import { useEffect } from 'react';
import { useSession } from '#/account/session';
import { useStageOpen } from '#/core/navigation/stage';
import { startFlatGuard } from '#/sim/engine/field/flatGuard';
import { useEntryPose } from '#/sim/engine/field/poseState';
import { useTooFlat } from '#/sim/engine/state';
import { AttemptTapGuard } from './challenges/AttemptTapGuard';
import { HudFrame } from './HudFrame';
import { FlatWarning } from './readouts/FlatWarning';
import { SimSurface } from './SimSurface';
import { orientLiveWind, refreshLiveWind } from './settings/liveWind';

/** All that lies over the range. It stays mounted while the stage is closed, so what it starts follows the stage. */
export function SimChrome() {
  const open = useStageOpen();
  const userId = useSession().user?.id;
  const anchor = useEntryPose();
  const tooFlat = useTooFlat();

  useEffect(() => (open ? startFlatGuard() : undefined), [open]);
  useEffect(() => {
    if (open && userId !== undefined) void refreshLiveWind();
  }, [open, userId]);
  useEffect(() => {
    if (open && userId !== undefined && anchor) void orientLiveWind();
  }, [open, userId, anchor]);

  return (
    <HudFrame>
      <AttemptTapGuard>
        <SimSurface />
      </AttemptTapGuard>
      {tooFlat && <FlatWarning />}
    </HudFrame>
  );
}
