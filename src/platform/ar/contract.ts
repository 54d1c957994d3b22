import type { ComponentType, ReactNode, Ref } from 'react';
import type { AssetRef } from '#/platform/media/contract';
import type { VideoClip } from '#/platform/sharing/contract';

/** What the app can say of its engine without loading it. */
export interface ArEngine {
  name: string;
  version: string;
  isSupported(): Promise<boolean>;
}

/** Metres, with Y up; as a rotation, degrees about X, Y and Z. */
export type Vector = readonly [x: number, y: number, z: number];
/** Each particle draws its own value between the two. */
export type Between<Value = number> = readonly [from: Value, to: Value];
/** One of the app's own files, or the URI of any other. */
export type ArSource = AssetRef;

/** The tracking state in which poses can be trusted. */
export const TRACKING_NORMAL = 3;

export interface CameraPose {
  position: Vector;
  /** An `ArNode` with this rotation looks along `forward`. */
  rotation: Vector;
  forward: Vector;
  up: Vector;
}

/** In one colour. */
export interface Material {
  color: string;
  /** Matt, and shaded by the lights. Otherwise it ignores them. */
  lit?: boolean;
  blend?: 'alpha' | 'add';
  doubleSided?: boolean;
  /** With `false` it hides nothing that is drawn after it. */
  writesDepth?: boolean;
  /** Drawn before all else that is see-through, so that it does not wash out the shadows and lines that lie on it. */
  ground?: boolean;
}

export type AnimatedProperty = 'opacity' | `${'position' | 'rotate' | 'scale'}${'X' | 'Y' | 'Z'}`;

export interface AnimationStep {
  /** The values at the end. Each starts from where it stands. */
  to: Partial<Record<AnimatedProperty, number>>;
  durationMs: number;
  easing?: 'linear' | 'easeIn' | 'easeOut' | 'easeInOut';
}

/** It starts over only when its name changes. */
export interface Playback {
  name: string;
  /** With `false` it stands still. */
  run?: boolean;
  /** Without it the last pose stays. */
  loop?: boolean;
  onFinish?(): void;
}

export interface PlacedProps {
  position?: Vector;
  /** Heading about Y, then pitch about the turned X, then roll: unambiguous unless it looks straight up or down. */
  rotation?: Vector;
  scale?: Vector | number;
  /** Multiplies down the tree. */
  opacity?: number;
  visible?: boolean;
  /** Faces the camera, whatever its rotation. */
  billboard?: boolean;
}

export interface NodeProps extends PlacedProps {
  /** A registered animation. While it is asked for, what it drives holds over the props. */
  animation?: Playback;
  /** Its pose is the camera's. An engine that draws by its own clock then takes the newest, and nothing trails. */
  heldByCamera?: boolean;
  /** A tap on anything that it holds. */
  onPress?(): void;
  children?: ReactNode;
}

export interface ShapeProps extends PlacedProps {
  /** A registered material. */
  material: string;
}

/** Sizes are 1 m unless given. */
export interface BoxProps extends ShapeProps {
  width?: number;
  height?: number;
  length?: number;
}

/** Faces +Z. */
export interface QuadProps extends ShapeProps {
  width: number;
  height: number;
}

/** An unlit picture, facing +Z. */
export interface ImageProps extends PlacedProps {
  source: ArSource;
  width: number;
  height: number;
  onError?(error: unknown): void;
}

export interface SphereProps extends ShapeProps {
  radius: number;
  segments?: number;
}

export interface SpheresProps extends ShapeProps {
  spheres: readonly { position: Vector; radius: number }[];
  segments?: number;
}

export interface PolylinesProps extends ShapeProps {
  lines: readonly (readonly Vector[])[];
  /** Metres. */
  thickness: number;
}

/** One line of capitals, figures and units, centred both ways, facing +Z. */
export interface TextProps extends PlacedProps {
  text: string;
  color: string;
  /** A point is a centimetre. */
  fontSize: number;
  /** The colour of a rim that sets it off from what lies behind. */
  outline?: string;
}

/** A GLB. Its own `rotation` is in the order X, Y, Z, as modelling tools give it. */
export interface ModelProps extends PlacedProps {
  source: ArSource;
  /** Without one the model keeps the pose that it has. */
  clip?: Playback;
  onLoadStart?(): void;
  onLoad?(): void;
  onError?(error: unknown): void;
}

