import { useEffect, useRef, useState } from 'react';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { getRangefinderCalib, type RangefinderCalib, setRangefinderCalib } from '#/equipment/registry/repository';
import { num } from '#/i18n/numbers';
import type { Shutter } from '#/platform/media/contract';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { detectMarker, type MarkerSighting } from './markerVision';
import { distanceM, focalRatioFromCalibration, positiveOrNull } from './pinhole';

const { markerMm, calibrationDistanceM } = conf.chronograph.rangefinder;
/** Never the size in the stored calibration: the marksmanship tool may have made that on its own markers. */
const MARKER_SIDE_M = markerMm / 1000;
const PHOTO_QUALITY = 0.6;

type Mode = 'measure' | 'calibrate';
export type Outcome = 'baddist' | 'nomarker' | 'error' | 'calibrated' | 'reset_done';

/** The rangefinder's state and steps. The calibration is read anew whenever `open` turns true. */
export function useRangefinder(open: boolean) {
  const shutter = useRef<Shutter>(null);
  const [calibration, setCalibration] = useState<RangefinderCalib | null>(null);
  const [mode, setMode] = useState<Mode>('measure');
  const [knownDistance, setKnownDistance] = useState(String(calibrationDistanceM));
  const [metres, setMetres] = useState<number | null>(null);
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  const [busy, run] = useOneAtATime();

  useEffect(() => {
    if (!open) return;
    getRangefinderCalib()
      .catch(() => null)
      .then((stored) => {
        setCalibration(stored);
        if (stored) return;
        setMode('calibrate');
        // It may have been deleted elsewhere.
        setOutcome((last) => (last === 'calibrated' ? null : last));
      });
  }, [open]);

  /** Photographs the marker, makes a figure of it and hands that on, if it is a sound one. */
  const capture = (figureOf: (sighting: MarkerSighting) => number, keep: (figure: number) => unknown) =>
    run(async () => {
      setOutcome(null);
      const photo = await shutter.current?.takePhoto(PHOTO_QUALITY);
      const sighting = photo ? await detectMarker(photo) : null;
      const figure = sighting && positiveOrNull(figureOf(sighting));
      if (figure === null) setOutcome('nomarker');
      else await keep(figure);
    }).catch((error) => {
      logError('chrono.rangefinder.capture', error);
      setOutcome('error');
    });

  async function keepCalibration(focalRatio: number): Promise<void> {
    await setRangefinderCalib({ focalRatio, markerMm });
    setCalibration(await getRangefinderCalib());
    // A reading by the old calibration would pass for one by the new.
    setMetres(null);
    setMode('measure');
    setOutcome('calibrated');
  }

  function calibrate(): void {
    const knownM = num(knownDistance);
    if (!(knownM > 0)) setOutcome('baddist');
    else capture(({ apparentFrac }) => focalRatioFromCalibration(apparentFrac, knownM, MARKER_SIDE_M), keepCalibration);
  }

  function measure(): void {
    if (!calibration) return;
    capture(({ apparentFrac }) => distanceM(apparentFrac, calibration.focalRatio, MARKER_SIDE_M), setMetres);
  }

  const reset = () =>
    run(async () => {
      await setRangefinderCalib(null);
      setCalibration(null);
      setMetres(null);
      setMode('calibrate');
      setOutcome('reset_done');
    }).catch((error) => logError('chrono.rangefinder.reset', error));

  function switchMode(): void {
    setMode(mode === 'measure' ? 'calibrate' : 'measure');
    setOutcome(null);
  }

  const state = { shutter, calibration, mode, knownDistance, metres, outcome, busy };
  return { ...state, setKnownDistance, calibrate, measure, reset, switchMode };
}
