import { createContext, lazy, type ReactNode, type Ref, Suspense, useContext, useEffect, useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import type { CameraPermission, Shutter } from '#/platform/media/contract';
import { links } from '#/platform/sharing/links';
import { appState } from '#/platform/system/appState';
import { Button } from '#/ui/controls/Button';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { textStyle } from '#/ui/textStyle';
import { darkColors, themed, tokens } from '#/ui/theme';

interface GateProps {
  /** Why the camera is needed; shown in place of the children until it can be had. */
  permissionText: string;
  grantLabel: string;
  children: ReactNode;
}

interface CameraModalProps extends GateProps {
  visible: boolean;
  title: string;
  onClose: () => void;
}

/** Of the window's height: more would push the button and its answer out of view. */
const VIEWFINDER_SHARE = 0.32;

// What two screens import outright goes into the first load.
const loadCamera = async () => (await import('#/platform/media/camera')).camera;
export const Preview = lazy(async () => ({ default: (await loadCamera()).Preview }));

const CameraFailure = createContext<(error: unknown) => void>(() => {});

/** A modal whose children, a `Viewfinder` among them, show once the camera may be used. Closing frees the camera. */
export function CameraModal({ visible, title, onClose, ...gate }: CameraModalProps) {
  return (
    <ToolModal visible={visible} title={title} onClose={onClose}>
      <PermissionGate {...gate} />
    </ToolModal>
  );
}

function PermissionGate({ permissionText, grantLabel, children }: GateProps) {
  const { permission, ask, fail } = useCameraPermission();
  if (permission === null) return null;
  if (permission !== 'granted') {
    return (
      <View style={s.body}>
        <Text style={s.warning}>{permissionText}</Text>
        <Button label={grantLabel} onPress={ask} />
      </View>
    );
  }
  return (
    <CameraFailure value={fail}>
      <View style={s.body}>{children}</View>
    </CameraFailure>
  );
}

/** The permission is null until it is known. */
export function useCameraPermission() {
  const [permission, setPermission] = useState<CameraPermission | null>(null);

  useEffect(() => {
    const read = () =>
      loadCamera()
        .then((camera) => camera.permission())
        .then(setPermission, () => setPermission('askable'));
    read();
    // The user may be back from the system's settings.
    return appState.onChange((active) => active && read());
  }, []);

  /** A camera that won't start leads back to the button, which tries again. */
  function fail(error: unknown): void {
    logError('camera.open', error);
    setPermission('askable');
  }

  async function ask(): Promise<void> {
    const camera = await loadCamera();
    const answer = await camera.requestPermission();
    setPermission(answer);
    // The system has shown no prompt, so the button would seem dead.
    if (permission === 'blocked' && answer === 'blocked') await links.openAppSettings();
  }

  return { permission, ask: () => ask().catch(fail), fail };
}

interface ViewfinderProps {
  ref: Ref<Shutter>;
  /** Draws a dashed box to aim with. The photo is the whole picture all the same. */
  guide?: boolean;
}

export function Viewfinder({ ref, guide = false }: ViewfinderProps) {
  const onFailure = useContext(CameraFailure);
  const { height } = useWindowDimensions();
  return (
    <View style={[s.viewfinder, { width: height * VIEWFINDER_SHARE }]}>
      <Suspense>
        <Preview ref={ref} onFailure={onFailure} />
      </Suspense>
      {guide && <View style={s.guide} />}
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    body: { gap: 12 },
    warning: { ...textStyle.paragraph, lineHeight: 20, color: color.amber },
    viewfinder: {
      alignSelf: 'center',
      maxWidth: '100%',
      aspectRatio: 1,
      overflow: 'hidden',
      backgroundColor: '#000000',
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    guide: {
      position: 'absolute',
      top: '20%',
      right: '20%',
      bottom: '20%',
      left: '20%',
      borderWidth: 2,
      borderStyle: 'dashed',
      // On a photo the light theme's green gets lost.
      borderColor: darkColors.green,
      pointerEvents: 'none',
    },
  };
});
