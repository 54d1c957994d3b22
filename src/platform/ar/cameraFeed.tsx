import { StyleSheet, View } from 'react-native';
import { camera } from '#/platform/media/camera';
import type { CameraFeedProps } from './contract';

/** The preview's pixels can't be read, so it gives neither frames nor an estimate of the light. */
export function CameraFeed({ zoom, onError }: CameraFeedProps) {
  const transform = [{ translateX: zoom.shiftX }, { translateY: zoom.shiftY }, { scale: zoom.magnification }];
  return (
    <View style={[StyleSheet.absoluteFill, { transform }]}>
      <camera.Preview onFailure={onError} />
    </View>
  );
}
