import { CameraView, Camera as ExpoCamera, type PermissionResponse } from 'expo-camera';
import { File } from 'expo-file-system';
import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { Camera, CameraPermission, CameraPreviewProps } from './contract';

/** The camera takes the next size below. Left alone it takes its largest, and 50 megapixels don't fit into memory. */
const LARGEST_PHOTO = '4208x3120';

function permissionOf({ granted, canAskAgain }: PermissionResponse): CameraPermission {
  if (granted) return 'granted';
  return canAskAgain ? 'askable' : 'blocked';
}

function Preview({ ref, onFailure, onQrCode }: CameraPreviewProps) {
  const view = useRef<CameraView>(null);
  const ready = useRef(false);

  useImperativeHandle(ref, () => ({
    async takePhoto(quality) {
      if (!ready.current || !view.current) return null;
      const { uri, base64 } = await view.current.takePictureAsync({ quality, base64: true });
      // Every photo also lands in the cache, where nothing would ever read it.
      const file = new File(uri);
      if (file.exists) file.delete();
      return base64 ?? '';
    },
  }));

  return (
    <CameraView
      ref={view}
      facing="back"
      pictureSize={LARGEST_PHOTO}
      style={StyleSheet.absoluteFill}
      barcodeScannerSettings={onQrCode && { barcodeTypes: ['qr'] }}
      // `data` is the decoder's text for display, which may leave parts of the code out.
      onBarcodeScanned={onQrCode && (({ raw, data }) => onQrCode(raw ?? data))}
      onCameraReady={() => {
        ready.current = true;
      }}
      onMountError={({ message }) => onFailure(new Error(message))}
    />
  );
}

export const camera: Camera = {
  permission: async () => permissionOf(await ExpoCamera.getCameraPermissionsAsync()),
  requestPermission: async () => permissionOf(await ExpoCamera.requestCameraPermissionsAsync()),
  Preview,
};