/** A 360° picture around the viewer, with its middle towards -Z. Viro turns it by `yaw` alone, not with its node. */
export interface SkyProps {
  source: ArSource;
  yaw?: number;
  onError?(error: unknown): void;
}

export interface LightProps {
  color: string;
  /** 1000 shows a surface that faces the light in its own colour. */
  intensity: number;
}

export interface DirectionalLightProps extends LightProps {
  /** Where it shines to. */
  direction: Vector;
}

export interface PointLightProps extends LightProps {
  position?: Vector;
  /** Metres at which it begins to fade, and at which it is gone. */
  attenuation: Between;
}

/** A value over a particle's age. Between two changes it holds. */
export interface OverAge<Value> {
  start: Between<Value>;
  changes?: readonly { fromMs: number; toMs: number; value: Value }[];
}

export interface Emitter {
  sprite: ArSource;
  /** The sprite's side in metres, before `scale`. */
  size: number;
  /** However far away, a sprite is drawn at least this many dp wide, where the engine can do that. */
  leastDp?: number;
  blend?: 'alpha' | 'add';
  /** For how long it emits, unless it loops. */
  durationMs: number;
  loop?: boolean;
  /** The particles follow the emitter's `position`. Otherwise they stay where they were born in its node. */
  carried?: boolean;
  lifeMs: Between;
  perSecond: Between;
  max: number;
  spawn: { box: Vector } | { sphere: number };
  velocity: Between<Vector>;
  acceleration?: Vector;
  opacity?: OverAge<number>;
  scale?: OverAge<number>;
  color?: OverAge<string>;
  /** Degrees. */
  rotation?: OverAge<number>;
}

export interface ParticlesProps {
  position?: Vector;
  /** Runs from mount. Another record takes over the particles that are alive. */
  emitter: Emitter;
}

/** Shows the level planes that were found in the room, to be tapped. Its scene needs `findsPlanes`. */
export interface PlaneSelectorProps {
  /** Metres that a plane must measure both ways. */
  minSize: number;
  /** With the point of the world that was tapped. */
  onSelect(point: Vector): void;
}

export interface SceneHandle {
  getCameraPose(): Promise<CameraPose>;
}

export interface SceneProps {
  ref?: Ref<SceneHandle>;
  findsPlanes?: boolean;
  /** Every frame. */
  onCameraUpdate?(pose: CameraPose): void;
  onTrackingUpdated?(state: number, reason: number): void;
  /** Only while the camera runs. 1000 is a well-lit room. */
  onAmbientLight?(estimate: { intensity: number }): void;
  children?: ReactNode;
}

export interface NavigatorHandle {
  /** Physical pixels from the top left corner of the view as it would be without `zoom`. */
  project(point: Vector): Promise<{ x: number; y: number }>;
  /** Forgets the planes that were found, and goes on tracking. */
  resetAnchors(): void;
  /**
   * Films the camera's picture and the scene, with the microphone where that is allowed. `name` has no ending.
   * Rejects where the engine can't film. After `onError` the recording is over, and there is nothing to stop.
   */
  startRecording(name: string, onError: (error: unknown) => void): Promise<void>;
  /** Also gives the clip when the view has stopped being `active` since the start. */
  stopRecording(): Promise<VideoClip>;
}

/** What lies at `p` from the view's centre is drawn at `magnification` × `p` + the shift, in dp. */
export interface Zoom {
  magnification: number;
  shiftX: number;
  shiftY: number;
}

/** In dp. */
export interface ViewSize {
  width: number;
  height: number;
}

export interface NavigatorProps {
  ref?: Ref<NavigatorHandle>;
  /** Without it there are no frames, and no sensor listens. */
  active: boolean;
  /**
   * The rear camera's picture lies behind the scene while the view is active. The caller has got the permission.
   * An engine that tracks the world by its camera runs it in any case.
   */
  seeThrough?: boolean;
  /** The camera did not start, or was lost. The scene goes on before black. */
  onCameraError?(error: unknown): void;
  zoom: Zoom;
  /** Degrees. Where dragging stands in for sensors, the camera is held straight ahead at this pitch instead. */
  steeredPitch?: number;
  /** The size by which `project` answers from now on. It must be the same function at every render. */
  onSize?(size: ViewSize): void;
  /** The device can't draw in 3D. It must be the same function at every render. */
  onUnavailable(error: unknown): void;
  /** The engine that tracks the world did not start, and the one that aims by the sensors has taken over. */
  onFallback?(error: unknown): void;
  /** One `ArScene`. */
  children: ReactNode;
}

