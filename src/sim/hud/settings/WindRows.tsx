import { useState } from 'react';
import { useSession } from '#/account/session';
import { COMPASS_8, COMPASS_16 } from '#/ballistics/angles';
import { fmtDisp, U } from '#/ballistics/units';
import { useLang, useUnits } from '#/i18n/current';
import { t } from '#/i18n/t';
import { captureRealOrientation, setWind, useWind } from '#/sim/engine/field/wind';
import type { WindState } from '#/sim/engine/records';
import { compassName } from '#/sim/hud/readouts/texts';
import { useWeather } from '#/sim/hud/weather';
import { orientLiveWind, refreshLiveWind, turnOnLiveWind } from './liveWind';
import { DrawerButton, DrawerHint, DrawerSwitchRow, Lockable, StepperRow } from './rows';
import { stepBearing, stepWindSpeed } from './steps';

export function windTitle(lang: string, { enabled, speedMps }: WindState): string {
  const title = t(lang, 'sim.wind_hdr');
  if (!enabled) return `${title} · OFF`;
  return speedMps > 0 ? title : `${title} · ${t(lang, 'sim.wind_calm')}`;
}

function WindSourceRow() {
  const lang = useLang();
  const { user } = useSession();
  const { phase, error } = useWeather();
  const live = useWind().source === 'real';
  const reading = !!user && (phase === 'locating' || phase === 'loading');

  const toggle = () => {
    if (reading) return;
    if (live) setWind({ source: 'manual' });
    else void turnOnLiveWind();
  };
  return (
    <>
      <Lockable locked={!user}>
        <DrawerSwitchRow
          label={t(lang, reading ? 'sim.wind_real_reading' : 'sim.wind_real')}
          value={!!user && live}
          onToggle={toggle}
        />
      </Lockable>
      {!user && <DrawerHint text={t(lang, 'sim.wind_real_guest')} />}
      {user && !live && phase === 'error' && (
        <DrawerHint text={t(lang, error === 'permission' ? 'sim.wind_real_denied' : 'sim.wind_real_fail')} />
      )}
    </>
  );
}

function OrientCaptureButton() {
  const lang = useLang();
  const [state, setState] = useState<'idle' | 'busy' | 'unstable' | 'unavailable'>('idle');
  const capture = async () => {
    setState('busy');
    const outcome = await captureRealOrientation();
    setState(outcome === 'ok' ? 'idle' : outcome);
  };
  const busy = state === 'busy';
  return (
    <>
      <Lockable locked={busy}>
        <DrawerButton label={t(lang, busy ? 'sim.wind_real_reading' : 'sim.wind_orient')} onPress={capture} />
      </Lockable>
      {!busy && state !== 'idle' && <DrawerHint text={t(lang, `sim.wind_orient_${state}`)} />}
    </>
  );
}

export function WindRows() {
  const lang = useLang();
  const { user } = useSession();
  const units = useUnits();
  const { enabled, source, shotDirDeg, windFromDeg, speedMps } = useWind();
  const toggle = () => {
    setWind({ enabled: !enabled });
    if (!user) return;
    // While it was off, a live wind was not kept up to date.
    void refreshLiveWind();
    void orientLiveWind();
  };
  return (
    <>
      <DrawerSwitchRow label={t(lang, 'sim.wind_enable')} value={enabled} onToggle={toggle} />
      <WindSourceRow />
      <Lockable locked={!enabled}>
        <StepperRow
          label={t(lang, 'sim.wind_dir')}
          value={compassName(lang, shotDirDeg, COMPASS_8)}
          onStep={(by) => setWind({ shotDirDeg: stepBearing(COMPASS_8, shotDirDeg, by) })}
        />
        <OrientCaptureButton />
        <Lockable locked={!!user && source === 'real'}>
          <StepperRow
            label={t(lang, 'sim.wind_from')}
            value={compassName(lang, windFromDeg)}
            onStep={(by) => setWind({ windFromDeg: stepBearing(COMPASS_16, windFromDeg, by) })}
          />
          <StepperRow
            label={t(lang, 'sim.wind_speed')}
            value={fmtDisp('wind', speedMps, units)}
            unit={` ${U.wind(units)}`}
            onStep={(by) => setWind({ speedMps: stepWindSpeed(speedMps, units, by) })}
          />
        </Lockable>
      </Lockable>
    </>
  );
}
