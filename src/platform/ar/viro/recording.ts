import type { ViroARSceneNavigator } from '@reactvision/react-viro';
import { File } from 'expo-file-system';
import { useEffect, useState } from 'react';
import type { VideoClip } from '#/platform/sharing/contract';
import { cache } from '#/platform/storage/files';

/** A closed view gives the camera back after this long, even if its recording never ends. */
const LAST_CALL_MS = 5000;

const failure = (code: number) => new Error(`Recording failed with code ${code}`);

/** Viro writes among the app's lasting files, where nothing would ever clear it away. */
async function moveToCache(path: string): Promise<VideoClip> {
  const file = new File(`file://${path}`);
  await cache.importFrom(file.uri, file.name);
  file.delete();
  return { path: file.name, mimeType: 'video/mp4' };
}

/** While `filming`, the view has to stay mounted, or the clip is lost. */
export function useRecording(navigator: () => ViroARSceneNavigator['arSceneNavigator'], active: boolean) {
  const [filming, setFilming] = useState(false);
  useEffect(() => {
    if (active || !filming) return;
    const timer = setTimeout(() => setFilming(false), LAST_CALL_MS);
    return () => clearTimeout(timer);
  }, [active, filming]);

  return {
    filming,
    async startRecording(name: string, onError: (error: unknown) => void) {
      const toGallery = false;
      navigator().startVideoRecording(name, toGallery, (code) => {
        setFilming(false);
        onError(failure(code));
      });
      setFilming(true);
    },
    async stopRecording() {
      try {
        const { success, url, errorCode } = await navigator().stopVideoRecording();
        if (!success) throw failure(errorCode);
        return await moveToCache(url);
      } finally {
        setFilming(false);
      }
    },
  };
}
