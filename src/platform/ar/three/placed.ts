import { type Camera, Euler, Group, type Material, MathUtils, type Mesh, type Object3D, Quaternion } from 'three';
import type { AnimatedProperty, NodeProps } from '#/platform/ar/contract';
import { TURN_ORDER } from './gaze';
import { faded } from './materials';

export type Values = Record<AnimatedProperty, number>;

const ORIGIN = [0, 0, 0] as const;
const { degToRad } = MathUtils;
const facing = new Euler();
const turn = new Quaternion();

function valuesOf({ position = ORIGIN, rotation = ORIGIN, scale = 1, opacity = 1 }: NodeProps): Values {
  const [positionX, positionY, positionZ] = position;
  const [rotateX, rotateY, rotateZ] = rotation;
  const [scaleX, scaleY, scaleZ] = typeof scale === 'number' ? [scale, scale, scale] : scale;
  return { positionX, positionY, positionZ, rotateX, rotateY, rotateZ, scaleX, scaleY, scaleZ, opacity };
}

/** The object that a scene component stands for. What it shows hangs below it. */
export class Placed extends Group {
  props: NodeProps = {};
  /** What an animation has laid over the props. */
  driven: Partial<Values> = {};
  values = valuesOf({});
  /** With that of the nodes above. */
  shownOpacity = 1;
  private readonly surfaces: { mesh: Mesh; material: Material }[] = [];

  constructor(readonly kind: string) {
    super();
    this.rotation.order = kind === 'model' ? 'XYZ' : TURN_ORDER;
    // Most things stand still, and three.js would compose their matrices anew for every picture.
    this.matrixAutoUpdate = false;
  }

  place(): void {
    const v = Object.assign(valuesOf(this.props), this.driven);
    this.values = v;
    this.position.set(v.positionX, v.positionY, v.positionZ);
    this.rotation.set(degToRad(v.rotateX), degToRad(v.rotateY), degToRad(v.rotateZ));
    this.scale.set(v.scaleX, v.scaleY, v.scaleZ);
    this.updateMatrix();
  }

  /** Shows `content` until the returned function is called. Its meshes fade with this node. */
  show(content: Object3D): () => void {
    content.traverse((part) => {
      const mesh = part as Mesh<never, Material>;
      if (!mesh.isMesh) return;
      this.surfaces.push({ mesh, material: mesh.material });
      mesh.material = faded(mesh.material, this.shownOpacity);
    });
    this.add(content);
    return () => {
      this.remove(content);
      for (const { mesh, material } of this.surfaces.splice(0)) mesh.material = material;
    };
  }

  prepare(camera: Camera, opacityAbove: number): void {
    const opacity = opacityAbove * this.values.opacity;
    if (opacity !== this.shownOpacity) {
      this.shownOpacity = opacity;
      for (const { mesh, material } of this.surfaces) mesh.material = faded(material, opacity);
    }
    this.visible = this.props.visible !== false && opacity > 0;
    if (this.props.heldByCamera) this.hold(camera);
    else if (this.props.billboard) this.face(camera);
    for (const child of this.children) if (child instanceof Placed) child.prepare(camera, opacity);
  }

  private hold(camera: Camera): void {
    this.position.copy(camera.position);
    this.quaternion.copy(camera.quaternion);
    this.updateMatrix();
  }

  private face(camera: Camera): void {
    // Without the camera's roll, so that a label stays level with the ground.
    facing.setFromQuaternion(camera.quaternion, TURN_ORDER).z = 0;
    this.parent?.getWorldQuaternion(turn);
    this.quaternion.setFromEuler(facing).premultiply(turn.invert());
    this.updateMatrix();
  }
}
