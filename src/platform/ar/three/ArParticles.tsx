/*
 * Draws an emitter's particles as one instanced mesh of textured squares that face the camera. A
 * Swarm, kept for the life of the component, advances on each frame and writes its particles into
 * an interleaved buffer, from which the shader places the squares. A new texture, blend, capacity
 * or least size rebuilds the mesh and its buffer, but not the swarm.
 */
import { useLayoutEffect, useMemo, useState } from 'react';
import {
  AdditiveBlending,
  DynamicDrawUsage,
  InstancedBufferAttribute,
  InstancedBufferGeometry,
  InstancedInterleavedBuffer,
  InterleavedBufferAttribute,
  Mesh,
  MeshBasicMaterial,
  NormalBlending,
  PlaneGeometry,
  type Texture,
  type WebGLProgramParametersWithUniforms,
} from 'three';
import type { Emitter, ParticlesProps } from '#/platform/ar/contract';
import { dpAtOneMetre } from './lens';
import { sharedMaterial } from './materials';
import { STRIDE, Swarm } from './particles';
import { useLoaded } from './useLoaded';
import { useDisposed, usePlaced, useShown } from './usePlaced';
import { useWorld } from './world';

/** A soft dot of less than this is not seen. */
const LEAST_DP = 3;

const DECLARATIONS = `
// The centre, and the side.
attribute vec4 sprite;
attribute float angle;
attribute float leastDp;
uniform float dpAtOneMetre;`;

/**
 * The corners are added after the model-view transform, so a square faces the camera however its
 * node is turned. What lies ahead has a negative z, hence the minus. The side never falls below
 * leastDp on the view: with 0.001 m to a dp at one metre, 3 dp at 10 m make 0.03 m.
 */
const PLACEMENT = `
vec4 mvPosition = modelViewMatrix * vec4(sprite.xyz, 1.0);
float side = max(sprite.w, -leastDp * dpAtOneMetre * mvPosition.z);
mvPosition.xy += mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * position.xy * side;
gl_Position = projectionMatrix * mvPosition;`;

class SpriteMaterial extends MeshBasicMaterial {
  override onBeforeCompile(shader: WebGLProgramParametersWithUniforms): void {
    // The uniform object itself is handed over, not its value, so a change of the lens reaches the
    // compiled shaders at once.
    shader.uniforms.dpAtOneMetre = dpAtOneMetre;
    // The placement replaces the stock chunk, so it has to declare mvPosition and set gl_Position
    // itself.
    shader.vertexShader = `${DECLARATIONS}\n${shader.vertexShader.replace('#include <project_vertex>', PLACEMENT)}`;
  }

  /**
   * three.js makes this part of the key of a compiled program, which keeps sprites apart from the
   * stock basic material.
   */
  override customProgramCacheKey(): string {
    return 'sprite';
  }
}

function spritesOf(map: Texture, blend: Emitter['blend'], max: number, leastDp: number) {
  // Each particle takes STRIDE floats: centre and side from 0, colour from 4, angle at 8. What the
  // swarm writes has to keep to this order. With four components to a colour, three.js takes the
  // last as alpha.
  const buffer = new InstancedInterleavedBuffer(new Float32Array(max * STRIDE), STRIDE).setUsage(DynamicDrawUsage);
  const { index, attributes } = new PlaneGeometry();
  const geometry = Object.assign(new InstancedBufferGeometry(), { index, attributes, instanceCount: 0 })
    .setAttribute('sprite', new InterleavedBufferAttribute(buffer, 4, 0))
    .setAttribute('color', new InterleavedBufferAttribute(buffer, 4, 4))
    .setAttribute('angle', new InterleavedBufferAttribute(buffer, 1, 8))
    .setAttribute('leastDp', new InstancedBufferAttribute(new Float32Array(max).fill(leastDp), 1));
  const blending = blend === 'add' ? AdditiveBlending : NormalBlending;
  const paint = () => new SpriteMaterial({ map, blending, vertexColors: true, transparent: true, depthWrite: false });
  // Emitters with the same texture and blending share a material. That works because leastDp
  // travels as an attribute and is no part of the material.
  const mesh = new Mesh(geometry, sharedMaterial(`sprite ${map.uuid} ${blending}`, paint));
  // three.js would cull by the bounds of the single unit square, which say nothing of where the
  // instances are.
  mesh.frustumCulled = false;
  return { mesh, geometry, buffer };
}

export function ArParticles(props: ParticlesProps) {
  const { emitter, position } = props;
  const { blend, max, leastDp = LEAST_DP } = emitter;
  const world = useWorld();
  const texture = useLoaded(world.assets.texture, emitter.sprite);
  const [swarm] = useState(() => new Swarm());
  const sprites = useMemo(() => texture && spritesOf(texture, blend, max, leastDp), [texture, blend, max, leastDp]);
  // The particles carry the position, so that those already born can stay behind.
  useShown(usePlaced('particles', { ...props, position: undefined }), sprites?.mesh ?? null);
  useDisposed(sprites?.geometry ?? null);

  useLayoutEffect(() => swarm.follow(emitter), [swarm, emitter]);
  useLayoutEffect(() => {
    swarm.origin = position ?? [0, 0, 0];
  }, [swarm, position]);
  useLayoutEffect(() => {
    if (!sprites) return;
    const { mesh, geometry, buffer } = sprites;
    return world.onFrame((ms) => {
      const wasVisible = mesh.visible;
      swarm.advance(ms);
      geometry.instanceCount = swarm.write(buffer.array as Float32Array);
      buffer.needsUpdate = true;
      mesh.visible = geometry.instanceCount > 0;
      // The frame that empties the swarm still counts as a change, or the last particles would
      // stay in the picture: counts of 5, 0, 0 return true, true, false.
      return wasVisible || mesh.visible;
    });
  }, [world, swarm, sprites]);
  return null;
}
