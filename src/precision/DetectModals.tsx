import { useEffect } from 'react';
import { Hint, Message } from '#/chrono/rangefinder/modalParts';
import { type TextKey, t } from '#/i18n/t';
import { CameraModal, Viewfinder } from '#/ui/camera/CameraModal';
import { Button } from '#/ui/controls/Button';
import type { TargetImpact } from './target';
import { detectImpactsAuto, detectImpactsRed, type ImpactDetection } from './targetVision';
import { useTargetPhoto } from './useTargetPhoto';

interface Props {
  visible: boolean;
  lang: string;
  onClose: () => void;
  /** Never with an empty list. A detection that outlasts its modal still calls it. */
  onImpacts: (impacts: TargetImpact[]) => void;
}

interface Method {
  title: TextKey;
  hint?: TextKey;
  logType: string;
  detect: (photo: string) => Promise<ImpactDetection | null>;
  /** The last message is still there at the next opening. */
  keepsMessage?: boolean;
}

const PHOTO_QUALITY = 0.7;

/** Finds the impacts that the shooter has marked in red. */
export function CaptureModal(props: Props) {
  return (
    <DetectModal
      {...props}
      title="precision.mark_detect"
      logType="precision.detect"
      detect={detectImpactsRed}
      keepsMessage
    />
  );
}

/** Finds the holes themselves. */
export function AutoModal(props: Props) {
  return (
    <DetectModal
      {...props}
      title="precision.mark_detect_auto"
      hint="precision.auto_hint"
      logType="precision.auto"
      detect={detectImpactsAuto}
    />
  );
}

function DetectModal(props: Props & Method) {
  const { visible, lang, onClose, onImpacts, title, hint, logType, detect, keepsMessage } = props;
  const { shutter, busy, message, setMessage, shoot } = useTargetPhoto(PHOTO_QUALITY, 'precision.detect_fail');

  useEffect(() => {
    if (visible && !keepsMessage) setMessage(null);
  }, [visible, keepsMessage, setMessage]);

  const capture = () =>
    shoot(logType, async (photo) => {
      const detection = await detect(photo);
      if (!detection?.rectOk) return 'precision.detect_fail';
      if (detection.impacts.length === 0) return 'precision.detect_none';
      onImpacts(detection.impacts);
      return null;
    });

  return (
    <CameraModal
      visible={visible}
      title={t(lang, title)}
      onClose={onClose}
      permissionText={t(lang, 'precision.cam_perm')}
      grantLabel={t(lang, 'precision.cam_grant')}
    >
      {hint && <Hint text={t(lang, hint)} />}
      <Viewfinder ref={shutter} />
      <Button label={t(lang, busy ? 'precision.mark_detecting' : title)} disabled={busy} onPress={capture} />
      {message && <Message text={t(lang, message)} />}
    </CameraModal>
  );
}
