/*
 * Shows the camera's stream in a video element and takes both stills and QR codes from its current
 * frame. Mounting the preview opens the stream and unmounting stops it, while the scan loop runs
 * beside it only as long as codes are wanted. Permission is requested by opening a stream and
 * stopping it at once.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { Camera, CameraPermission, CameraPreviewProps } from './contract';

const PERMISSIONS: Record<PermissionState, CameraPermission> = {
  granted: 'granted',
  prompt: 'askable',
  denied: 'blocked',
};

const SCAN_PAUSE_MS = 200;

/** Some browsers go on answering "prompt" after a grant that holds for this visit. */
let grantedThisVisit = false;

// Asked for more than any camera has, a browser gives the most that there is. A far marker needs every pixel.
const openStream = () =>
  navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 8192 }, height: { ideal: 6144 } },
  });

function stop(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/**
 * Below this state the element has no picture to draw or to scan.
 */
const hasFrame = (video: HTMLVideoElement | null): video is HTMLVideoElement =>
  video !== null && video.readyState >= video.HAVE_CURRENT_DATA;

function still(video: HTMLVideoElement, quality: number): string {
  const canvas = document.createElement('canvas');
  // The stream's own size, not the size on the page, so that the still keeps every pixel.
  canvas.width = video.videoWidth;
  canvas.height = video.videoHeight;
  canvas.getContext('2d')?.drawImage(video, 0, 0);
  // The data URL reads `data:image/jpeg;base64,` and then the picture; only the part after the
  // comma is wanted.
  return canvas.toDataURL('image/jpeg', quality).split(',')[1];
}

function Preview({ ref, onFailure, onQrCode }: CameraPreviewProps) {
  const video = useRef<HTMLVideoElement>(null);
  // Calls the latest `onFailure` without being a dependency, so a new callback doesn't reopen the
  // camera.
  const fail = useEffectEvent(onFailure);

  useEffect(() => {
    let closed = false;
    const opening = openStream().then(
      (stream) => {
        // Returned even after closing, because the cleanup needs the stream to stop it.
        if (closed || !video.current) return stream;
        video.current.srcObject = stream;
        // The last frame would stay on show, and be measured.
        stream.getVideoTracks()[0].onended = () => fail(new Error('The camera was lost'));
        return stream;
      },
      (error) => void (closed || fail(error)),
    );
    return () => {
      closed = true;
      // Waiting for `opening` also covers an unmount before the user has answered. After a failure
      // the value is undefined and there is nothing to stop.
      opening.then((stream) => stream && stop(stream));
    };
  }, []);

  // The effect depends only on whether there is a callback, so a new function on each render
  // doesn't restart the loop.
  const scans = onQrCode !== undefined;
  const report = useEffectEvent((text: string) => onQrCode?.(text));
  useEffect(() => {
    if (!scans) return;
    let closed = false;
    const scan = async () => {
      const { readQrCodes } = await import('./qrReader.web');
      while (!closed) {
        const texts = hasFrame(video.current) ? await readQrCodes(video.current) : [];
        // The preview may have closed while the frame was being read.
        if (!closed) for (const text of texts) report(text);
        // The pause begins after a reading has finished, so two readings never overlap.
        await new Promise((resolve) => setTimeout(resolve, SCAN_PAUSE_MS));
      }
    };
    scan().catch((error) => closed || fail(error));
    return () => {
      closed = true;
    };
  }, [scans]);

  useImperativeHandle(ref, () => ({
    async takePhoto(quality) {
      return hasFrame(video.current) ? still(video.current, quality) : null;
    },
  }));

  return (
    <video
      ref={video}
      autoPlay
      muted
      playsInline
      disablePictureInPicture
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
}

export const camera: Camera = {
  async permission() {
    // Not every browser can be asked about the camera.
    const status = await navigator.permissions?.query({ name: 'camera' }).catch(() => null);
    // Where the query is missing or fails, this counts as "prompt": askable, or granted once a
    // request has succeeded.
    const state = status?.state ?? 'prompt';
    return state === 'prompt' && grantedThisVisit ? 'granted' : PERMISSIONS[state];
  },
  // Browsers ask together with the first stream.
  async requestPermission() {
    try {
      stop(await openStream());
      grantedThisVisit = true;
      return 'granted';
    } catch {
      grantedThisVisit = false;
      return 'askable';
    }
  },
  Preview,
};