/** All that an engine gives. Only `ArNavigator` is a view; the others go inside it. */
export interface SceneKit {
  ArNavigator: ComponentType<NavigatorProps>;
  ArScene: ComponentType<SceneProps>;
  ArNode: ComponentType<NodeProps>;
  ArBox: ComponentType<BoxProps>;
  ArQuad: ComponentType<QuadProps>;
  ArImage: ComponentType<ImageProps>;
  ArSphere: ComponentType<SphereProps>;
  /** Any number in one draw. */
  ArSpheres: ComponentType<SpheresProps>;
  /** Any number in one draw. */
  ArPolylines: ComponentType<PolylinesProps>;
  ArText: ComponentType<TextProps>;
  ArModel: ComponentType<ModelProps>;
  ArSky: ComponentType<SkyProps>;
  ArAmbientLight: ComponentType<LightProps>;
  ArDirectionalLight: ComponentType<DirectionalLightProps>;
  ArPointLight: ComponentType<PointLightProps>;
  ArParticles: ComponentType<ParticlesProps>;
  ArPlaneSelector: ComponentType<PlaneSelectorProps>;
  registerMaterials(materials: Record<string, Material>): void;
  /** An animation is its steps, one after the other. */
  registerAnimations(animations: Record<string, readonly AnimationStep[]>): void;
  /** Makes the files local ahead of their use. Never fails. */
  warm(sources: readonly ArSource[]): void;
  /** The file has been written anew: what was read from it before must not be shown again. */
  forget(source: ArSource): void;
}

/** A surface's GL context, as the painter needs it. */
export interface Canvas {
  gl: WebGL2RenderingContext;
  /** The element, or as much of one as three.js touches. */
  element: HTMLCanvasElement;
  /** Pixels of the drawing buffer to a dp. */
  pixelRatio: number;
  /** The depth buffer has only 16 bits. */
  shallowDepth: boolean;
  /** The processor does the drawing, so every picture is dear. */
  software: boolean;
  /** Returns when the driver has taken the last picture. */
  awaitTurn(): void;
  present(): void;
}

/** A finger that comes up within so many dp of where it went down has tapped. */
export const TAP_SLOP_DP = 10;

/** A view that fills its parent and holds a GL context while it is mounted. Its handlers must not change. */
export interface SurfaceProps {
  /** Comes again when a context was lost and another takes its place. */
  onCanvas(canvas: Canvas): void;
  onError(error: unknown): void;
  /** A finger or the mouse has moved on it by so many dp. */
  onDrag(dx: number, dy: number): void;
  /** It was touched and let go in one place, so many dp from its top left. */
  onTap(x: number, y: number): void;
}

/** Holds the rear camera while it is mounted. It lies behind the surface, and either shows its picture or hands it over. */
export interface CameraFeedProps {
  zoom: Zoom;
  /** A new frame stands in the video, to be drawn behind the scene. Null when the camera has stopped. */
  onFrame(video: HTMLVideoElement | null): void;
  onLight(intensity: number): void;
  onError(error: unknown): void;
}

export interface Filming {
  stop(): Promise<VideoClip>;
}

/** Records what is drawn on the canvas from now on. */
export type Film = (canvas: Canvas, name: string, onError: (error: unknown) => void) => Promise<Filming>;

/** An address, or the number of a file that is packed into the app. */
export type FileKey = string | number;

export interface ArFiles {
  /** Remote files are fetched without the app's credentials. */
  bytes(source: FileKey): Promise<ArrayBuffer>;
  /** What this platform's GL takes as the pixels of a texture. */
  picture(source: FileKey): Promise<{ width: number; height: number }>;
  makeLocal(source: FileKey): Promise<unknown>;
}
