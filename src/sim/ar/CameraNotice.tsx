import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { camera } from '#/platform/media/camera';
import type { CameraPermission } from '#/platform/media/contract';
import { links } from '#/platform/sharing/links';
import { appState } from '#/platform/system/appState';
import { hud } from '#/sim/hud/hudStyle';
import { Button } from '#/ui/controls/Button';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export interface CameraAccess {
  /** Null until the device has answered. */
  permission: CameraPermission | null;
  request(): void;
}

function refused(error: unknown): CameraPermission {
  logError('artest.camera', error);
  return 'askable';
}

/** While it is `needed`, it looks again at each return to the app: the player may come from the system's settings. */
export function useCameraAccess(needed: boolean): CameraAccess {
  const [permission, setPermission] = useState<CameraPermission | null>(null);
  useEffect(() => {
    if (!needed) return;
    const read = () => camera.permission().catch(refused).then(setPermission);
    void read();
    return appState.onChange((active) => active && read());
  }, [needed]);

  async function request(): Promise<void> {
    const answer = await camera.requestPermission().catch(refused);
    setPermission(answer);
    // The system did not even ask, so the button would seem dead.
    if (answer === 'blocked' && permission === 'blocked') await links.openAppSettings().catch(refused);
  }
  return { permission, request };
}

export function CameraNotice({ permission, request }: CameraAccess) {
  return (
    <View style={[hud.fill, s.page]}>
      <Text style={s.text}>{permission ? 'CAMERA PERMISSION REQUIRED' : 'CHECKING CAMERA PERMISSION…'}</Text>
      {permission && <Button label="GRANT CAMERA" variant="outline" onPress={request} />}
    </View>
  );
}

const s = themed(() => ({
  page: { alignItems: 'center', justifyContent: 'center', gap: 18, padding: 24, backgroundColor: tokens.color.bg },
  text: { ...textStyle.data, letterSpacing: 1, color: tokens.color.fg, textAlign: 'center' },
}));
