import { createContext, useContext } from 'react';
import { type Ray, Scene } from 'three';
import type { CameraPose, Canvas } from '#/platform/ar/contract';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { type Assets, fileAssets } from './assets';
import { Backdrop } from './backdrop';
import { EYE, Gaze } from './gaze';
import { Lens } from './lens';
import { Placed } from './placed';

/** Moves something on by `ms`. True when that changed the picture. */
type Mover = (ms: number) => boolean;

/** The objects, the camera and the clock of one view. It needs no GL, so it also runs in a test. */
export class World {
  readonly root = new Placed('root');
  readonly scene = new Scene().add(this.root);
  readonly lens = new Lens();
  readonly gaze = new Gaze();
  readonly backdrop = new Backdrop(this.scene);
  /** What it is drawn on just now. */
  canvas?: Canvas;
  onPose?: (pose: CameraPose) => void;
  /** A tap that met nothing to press. */
  onTap?: (sight: Ray) => void;
  onLight?: (intensity: number) => void;
  /** Something has changed since the last picture. */
  stale = true;
  private readonly movers = new Set<Mover>();

  constructor(readonly assets: Assets = fileAssets) {
    this.lens.camera.position.set(...EYE);
  }

  onFrame(mover: Mover): Unsubscribe {
    this.movers.add(mover);
    return () => void this.movers.delete(mover);
  }

  advance(ms: number): void {
    const { gaze, lens } = this;
    gaze.advance(ms, lens.magnification);
    if (!lens.camera.quaternion.equals(gaze.orientation)) this.stale = true;
    lens.camera.quaternion.copy(gaze.orientation);
    this.onPose?.(gaze.pose());
    for (const mover of this.movers) if (mover(ms)) this.stale = true;
  }

  /** At so many dp from the top left. */
  tap(x: number, y: number): void {
    const sight = this.lens.sightAt(x, y);
    const pressed: { node: Placed; distance: number }[] = [];
    this.root.traverseVisible((node) => {
      if (!(node instanceof Placed && node.props.onPress)) return;
      const [hit] = sight.intersectObject(node);
      if (hit) pressed.push({ node, distance: hit.distance });
    });
    const [nearest] = pressed.sort((a, b) => a.distance - b.distance);
    if (nearest) nearest.node.props.onPress?.();
    else this.onTap?.(sight.ray);
  }

  /** Settles what depends on the camera and on the nodes above. */
  prepare(): void {
    this.backdrop.fit(this.lens);
    this.root.prepare(this.lens.camera, 1);
    this.stale = false;
  }
}

export const WorldContext = createContext<World | null>(null);

export function useWorld(): World {
  const world = useContext(WorldContext);
  if (!world) throw new Error('A scene component stands outside an ArNavigator');
  return world;
}
