export type Point = [number, number, number];

export interface Facet {
  /** Counter-clockwise seen from outside. */
  points: [Point, Point, Point];
  /** Red, green and blue from 0 to 255. */
  colour?: Point;
}

function normalOf([a, b, c]: Facet['points']): Point {
  const u = b.map((value, axis) => value - (a[axis] as number)) as Point;
  const v = c.map((value, axis) => value - (a[axis] as number)) as Point;
  const normal: Point = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
  const length = Math.hypot(...normal) || 1;
  return normal.map((value) => value / length) as Point;
}

/** A binary STL file, in the unit of the points (slicers expect millimetres). */
export function stlFile(facets: Facet[], title: string): Buffer {
  const file = Buffer.alloc(84 + facets.length * 50);
  file.write(title.slice(0, 80), 'latin1');
  file.writeUInt32LE(facets.length, 80);
  let at = 84;
  for (const { points } of facets) {
    for (const value of [normalOf(points), ...points].flat()) at = file.writeFloatLE(value, at);
    at += 2;
  }
  return file;
}

const padded = (bytes: Buffer, filler: number) => Buffer.concat([bytes, Buffer.alloc(-bytes.length & 3, filler)]);

function chunk(type: string, bytes: Buffer): Buffer {
  const head = Buffer.alloc(8);
  head.writeUInt32LE(bytes.length, 0);
  head.write(type, 4, 'latin1');
  return Buffer.concat([head, bytes]);
}

/** The format keeps vertex colours in linear light. */
const linear = (channel: number) => Math.round(255 * (channel / 255) ** 2.2);

/** A GLB file with one coloured mesh, turned from millimetres with z up to the format's metres with y up. */
export function glbFile(facets: Facet[]): Buffer {
  const count = facets.length * 3;
  const corners = facets.flatMap(({ points }) => points);
  const positions = Buffer.from(new Float32Array(corners.flat()).buffer);
  const colours = Buffer.from(
    facets.flatMap(({ colour = [200, 200, 200] }) =>
      Array(3)
        .fill([...colour.map(linear), 255])
        .flat(),
    ),
  );
  const bounds = (pick: (...values: number[]) => number) =>
    [0, 1, 2].map((axis) =>
      Math.fround(corners.reduce((found, point) => pick(found, point[axis] as number), corners[0]?.[axis] ?? 0)),
    );

  const scene = {
    asset: { version: '2.0' },
    scene: 0,
    scenes: [{ nodes: [0] }],
    nodes: [{ mesh: 0, scale: [0.001, 0.001, 0.001], rotation: [-Math.SQRT1_2, 0, 0, Math.SQRT1_2] }],
    meshes: [{ primitives: [{ attributes: { POSITION: 0, COLOR_0: 1 }, material: 0 }] }],
    materials: [{ pbrMetallicRoughness: { metallicFactor: 0, roughnessFactor: 0.8 } }],
    buffers: [{ byteLength: positions.length + colours.length }],
    bufferViews: [
      { buffer: 0, byteOffset: 0, byteLength: positions.length, target: 34962 },
      { buffer: 0, byteOffset: positions.length, byteLength: colours.length, target: 34962 },
    ],
    accessors: [
      { bufferView: 0, componentType: 5126, count, type: 'VEC3', min: bounds(Math.min), max: bounds(Math.max) },
      { bufferView: 1, componentType: 5121, normalized: true, count, type: 'VEC4' },
    ],
  };
  const chunks = [
    chunk('JSON', padded(Buffer.from(JSON.stringify(scene)), 0x20)),
    chunk('BIN\0', padded(Buffer.concat([positions, colours]), 0)),
  ];
  const head = Buffer.alloc(12);
  head.write('glTF', 0, 'latin1');
  head.writeUInt32LE(2, 4);
  head.writeUInt32LE(
    chunks.reduce((sum, { length }) => sum + length, head.length),
    8,
  );
  return Buffer.concat([head, ...chunks]);
}
