/** The committed files, as the tests read them. Paths are below `assets/`. */
import { readFileSync } from 'node:fs';
import { type Root, WebIO } from '@gltf-transform/core';
import { Vector3 } from 'three';

export const bytesOf = (file: string) => readFileSync(`assets/${file}`);

export const readModel = async (file: string) =>
  (await new WebIO().readBinary(new Uint8Array(bytesOf(file)))).getRoot();

/** The body without its shadow, three corners for each triangle. */
export function cornersOf(model: Root, scale: number): Vector3[] {
  const [body] = model.listMeshes()[0].listPrimitives();
  const positions = body.getAttribute('POSITION')?.getArray() ?? [];
  return Array.from(body.getIndices()?.getArray() ?? [], (index) =>
    new Vector3().fromArray(positions, index * 3).multiplyScalar(scale),
  );
}
