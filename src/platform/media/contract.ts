import type { ComponentType, Ref } from 'react';
import type { ImageSourcePropType } from 'react-native';
import type { Unsubscribe } from '#/platform/unsubscribe';

export interface Vibration {
  /** One duration, or a pattern of pause, buzz, pause, buzz… in milliseconds. */
  vibrate(pattern: number | number[]): void;
  cancel(): void;
}

export interface PickedImage {
  uri: string;
  width: number;
  height: number;
}

export interface ImagePick {
  source: 'camera' | 'library';
  /** Crop to the centred square. */
  square?: boolean;
  /** Scale down to this width in pixels. */
  maxWidth?: number;
  format: 'webp' | 'jpeg';
  /** 0 to 1 */
  quality: number;
}

export interface Images {
  /** The picked picture, null when the user gave up, "denied" without permission. */
  pick(options: ImagePick): Promise<PickedImage | null | 'denied'>;
  /** A WebP copy of that width in pixels, the height in proportion: its `uri`. */
  resize(uri: string, options: { width: number; quality: number }): Promise<string>;
}

/** "blocked": refused for good, so that only the system's settings can grant it. */
export type CameraPermission = 'granted' | 'askable' | 'blocked';

export interface Shutter {
  /** A still as base64 JPEG text at a quality from 0 to 1; null while the preview is not running. */
  takePhoto(quality: number): Promise<string | null>;
}

export interface CameraPreviewProps {
  ref?: Ref<Shutter>;
  /** The camera did not start, or was lost. */
  onFailure: (error: unknown) => void;
  /** With it the preview looks for QR codes, and reports one again and again for as long as it is in view. */
  onQrCode?: (text: string) => void;
}

/** The back camera. */
export interface Camera {
  permission(): Promise<CameraPermission>;
  requestPermission(): Promise<CameraPermission>;
  /** Fills its parent, and holds the camera for as long as it is mounted. */
  Preview: ComponentType<CameraPreviewProps>;
}

export interface PickedDocument {
  uri: string;
  name: string;
  mimeType: string | null;
}

export interface Documents {
  pick(mimeTypes: string[]): Promise<PickedDocument | null>;
}

/** What importing a file of `assets/` gives, or a URI. */
export type AssetRef = ImageSourcePropType | string;

/** An address from which the file can be read without the app's help; null when it has none. */
export type AssetUri = (asset: AssetRef) => Promise<string | null>;

/** A player. It falls silent while the app is in the background. */
export interface Sound {
  play(): void;
  pause(): void;
  stop(): void;
  seekTo(seconds: number): Promise<void>;
  /** 0 to 1 */
  setVolume(volume: number): void;
  setLoop(loop: boolean): void;
  replace(source: AssetRef): void;
  /** In seconds. */
  currentTime(): number;
  /** Called when the sound has played to its end. */
  onEnd(listener: () => void): Unsubscribe;
  release(): void;
}

export interface Sounds {
  isAvailable(): boolean;
  /** A player without a source gets one through `replace`. */
  create(source: AssetRef | null): Sound;
  /** Sounds play in silent mode and mix with those of other apps. */
  setMode(): void;
}

/** Short sounds, decoded ahead and mixed without a player, so that they start at once. */
export interface SoundEffects {
  /** The sound's id, 0 or more. */
  load(uri: string): Promise<number>;
  /** Plays to its end, over whatever else plays. `rate` 1 is the speed as recorded. */
  play(id: number, volume: number, rate: number): void;
  unload(id: number): void;
}

export interface CaptureFormat {
  /** What to ask of the device. It may record at another rate. */
  sampleRate: number;
  /** The rate of the chunks, whatever the device records at. */
  rawRateHz: number;
  antiAliasHz: number;
  chunkMs: number;
}

/** Mono samples, full scale ±1, and the first one's index since the start. A chunk begins where the last one ended. */
export type ChunkListener = (raw: Float32Array, startSample: number) => void;

export interface Microphone {
  isAvailable(): boolean;
  /** Asks the user where that is needed, and leaves no microphone open. */
  requestPermission(): Promise<boolean>;
  /** Records without any processing until the result is called. A failure is thrown or, later on, told to `onError`. */
  open(format: CaptureFormat, onChunk: ChunkListener, onError: (message: string) => void): Unsubscribe;
  /** Android's id of the audio source in use; negative while none is open. */
  usedSource(): number;
}
