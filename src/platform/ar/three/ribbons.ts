import { BufferAttribute, BufferGeometry, MeshBasicMaterial, type WebGLProgramParametersWithUniforms } from 'three';
import type { Vector } from '#/platform/ar/contract';
import { dpAtOneMetre } from './lens';

// GL's own lines are a pixel wide at any distance. Here each stretch is a strip that turns its face to the eye.

const DECLARATIONS = `
attribute vec3 along;
// Half the thickness: across the stretch and beyond its end, each with its sign.
attribute vec2 reach;
uniform float dpAtOneMetre;`;

const PLACEMENT = `
vec4 mvPosition = modelViewMatrix * vec4(position, 1.0);
vec3 ahead = normalize(mat3(modelViewMatrix) * along);
vec3 across = normalize(cross(ahead, mvPosition.xyz) + 1e-9);
float scale = length(modelViewMatrix[0].xyz);
// Thinner than a dp, a far line would break up; one that passes the eye would cover the view.
float halfWidth = min(abs(reach.x) * scale, 2.0 * dpAtOneMetre * length(mvPosition.xyz));
halfWidth = max(halfWidth, -0.45 * dpAtOneMetre * mvPosition.z);
mvPosition.xyz += across * sign(reach.x) * halfWidth + ahead * reach.y * scale;
gl_Position = projectionMatrix * mvPosition;`;

export class RibbonMaterial extends MeshBasicMaterial {
  override onBeforeCompile(shader: WebGLProgramParametersWithUniforms): void {
    shader.uniforms.dpAtOneMetre = dpAtOneMetre;
    shader.vertexShader = `${DECLARATIONS}\n${shader.vertexShader.replace('#include <project_vertex>', PLACEMENT)}`;
  }

  // By default it is the source of the method above, which bytecode does not keep.
  override customProgramCacheKey(): string {
    return 'ribbon';
  }
}

/** The two triangles of a strip: at which end each corner lies, and on which side. */
// biome-ignore format: a corner to a pair
const CORNERS = [[-1, -1], [-1, 1], [1, 1], [-1, -1], [1, 1], [1, -1]];

export function ribbonGeometry(lines: readonly (readonly Vector[])[], thickness: number): BufferGeometry {
  const count = CORNERS.length * lines.reduce((sum, line) => sum + Math.max(0, line.length - 1), 0);
  const position = new BufferAttribute(new Float32Array(3 * count), 3);
  const along = new BufferAttribute(new Float32Array(3 * count), 3);
  const reach = new BufferAttribute(new Float32Array(2 * count), 2);
  let vertex = 0;
  for (const line of lines) {
    for (let i = 1; i < line.length; i++) {
      const from = line[i - 1];
      const to = line[i];
      for (const corner of CORNERS) {
        const end = corner[0] < 0 ? from : to;
        position.setXYZ(vertex, end[0], end[1], end[2]);
        along.setXYZ(vertex, to[0] - from[0], to[1] - from[1], to[2] - from[2]);
        reach.setXY(vertex++, (corner[1] * thickness) / 2, (corner[0] * thickness) / 2);
      }
    }
  }
  return new BufferGeometry()
    .setAttribute('position', position)
    .setAttribute('along', along)
    .setAttribute('reach', reach);
}

/** For lines in the XY plane that are to keep their thickness however near they come. It takes a plain material. */
export function flattened(ribbons: BufferGeometry): BufferGeometry {
  const { position, along, reach } = ribbons.attributes;
  for (let i = 0; i < position.count; i++) {
    const length = Math.hypot(along.getX(i), along.getY(i));
    const [x, y] = [along.getX(i) / length, along.getY(i) / length];
    const [across, beyond] = [reach.getX(i), reach.getY(i)];
    position.setXY(i, position.getX(i) + x * beyond - y * across, position.getY(i) + y * beyond + x * across);
  }
  return new BufferGeometry().setAttribute('position', position);
}
