import {
  type AnimationAction,
  AnimationMixer,
  LoopOnce,
  LoopRepeat,
  type Material,
  type Object3D,
  type SkinnedMesh,
} from 'three';
import { clone } from 'three/addons/utils/SkeletonUtils.js';
import type { Model } from './assets';
import { sharedMaterial } from './materials';

/** One copy of a model. It shares geometry and materials with the others, and has bones and a clock of its own. */
export class Figure {
  readonly object: Object3D;
  private readonly mixer: AnimationMixer;
  private readonly skinned: SkinnedMesh[] = [];
  private action?: AnimationAction;

  constructor(private readonly model: Model) {
    this.object = clone(model.scene);
    this.mixer = new AnimationMixer(this.object);
    this.object.traverse((part) => {
      const mesh = part as SkinnedMesh<never, Material>;
      // Entered with the others, it is released with them.
      if (mesh.isMesh) sharedMaterial(mesh.material.uuid, () => mesh.material);
      if (mesh.isSkinnedMesh) this.adopt(mesh);
    });
  }

  private adopt(mesh: SkinnedMesh): void {
    // A clip leaves the bounds of the rest pose.
    mesh.frustumCulled = false;
    // Only the order of drawing needs bounds then, and three.js would skin every vertex to get them.
    if (!mesh.geometry.boundingSphere) mesh.geometry.computeBoundingSphere();
    mesh.boundingSphere = mesh.geometry.boundingSphere;
    // Each part comes with a skeleton of its own, which is a texture to upload for every picture.
    const twin = this.skinned.find(({ skeleton }) => skeleton.boneInverses === mesh.skeleton.boneInverses);
    if (twin) mesh.skeleton = twin.skeleton;
    this.skinned.push(mesh);
  }

  /** From its start. A clip that the model lacks leaves it as it stands. */
  play(name: string): void {
    const clip = this.model.animations.find((animation) => animation.name === name);
    if (clip) this.mixer.stopAllAction();
    this.action = clip && this.mixer.clipAction(clip).play();
    this.advance(0, false);
  }

  advance(ms: number, loop: boolean): 'still' | 'moved' | 'finished' {
    const { action } = this;
    if (!action || (action.paused && !loop)) return 'still';
    action.paused = false;
    action.clampWhenFinished = true;
    action.setLoop(loop ? LoopRepeat : LoopOnce, Number.POSITIVE_INFINITY);
    this.mixer.update(ms / 1000);
    return action.paused ? 'finished' : 'moved';
  }

  dispose(): void {
    for (const { skeleton } of this.skinned) skeleton.dispose();
  }
}
