import { type Accessor, Document, type GLTF, Logger, type Material, type Node, NodeIO } from '@gltf-transform/core';
import { dedup, prune, resample, weld } from '@gltf-transform/functions';
import { type Color, Matrix4 } from 'three';
import { CHANNELS, type Channel, type Clip } from './clip';
import { clamp, times } from './maths';
import type { Mesh, Vertex } from './mesh';
import type { Recipe } from './recipe';
import type { Bone, Skeleton } from './rig';
import { validate } from './validate';

/** Made in metres. */
export interface Model {
  mesh: Mesh;
  /** Drawn blended, by its vertices' `alpha`. */
  shadow?: Mesh;
  /** Each shines in one colour from both sides, as strongly as its vertices' `alpha`. Their own colour is not seen. */
  glows?: { mesh: Mesh; colour: Color }[];
  /** With these, every vertex needs `weights`. */
  bones?: Skeleton;
  clips?: Clip[];
  /** While no clip plays, the bones stand as in the first clip's first frame and not in their rest pose. */
  standsPosed?: boolean;
  roughness?: number;
  /** The scale at which the app draws the file, which gives metres again. */
  drawScale?: number;
}

const four = (values: number[]) => times(4, (i) => values[i] ?? 0);

function weightsOf({ weights }: Vertex) {
  if (!weights) throw new Error('A vertex of a model with bones has no weights.');
  return weights;
}

/** Bytes that add up to exactly 255, as glTF demands. */
function weightBytes(vertex: Vertex): number[] {
  const bytes = four(weightsOf(vertex).map(([, share]) => Math.round(share * 255)));
  bytes[0] += 255 - bytes.reduce((sum, byte) => sum + byte);
  return bytes;
}

const colourWords = ({ colour, alpha = 1 }: Vertex) =>
  [...colour, alpha].map((part) => Math.round(clamp(part) * 65535));

function staysAtRest(bone: Bone, channel: Channel, clip: Clip): boolean {
  const rest = { translation: bone.restOffset.toArray(), rotation: [0, 0, 0, 1], scale: [1, 1, 1] }[channel];
  return clip.tracks[bone.name][channel].every((value, i) => Math.abs(value - rest[i % rest.length]) < 1e-6);
}

class ModelWriter {
  readonly document = new Document().setLogger(new Logger(Logger.Verbosity.ERROR));
  private readonly buffer = this.document.createBuffer();
  private readonly scene = this.document.createScene();
  private readonly joints: Record<string, Node> = {};
  private readonly bones: Bone[];
  private readonly drawScale: number;

  constructor({
    mesh,
    shadow,
    glows = [],
    bones = {},
    clips = [],
    standsPosed,
    roughness = 0.85,
    drawScale = 1,
  }: Model) {
    this.bones = Object.values(bones);
    this.drawScale = drawScale;
    const body = this.document.createMesh();
    body.addPrimitive(this.primitive(mesh, this.material('body').setRoughnessFactor(roughness)));
    if (shadow) body.addPrimitive(this.primitive(shadow, this.material('shadow').setAlphaMode('BLEND')));
    for (const glow of glows) body.addPrimitive(this.primitive(glow.mesh, this.shining(glow.colour)));
    const node = this.document.createNode('model').setMesh(body);
    this.document.getRoot().setDefaultScene(this.scene.addChild(node));
    if (this.bones.length) node.setSkin(this.skin());
    this.animate(clips);
    if (standsPosed) this.poseAtStartOf(clips[0]);
  }

  private poseAtStartOf({ tracks }: Clip): void {
    for (const [name, { translation, rotation }] of Object.entries(tracks)) {
      const [x, y, z] = this.units(translation);
      this.joints[name].setTranslation([x, y, z]).setRotation([rotation[0], rotation[1], rotation[2], rotation[3]]);
    }
  }

  private units(metres: Iterable<number>): number[] {
    return Array.from(metres, (value) => value / this.drawScale);
  }

  private accessor(type: GLTF.AccessorType, values: Parameters<Accessor['setArray']>[0]): Accessor {
    return this.document.createAccessor().setType(type).setArray(values).setBuffer(this.buffer);
  }

  private floats(type: GLTF.AccessorType, values: number[]): Accessor {
    return this.accessor(type, new Float32Array(values));
  }

  private material(name: string): Material {
    return this.document.createMaterial(name).setMetallicFactor(0);
  }

