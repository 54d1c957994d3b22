import { EASY, markerPhoto } from '../../scripts/samples/photos/photos';
import { asking } from './deviceEvents';

export const CAMERA_VIEW = 'ViewManagerAdapter_ExpoCamera';

/** What the native views of Expo's packages say of themselves. The camera's and GL's are in use. */
export const getViewConfig = () => ({
  validAttributes: {},
  directEventTypes: {
    topCameraReady: { registrationName: 'onCameraReady' },
    topSurfaceCreate: { registrationName: 'onSurfaceCreate' },
  },
});

/** Stands in for the camera's module. It always sees the rangefinder's marker. */
export function cameraModule(storage: string, user: { allowsCamera: boolean }) {
  const granted = async () => ({ granted: user.allowsCamera, canAskAgain: true });
  let photo: ReturnType<typeof markerPhoto> | undefined;
  async function takePicture() {
    photo ??= markerPhoto(1, { ...EASY, width: 300, height: 400, sidePx: 60 });
    return { uri: `${storage}photo.jpg`, base64: (await photo).jpeg.toString('base64') };
  }
  return {
    getCameraPermissionsAsync: granted,
    requestCameraPermissionsAsync: asking(granted),
    ViewPrototypes: { ExpoCamera: { takePicture } },
  };
}
