import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { GLTF } from '@gltf-transform/core';
import sharp from 'sharp';
import { bytesOf } from './builtFiles';
import { validate } from './kit/validate';

const files = ['ar', 'registry', 'server', 'shooting-sim']
  .flatMap((folder) =>
    readdirSync(`assets/${folder}`, { recursive: true, encoding: 'utf8' }).map((name) => join(folder, name)),
  )
  .filter((file) => statSync(`assets/${file}`).isFile());

test.each(files.filter((file) => file.endsWith('.glb')))('%s is plain, valid glTF in vertex colours', async (file) => {
  const bytes = bytesOf(file);
  await validate(new Uint8Array(bytes));
  const gltf: GLTF.IGLTF = JSON.parse(bytes.toString('utf8', 20, 20 + bytes.readUInt32LE(12)));
  expect([gltf.extensionsUsed, gltf.images]).toEqual([undefined, undefined]);
  const primitives = gltf.meshes?.flatMap((mesh) => mesh.primitives);
  expect(primitives?.filter(({ attributes }) => !('COLOR_0' in attributes))).toEqual([]);
  // The other tests measure the vertices as they are stored.
  const drawn = gltf.nodes?.filter((node) => 'mesh' in node);
  expect(drawn?.map(({ translation, rotation, scale, matrix }) => translation ?? rotation ?? scale ?? matrix)).toEqual([
    undefined,
  ]);
});

test('the backdrop is square, and the particle fades out before its edge', async () => {
  const { width, height } = await sharp(bytesOf('ar/3d_bg.jpg')).metadata();
  expect(width).toBe(height);
  const particle = sharp(bytesOf('shooting-sim/textures/wind_particle.png')).extractChannel('alpha');
  const { data, info } = await particle.raw().toBuffer({ resolveWithObject: true });
  expect([Math.max(...data.subarray(0, info.width)), Math.max(...data)]).toEqual([0, 255]);
});

test('all of it together stays under 12 MB', () => {
  expect(files.reduce((sum, file) => sum + bytesOf(file).length, 0)).toBeLessThan(12_000_000);
});
