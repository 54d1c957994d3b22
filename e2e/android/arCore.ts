import { writeFileSync } from 'node:fs';
import { setTimeout as wait } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

export const AR_SCENE = 'VRTARScene';

/** What the phone is like, and what the app has told Viro. */
export const arCore = {
  availability: 'UNSUPPORTED',
  starts: true,
  materials: new Set<string>(),
  animations: new Set<string>(),
  recording: null as string | null,
};

/** Position, rotation, forward and up. */
const POSE = [0, 0, 0, 0, 0, 0, 0, 0, -1, 0, 1, 0];
const FLOOR = {
  anchorId: 'floor',
  type: 'plane',
  alignment: 'HorizontalUpward',
  position: [0, -1.4, -2],
  rotation: [0, 0, 0],
  width: 4,
  height: 4,
};
const PROPS = ['animation', 'materials', 'position'];
const EVENTS = ['CameraTransformUpdate', 'TrackingUpdated', 'AnchorFound', 'Click'];

/** Of Viro's views, only what the checks look at. */
export function arViewConfig(name: string) {
  if (!name.startsWith('VRT')) return null;
  return {
    NativeProps: Object.fromEntries(PROPS.map((prop) => [prop, 'Map'])),
    directEventTypes: Object.fromEntries(
      EVENTS.map((event) => [`top${event}Viro`, { registrationName: `on${event}Viro` }]),
    ),
  };
}

const keepNames = (names: Set<string>) => (given: object) => {
  for (const name of Object.keys(given)) names.add(name);
};

export const arCoreModules = (storage: string) => ({
  VRTMaterialManager: { setJSMaterials: keepNames(arCore.materials) },
  VRTAnimationManager: { setJSAnimations: keepNames(arCore.animations) },
  VRTCameraModule: { getCameraOrientation: async () => POSE },
  VRTARSceneNavigatorModule: {
    isARSupportedOnDevice: (answer: (availability: string) => void) => answer(arCore.availability),
    project: async (_view: number, [x, y, z]: number[]) => ({
      screenPosition: [540 - (2000 * x) / z, 1170 + (2000 * y) / z],
    }),
    startVideoRecording(_view: number, name: string) {
      arCore.recording = name;
    },
    async stopVideoRecording() {
      const url = fileURLToPath(`${storage}${arCore.recording}.mp4`);
      writeFileSync(url, 'film');
      arCore.recording = null;
      return { success: true, url, errorCode: -1 };
    },
    cleanup() {},
  },
});

/** The phone is held still over a floor. Like the real one, a session that does not start says nothing. */
export async function track(emit: (event: string, payload: object) => void, isShown: () => boolean): Promise<void> {
  await wait();
  if (!arCore.starts) return;
  emit('topTrackingUpdatedViro', { state: 3, reason: 1 });
  emit('topAnchorFoundViro', { anchor: FLOOR });
  for (; isShown(); await wait(33)) emit('topCameraTransformUpdateViro', { cameraTransform: POSE });
}
