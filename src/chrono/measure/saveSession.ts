import { knowsPlate, knowsShot, type Profiles } from '#/chrono/profiles';
import { log, logError } from '#/core/diagnostics/log';
import { parseMarcadoraAcoustic } from '#/equipment/registry/acousticProfile';
import { addChrono } from '#/equipment/registry/logs';
import { logSpeed, marcadoraById, refresh } from '#/equipment/registry/store';
import { langStore } from '#/i18n/current';
import { t } from '#/i18n/t';
import { type Session, summarise } from './session';
import { buildChronoTelemetry } from './telemetry';

/** For the log of the replica that was shot, whichever is active by now. Gives whether there was anything to enter. */
export async function saveSession(session: Session, diana: Profiles['diana']): Promise<boolean> {
  const { rows, run, detected, failed, micSource, isDemo } = session;
  const { stats, dropped, clusterCenterFps } = summarise(rows);
  // A mistyped optical offset can be larger than the speed.
  if (!run || !(stats.meanFps > 0)) return false;
  const { marcadoraId } = run;

  const { n, meanFps, sdFps, spreadFps } = stats;
  const method = run.opticalOffsetFps === null ? 'acoustic_quick' : 'acoustic_calibrated';
  // A made-up speed must not pass for a measured one.
  const enter = isDemo ? addChrono : logSpeed;
  await enter(marcadoraId, {
    fps: meanFps,
    bbMassG: run.bench.bbMassG,
    shots: n,
    meanFps,
    sdFps,
    spreadFps,
    source: 'acoustic',
    method,
    notes: isDemo ? t(langStore.get(), 'tools.chrono_demo_fire') : null,
  });
  // The session is stored by now: reported as a failure, it would be stored twice.
  await refresh().catch((error) => logError('chrono.save.refresh', error));

  const marcadora = parseMarcadoraAcoustic(marcadoraById(marcadoraId)?.acousticJson);
  const telemetry = buildChronoTelemetry({
    marcadoraId,
    marcadora,
    diana,
    stats,
    rows,
    dropped,
    clusterCenterFps,
    states: {
      method,
      detected,
      failed,
      micSource,
      demo: isDemo,
      hasMarcadora: knowsShot(marcadora),
      dianaReady: knowsPlate(diana),
    },
    settings: run.bench,
  });
  log.info('chrono.telemetry.session', `chrono ${marcadoraId}`, telemetry);
  return true;
}
