import { StyleSheet } from 'react-native';
import type { RangefinderCalib } from '#/equipment/registry/repository';
import type { Lang } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { CameraModal, Viewfinder } from '#/ui/camera/CameraModal';
import { Button } from '#/ui/controls/Button';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { NumField } from '#/ui/fields/NumField';
import { DistanceResult, Hint, Message, TextButton } from './modalParts';
import { useRangefinder } from './useRangefinder';

interface Props {
  visible: boolean;
  onClose: () => void;
  lang: Lang;
  /** Rounded to the centimetre. */
  onDistance: (metres: number) => void;
}

function recalibrateLabel(lang: Lang, calibration: RangefinderCalib | null): string {
  const label = t(lang, 'tools.chrono_rf_recal');
  if (!calibration) return label;
  return `${label} · ${t(lang, 'tools.chrono_rf_calibrated_on')} ${calibration.updatedAt.slice(0, 10)}`;
}

/** Calibrates the camera on the printed marker, and from then on reads the distance to it. */
export function RangefinderView({ visible, onClose, lang, onDistance }: Props) {
  const finder = useRangefinder(visible);
  const { calibration, metres, outcome, busy } = finder;
  const calibrating = finder.mode === 'calibrate';
  const captureKey = calibrating ? 'tools.chrono_rf_do_cal' : 'tools.chrono_rf_capture';

  function handOver(reading: number): void {
    onDistance(Math.round(reading * 100) / 100);
    onClose();
  }

  return (
    <CameraModal
      visible={visible}
      title={t(lang, 'tools.chrono_rf_title')}
      permissionText={t(lang, 'tools.chrono_rf_perm')}
      grantLabel={t(lang, 'tools.chrono_rf_grant')}
      onClose={onClose}
    >
      <Hint text={t(lang, calibrating ? 'tools.chrono_rf_cal_hint' : 'tools.chrono_rf_measure_hint')} />
      <Viewfinder ref={finder.shutter} guide />
      <DoubleTapGuard layout={finder.mode} style={s.controls}>
        {calibrating && (
          <NumField
            label={t(lang, 'tools.chrono_rf_known')}
            unit="m"
            value={finder.knownDistance}
            editable={!busy}
            onChange={finder.setKnownDistance}
          />
        )}
        <Button
          label={t(lang, busy ? 'tools.chrono_rf_reading' : captureKey)}
          disabled={busy}
          onPress={calibrating ? finder.calibrate : finder.measure}
        />
        {/* Any lower, it would be out of view while the reading before a failed photo passed for the new one. */}
        {outcome && <Message text={t(lang, `tools.chrono_rf_${outcome}`)} good={outcome === 'calibrated'} />}
        {!calibrating && metres !== null && (
          <DistanceResult metres={metres} useLabel={t(lang, 'tools.chrono_rf_use')} onUse={() => handOver(metres)} />
        )}
        <TextButton
          label={calibrating ? t(lang, 'tools.chrono_rf_back_measure') : recalibrateLabel(lang, calibration)}
          disabled={busy || (calibrating && !calibration)}
          onPress={finder.switchMode}
        />
        {calibration && (
          <TextButton label={t(lang, 'tools.chrono_rf_reset')} danger disabled={busy} onPress={finder.reset} />
        )}
      </DoubleTapGuard>
    </CameraModal>
  );
}

const s = StyleSheet.create({ controls: { gap: 12 } });
