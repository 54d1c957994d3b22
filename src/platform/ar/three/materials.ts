import {
  AdditiveBlending,
  DoubleSide,
  FrontSide,
  type Material,
  MeshBasicMaterial,
  MeshLambertMaterial,
  NormalBlending,
} from 'three';
import type { Material as MaterialSpec } from '#/platform/ar/contract';

// Materials are shared and kept until the surface goes. With the last user of a shader three.js throws the shader
// away, and the next BB would wait for the compiler.

/** A fade takes so many steps, each with a material of its own. */
const OPACITY_STEPS = 40;

const specs = new Map<string, MaterialSpec>();
const shared = new Map<string, Material>();
const fadedCopies = new Map<Material, Material[]>();

export function registerMaterials(materials: Record<string, MaterialSpec>): void {
  for (const [name, spec] of Object.entries(materials)) specs.set(name, spec);
}

export function specNamed(name: string): MaterialSpec {
  const spec = specs.get(name);
  if (!spec) throw new Error(`No material is registered as "${name}"`);
  return spec;
}

export function sharedMaterial(key: string, make: () => Material): Material {
  const material = shared.get(key) ?? make();
  shared.set(key, material);
  return material;
}

/** Each `use` needs a shader of its own, and a material that served two would swap them at every draw. */
export function materialOf(spec: MaterialSpec, use: string, Special?: typeof MeshBasicMaterial): Material {
  const Kind = Special ?? (spec.lit ? MeshLambertMaterial : MeshBasicMaterial);
  const { color, blend, doubleSided, writesDepth = true } = spec;
  return sharedMaterial(
    `${use} ${JSON.stringify(spec)}`,
    () =>
      new Kind({
        color,
        // What leaves no depth has to come after all that is solid.
        transparent: blend !== undefined || !writesDepth,
        blending: blend === 'add' ? AdditiveBlending : NormalBlending,
        side: doubleSided ? DoubleSide : FrontSide,
        forceSinglePass: true,
        depthWrite: writesDepth,
      }),
  );
}

export function faded(material: Material, opacity: number): Material {
  const step = Math.round(opacity * OPACITY_STEPS);
  if (step >= OPACITY_STEPS) return material;
  const copies = fadedCopies.get(material) ?? [];
  fadedCopies.set(material, copies);
  copies[step] ??= Object.assign(material.clone(), {
    transparent: true,
    opacity: (material.opacity * step) / OPACITY_STEPS,
  });
  return copies[step];
}

/** Makes the materials let go of their renderer. They can be drawn again by the next one. */
export function releaseMaterials(): void {
  for (const material of [...shared.values(), ...[...fadedCopies.values()].flat()]) material?.dispose();
}
