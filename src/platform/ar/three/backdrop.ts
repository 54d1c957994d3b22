import { type Scene, SRGBColorSpace, VideoTexture } from 'three';
import type { Lens } from './lens';

/** The camera's picture behind a scene. */
export class Backdrop {
  /** A view under the surface may be showing it, so what the scene leaves empty has to stay clear. */
  behindSurface = false;
  private picture: VideoTexture | null = null;

  constructor(private readonly scene: Scene) {}

  show(video: HTMLVideoElement | null): void {
    if (video !== (this.picture?.image ?? null)) {
      this.picture?.dispose();
      this.picture = video && Object.assign(new VideoTexture(video), { colorSpace: SRGBColorSpace });
      this.scene.background = this.picture;
    }
    if (this.picture) this.picture.needsUpdate = true;
  }

  /** Covers the view without distortion, and follows the zoom as the scene does. */
  fit({ width, height, magnification, shiftX, shiftY }: Lens): void {
    if (!this.picture) return;
    const { image, repeat, offset } = this.picture;
    const dpPerPixel = magnification * Math.max(width / image.videoWidth, height / image.videoHeight);
    const pictureWidth = image.videoWidth * dpPerPixel;
    const pictureHeight = image.videoHeight * dpPerPixel;
    repeat.set(width / pictureWidth, height / pictureHeight);
    offset.set((1 - repeat.x) / 2 - shiftX / pictureWidth, (1 - repeat.y) / 2 + shiftY / pictureHeight);
  }
}
