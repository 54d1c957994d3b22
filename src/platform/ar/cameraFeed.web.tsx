/*
 * Plays the rear camera in a video element outside the page and hands its frames to the caller,
 * with a light estimate about once a second. watchCamera owns the stream, and the component passes
 * what it reports on to the props. A null frame tells the caller that the picture is gone, after
 * an error as after unmounting.
 */
import { useEffect, useEffectEvent } from 'react';
import type { Unsubscribe } from '#/platform/unsubscribe';
import type { CameraFeedProps } from './contract';

/** Every frame goes to the GPU, so it is no larger than the view needs. */
const REAR_CAMERA = { video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } } };
const LIGHT_EVERY_MS = 1000;
const PROBE_SIDE = 8;
/** The grey to which a camera brings a room that has enough light. */
const WELL_LIT_GREY = 118;

/**
 * Averages the luminance of 8 × 8 pixels and scales it so that a grey of 118 gives 1000: an
 * average of 59 gives 500. Without a 2D context it reports 1000, as for a well-lit room.
 */
function lightIn(video: HTMLVideoElement): number {
  const probe = new OffscreenCanvas(PROBE_SIDE, PROBE_SIDE).getContext('2d');
  if (!probe) return 1000;
  probe.drawImage(video, 0, 0, PROBE_SIDE, PROBE_SIDE);
  const { data } = probe.getImageData(0, 0, PROBE_SIDE, PROBE_SIDE);
  let sum = 0;
  for (let i = 0; i < data.length; i += 4) sum += 0.21 * data[i] + 0.72 * data[i + 1] + 0.07 * data[i + 2];
  return Math.round((1000 * sum) / PROBE_SIDE ** 2 / WELL_LIT_GREY);
}

function watchCamera(onFrame: (video: HTMLVideoElement) => void, onError: (error: unknown) => void): Unsubscribe {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true });
  let track: MediaStreamTrack | undefined;
  let closed = false;
  const fail = (error: unknown) => closed || onError(error);

  function frame(): void {
    if (closed) return;
    // A callback serves one frame, so it is asked for again each time.
    video.requestVideoFrameCallback(frame);
    onFrame(video);
  }

  async function open(): Promise<void> {
    const stream = await navigator.mediaDevices.getUserMedia(REAR_CAMERA);
    [track] = stream.getVideoTracks();
    // The feed may close while the permission prompt is up, when there was no track to stop yet.
    if (closed) return track.stop();
    track.onended = () => fail(new Error('The camera was lost'));
    video.srcObject = stream;
    video.requestVideoFrameCallback(frame);
    await video.play();
  }

  open().catch(fail);
  return () => {
    closed = true;
    track?.stop();
    video.srcObject = null;
  };
}

/** It shows nothing itself: drawn with the scene, the picture is also in a clip. */
export function CameraFeed({ onFrame, onLight, onError }: CameraFeedProps) {
  const show = useEffectEvent(onFrame);
  const reportLight = useEffectEvent(onLight);
  const fail = useEffectEvent(onError);
  useEffect(() => {
    // Makes the first frame count as due for a measurement.
    let measuredAt = Number.NEGATIVE_INFINITY;
    const stop = watchCamera(
      (video) => {
        show(video);
        if (performance.now() - measuredAt < LIGHT_EVERY_MS) return;
        measuredAt = performance.now();
        reportLight(lightIn(video));
      },
      (error) => {
        show(null);
        fail(error);
      },
    );
    return () => {
      stop();
      show(null);
    };
  }, []);
  return null;
}
