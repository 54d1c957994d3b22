import { useEffect, useState } from 'react';
import { DistanceResult, Hint, Message, TextButton } from '#/chrono/rangefinder/modalParts';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { getRangefinderCalib, setRangefinderCalib } from '#/equipment/registry/repository';
import { t } from '#/i18n/t';
import { CameraModal, Viewfinder } from '#/ui/camera/CameraModal';
import { Button } from '#/ui/controls/Button';
import { NumField } from '#/ui/fields/NumField';
import { amountOf } from './practice';
import { calibrateTargetFocal, measureTargetDistanceM } from './targetVision';
import { useTargetPhoto } from './useTargetPhoto';

interface Props {
  visible: boolean;
  lang: string;
  onClose: () => void;
  onDistance: (metres: number) => void;
}

const PHOTO_QUALITY = 0.6;
const NOT_FOUND = 'precision.measure_nomarker';
const CALIBRATED = 'precision.measure_calibrated';

/** The distance to the target from its corner markers. The camera's calibration is shared with the chronograph. */
export function MeasureModal({ visible, lang, onClose, onDistance }: Props) {
  const { shutter, busy, message, setMessage, shoot } = useTargetPhoto(PHOTO_QUALITY, NOT_FOUND, NOT_FOUND);
  const [step, setStep] = useState<'measure' | 'calibrate'>('measure');
  const [focalRatio, setFocalRatio] = useState<number | null>(null);
  const [knownText, setKnownText] = useState('5');
  const [reading, setReading] = useState<number | null>(null);

  useEffect(() => {
    if (!visible) return;
    setReading(null);
    setMessage(null);
    getRangefinderCalib().then(
      (calibration) => {
        setFocalRatio(calibration?.focalRatio ?? null);
        setStep(calibration ? 'measure' : 'calibrate');
      },
      (error) => logError('precision.measure', error),
    );
  }, [visible, setMessage]);

  function doCalibrate() {
    const knownM = amountOf(knownText);
    if (knownM === null) return setMessage(NOT_FOUND);
    shoot('precision.calibrate', async (photo) => {
      const ratio = await calibrateTargetFocal(photo, knownM);
      if (ratio === null) return NOT_FOUND;
      await setRangefinderCalib({ focalRatio: ratio, markerMm: conf.precision.rangefinderMarkerMm });
      setFocalRatio(ratio);
      // It was read with the calibration that has just been found wanting.
      setReading(null);
      setStep('measure');
      return CALIBRATED;
    });
  }

  function doMeasure() {
    if (focalRatio === null) return;
    shoot('precision.measure', async (photo) => {
      const metres = await measureTargetDistanceM(photo, focalRatio);
      if (metres === null) return NOT_FOUND;
      setReading(metres);
      return null;
    });
  }

  function recalibrate() {
    setStep('calibrate');
    setMessage(null);
  }

  const calibrating = step === 'calibrate';
  const action = calibrating ? 'precision.measure_do_cal' : 'precision.measure_capture';
  return (
    <CameraModal
      visible={visible}
      title={t(lang, 'precision.measure_title')}
      onClose={onClose}
      permissionText={t(lang, 'precision.cam_perm')}
      grantLabel={t(lang, 'precision.cam_grant')}
    >
      <Hint text={t(lang, calibrating ? 'precision.measure_need_calib' : 'precision.measure_hint')} />
      <Viewfinder ref={shutter} />
      {calibrating && (
        <NumField
          label={t(lang, 'precision.measure_known')}
          unit="m"
          value={knownText}
          positive
          editable={!busy}
          onChange={setKnownText}
        />
      )}
      <Button
        label={t(lang, busy ? 'precision.measure_reading' : action)}
        disabled={busy}
        onPress={calibrating ? doCalibrate : doMeasure}
      />
      {/* Above the reading, so that an earlier one doesn't pass for that of a failed photo. */}
      {message && <Message text={t(lang, message)} good={message === CALIBRATED} />}
      {!calibrating && reading !== null && (
        <DistanceResult
          metres={reading}
          useLabel={t(lang, 'precision.measure_use')}
          onUse={() => onDistance(reading)}
        />
      )}
      {!calibrating && <TextButton label={t(lang, 'precision.measure_recal')} disabled={busy} onPress={recalibrate} />}
    </CameraModal>
  );
}