  private shining({ r, g, b }: Color): Material {
    const glow = this.material('glow').setAlphaMode('BLEND').setDoubleSided(true);
    // Black metal reflects nothing, so no light changes it.
    return glow.setBaseColorFactor([0, 0, 0, 1]).setMetallicFactor(1).setEmissiveFactor([r, g, b]);
  }

  private jointIndices(vertex: Vertex): number[] {
    const indices = weightsOf(vertex).map(([name]) => {
      const index = this.bones.findIndex((bone) => bone.name === name);
      if (index < 0) throw new Error(`A vertex hangs on ${name}, which is no bone of the model.`);
      return index;
    });
    return four(indices);
  }

  private primitive(mesh: Mesh, material: Material) {
    const positions = mesh.flatMap(({ position }) => this.units(position));
    const normals = mesh.flatMap(({ normal }) => normal.toArray());
    const primitive = this.document
      .createPrimitive()
      .setMaterial(material)
      .setAttribute('POSITION', this.floats('VEC3', positions))
      .setAttribute('NORMAL', this.floats('VEC3', normals))
      .setAttribute('COLOR_0', this.accessor('VEC4', new Uint16Array(mesh.flatMap(colourWords))).setNormalized(true));
    if (!this.bones.length) return primitive;
    const joints = new Uint8Array(mesh.flatMap((vertex) => this.jointIndices(vertex)));
    return primitive
      .setAttribute('JOINTS_0', this.accessor('VEC4', joints))
      .setAttribute('WEIGHTS_0', this.accessor('VEC4', new Uint8Array(mesh.flatMap(weightBytes))).setNormalized(true));
  }

  private skin() {
    const skin = this.document.createSkin();
    for (const bone of this.bones) {
      const [x, y, z] = this.units(bone.restOffset);
      const joint = this.document.createNode(bone.name).setTranslation([x, y, z]);
      (bone.parent ? this.joints[bone.parent.name] : this.scene).addChild(joint);
      this.joints[bone.name] = joint;
      skin.addJoint(joint);
    }
    const inverses = this.bones.flatMap(
      ({ rest }) => new Matrix4().makeTranslation(rest.clone().divideScalar(-this.drawScale)).elements,
    );
    return skin.setInverseBindMatrices(this.floats('MAT4', inverses));
  }

  /** A channel that any clip moves is keyed in every clip, so that no clip inherits the last one's pose. */
  private animate(clips: Clip[]): void {
    const moving = this.bones
      .flatMap((bone) => CHANNELS.map((channel) => ({ bone, channel })))
      .filter(({ bone, channel }) => !clips.every((clip) => staysAtRest(bone, channel, clip)));
    for (const clip of clips) {
      const animation = this.document.createAnimation(clip.name);
      for (const { bone, channel } of moving) {
        const sampler = this.sampler(clip.times, channel, clip.tracks[bone.name][channel]);
        const target = this.document.createAnimationChannel().setTargetNode(this.joints[bone.name]);
        animation.addSampler(sampler).addChannel(target.setTargetPath(channel).setSampler(sampler));
      }
    }
  }

  private sampler(seconds: number[], channel: Channel, values: number[]) {
    const stored = channel === 'translation' ? this.units(values) : values;
    return this.document
      .createAnimationSampler()
      .setInput(this.floats('SCALAR', seconds))
      .setOutput(this.floats(channel === 'rotation' ? 'VEC4' : 'VEC3', stored));
  }
}

/** Plain glTF 2.0 without extensions. */
async function toGlb(model: Model): Promise<Uint8Array> {
  const { document } = new ModelWriter(model);
  // The default tolerance would be 9 mm on a figure that is drawn 92 times its size.
  await document.transform(weld(), resample({ tolerance: 1e-6 }), dedup(), prune({ keepLeaves: true }));
  const bytes = await new NodeIO().writeBinary(document);
  await validate(bytes);
  return bytes;
}

export function modelRecipe(file: string, make: () => Model): Recipe {
  return {
    file,
    async build() {
      const model = make();
      const triangleCount =
        [model.mesh, model.shadow ?? [], ...(model.glows ?? []).map(({ mesh }) => mesh)].flat().length / 3;
      return { bytes: await toGlb(model), note: `${triangleCount} triangles, ${model.clips?.length ?? 0} clips` };
    },
  };
}
