// @ts-check
/**
 * Shows the STL or GLB model named by the query field "m" and tells the app "LOAD ok", or "ERR " and why not.
 * "i=1": drag to turn, pinch or wheel to zoom. "r=1": it turns by itself.
 */

/** @typedef {{ positions: Float32Array, colours: Float32Array }} Mesh Triangles: three corners each, y up. */

/** @param {string} text */
function tell(text) {
  // @ts-expect-error: the app's web view puts it there
  window.ReactNativeWebView?.postMessage(text);
  if (window.parent !== window) window.parent.postMessage(text, '*');
}

/** @param {ArrayBuffer} file @returns {Mesh} */
function readStl(file) {
  const view = new DataView(file);
  const corners = view.getUint32(80, true) * 3;
  const positions = new Float32Array(corners * 3);
  for (let corner = 0; corner < corners; corner++) {
    const at = 84 + Math.floor(corner / 3) * 50 + 12 + (corner % 3) * 12;
    positions[corner * 3] = view.getFloat32(at, true);
    positions[corner * 3 + 1] = view.getFloat32(at + 8, true);
    positions[corner * 3 + 2] = -view.getFloat32(at + 4, true);
  }
  return { positions, colours: new Float32Array(corners * 3).fill(0.72) };
}

/** Column-major product of two 4×4 matrices. @param {number[]} a @param {number[]} b */
const multiply = (a, b) =>
  Array.from({ length: 16 }, (_, cell) => {
    const column = cell - (cell % 4);
    return [0, 1, 2, 3].reduce((sum, k) => sum + a[k * 4 + (cell % 4)] * b[column + k], 0);
  });

/** @param {any} node */
function nodeMatrix({ matrix, translation: t = [0, 0, 0], rotation: q = [0, 0, 0, 1], scale: s = [1, 1, 1] }) {
  if (matrix) return matrix;
  const [x, y, z, w] = q;
  return [
    ...[1 - 2 * (y * y + z * z), 2 * (x * y + z * w), 2 * (x * z - y * w)].map((value) => value * s[0]),
    0,
    ...[2 * (x * y - z * w), 1 - 2 * (x * x + z * z), 2 * (y * z + x * w)].map((value) => value * s[1]),
    0,
    ...[2 * (x * z + y * w), 2 * (y * z - x * w), 1 - 2 * (x * x + y * y)].map((value) => value * s[2]),
    0,
    ...t,
    1,
  ];
}

/**
 * Reads plain triangle meshes with their base colours; textures and compressed meshes are left out.
 * @param {ArrayBuffer} file @returns {Mesh}
 */
function readGlb(file) {
  const view = new DataView(file);
  const jsonLength = view.getUint32(12, true);
  const scene = JSON.parse(new TextDecoder().decode(new Uint8Array(file, 20, jsonLength)));
  if (scene.extensionsRequired?.length) throw new Error(`needs ${scene.extensionsRequired.join(', ')}`);
  const binary = 20 + jsonLength + 8;

  /** @type {Record<number, [number, (at: number) => number, number]>} */
  const readers = {
    5121: [1, (at) => view.getUint8(at), 255],
    5123: [2, (at) => view.getUint16(at, true), 65535],
    5125: [4, (at) => view.getUint32(at, true), 1],
    5126: [4, (at) => view.getFloat32(at, true), 1],
  };
  /** @param {number} index @returns {number[][]} */
  const rows = (index) => {
    const { bufferView, byteOffset = 0, componentType, count, type, normalized } = scene.accessors[index];
    const { byteOffset: start = 0, byteStride } = scene.bufferViews[bufferView];
    const [size, read, top] = readers[componentType];
    const width = type === 'SCALAR' ? 1 : Number(type.slice(3));
    const stride = byteStride ?? size * width;
    return Array.from({ length: count }, (_, row) =>
      Array.from({ length: width }, (_, column) => {
        const value = read(binary + start + byteOffset + row * stride + column * size);
        return normalized ? value / top : value;
      }),
    );
  };

  /** @type {number[]} */
  const positions = [];
  /** @type {number[]} */
  const colours = [];
  /** @param {number} index @param {number[]} parent */
  const visit = (index, parent) => {
    const node = scene.nodes[index];
    const m = multiply(parent, nodeMatrix(node));
    for (const { attributes, indices, material, mode = 4 } of scene.meshes[node.mesh]?.primitives ?? []) {
      if (mode !== 4) continue;
      const points = rows(attributes.POSITION);
      const tints = attributes.COLOR_0 === undefined ? null : rows(attributes.COLOR_0);
      const base = scene.materials?.[material]?.pbrMetallicRoughness?.baseColorFactor ?? [1, 1, 1];
      for (const [corner] of indices === undefined ? points.map((_, at) => [at]) : rows(indices)) {
        const [x, y, z] = points[corner];
        for (const axis of [0, 1, 2]) {
          positions.push(m[axis] * x + m[axis + 4] * y + m[axis + 8] * z + m[axis + 12]);
          colours.push(base[axis] * (tints?.[corner][axis] ?? 1));
        }
      }
    }
    for (const child of node.children ?? []) visit(child, m);
  };
  const identity = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1];
  for (const root of scene.scenes[scene.scene ?? 0].nodes) visit(root, identity);
  return { positions: new Float32Array(positions), colours: new Float32Array(colours) };
}

async function loadMesh() {
  const address = new URL(new URLSearchParams(location.search).get('m') ?? '', location.href);
  if (address.origin !== location.origin) throw new Error('the model lies on another server');
  const response = await fetch(address);
  if (!response.ok) throw new Error(`the server answered ${response.status}`);
  const file = await response.arrayBuffer();
  const head = new DataView(file);
  if (file.byteLength >= 20 && head.getUint32(0, true) === 0x46546c67) return readGlb(file);
  if (file.byteLength >= 84 && file.byteLength === 84 + head.getUint32(80, true) * 50) return readStl(file);
  throw new Error('this is neither an STL nor a GLB model');
}

/** Moves the model's middle to the origin and its farthest corner to distance 1. @param {Float32Array} positions */
function centre(positions) {
  const low = [Infinity, Infinity, Infinity];
  const high = [-Infinity, -Infinity, -Infinity];
  positions.forEach((value, at) => {
    low[at % 3] = Math.min(low[at % 3], value);
    high[at % 3] = Math.max(high[at % 3], value);
  });
  let radius = 0;
  for (let at = 0; at < positions.length; at += 3) {
    for (const axis of [0, 1, 2]) positions[at + axis] -= (low[axis] + high[axis]) / 2;
    radius = Math.max(radius, Math.hypot(positions[at], positions[at + 1], positions[at + 2]));
  }
  if (!(radius > 0)) throw new Error('the model is empty');
  for (let at = 0; at < positions.length; at++) positions[at] /= radius;
}

/** One flat normal per triangle. @param {Float32Array} p */
function flatNormals(p) {
  const normals = new Float32Array(p.length);
  for (let at = 0; at < p.length; at += 9) {
    const [ux, uy, uz] = [p[at + 3] - p[at], p[at + 4] - p[at + 1], p[at + 5] - p[at + 2]];
    const [vx, vy, vz] = [p[at + 6] - p[at], p[at + 7] - p[at + 1], p[at + 8] - p[at + 2]];
    const normal = [uy * vz - uz * vy, uz * vx - ux * vz, ux * vy - uy * vx];
    const length = Math.hypot(...normal) || 1;
    for (let part = 0; part < 9; part++) normals[at + part] = normal[part % 3] / length;
  }
  return normals;
}

const VERTEX_SHADER = `
attribute vec3 position, normal, colour;
uniform float yaw, pitch, distance;
uniform vec2 lens;
varying vec3 facing, tint;
vec3 turn(vec3 v) {
  v = vec3(cos(yaw) * v.x + sin(yaw) * v.z, v.y, cos(yaw) * v.z - sin(yaw) * v.x);
  return vec3(v.x, cos(pitch) * v.y - sin(pitch) * v.z, sin(pitch) * v.y + cos(pitch) * v.z);
}
void main() {
  vec3 p = turn(position);
  float depth = distance - p.z;
  facing = turn(normal);
  tint = colour;
  gl_Position = vec4(p.xy * lens, (depth * 20.1 - 4.0) / 19.9, depth);
}`;

const FRAGMENT_SHADER = `
precision mediump float;
varying vec3 facing, tint;
void main() {
  vec3 n = normalize(facing);
  float light = 0.6 + 0.2 * n.y + 0.6 * max(dot(n, vec3(0.34, 0.54, 0.77)), 0.0);
  gl_FragColor = vec4(tint * light, 1.0);
}`;

/** @param {WebGLRenderingContext} gl @param {Mesh} mesh */
function prepare(gl, { positions, colours }) {
  const program = gl.createProgram();
  for (const [type, source] of /** @type {[number, string][]} */ ([
    [gl.VERTEX_SHADER, VERTEX_SHADER],
    [gl.FRAGMENT_SHADER, FRAGMENT_SHADER],
  ])) {
    const shader = /** @type {WebGLShader} */ (gl.createShader(type));
    gl.shaderSource(shader, source);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw new Error('this device cannot draw it');
  // biome-ignore lint/correctness/useHookAtTopLevel: a WebGL call, not a React hook
  gl.useProgram(program);
  for (const [name, values] of Object.entries({
    position: positions,
    normal: flatNormals(positions),
    colour: colours,
  })) {
    const place = gl.getAttribLocation(program, name);
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
    gl.bufferData(gl.ARRAY_BUFFER, values, gl.STATIC_DRAW);
    gl.enableVertexAttribArray(place);
    gl.vertexAttribPointer(place, 3, gl.FLOAT, false, 0, 0);
  }
  gl.enable(gl.DEPTH_TEST);
  /** @param {string} name */
  return (name) => gl.getUniformLocation(program, name);
}

async function show() {
  const canvas = /** @type {HTMLCanvasElement} */ (document.querySelector('canvas'));
  const query = new URLSearchParams(location.search);
  const mesh = await loadMesh();
  centre(mesh.positions);
  const gl = canvas.getContext('webgl', { antialias: true });
  if (!gl) throw new Error('this device has no 3D graphics');
  const uniform = prepare(gl, mesh);
  const view = { yaw: -0.6, pitch: 0.4, distance: 3.1 };
  const turning = query.get('r') === '1';
  /** @type {Map<number, PointerEvent>} */
  const fingers = new Map();

  let last = performance.now();
  let drawn = false;
  /** @param {number} now */
  const draw = (now) => {
    if (turning && fingers.size === 0) view.yaw += Math.min(now - last, 100) * 0.0005;
    last = now;
    const [width, height] = [canvas.clientWidth, canvas.clientHeight].map((size) =>
      Math.round(size * devicePixelRatio),
    );
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
    const lens = 3 * Math.min(width, height);
    gl.viewport(0, 0, width, height);
    gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
    gl.uniform1f(uniform('yaw'), view.yaw);
    gl.uniform1f(uniform('pitch'), view.pitch);
    gl.uniform1f(uniform('distance'), view.distance);
    gl.uniform2f(uniform('lens'), lens / width, lens / height);
    gl.drawArrays(gl.TRIANGLES, 0, mesh.positions.length / 3);
    if (!drawn) tell('LOAD ok');
    drawn = true;
    if (turning) requestAnimationFrame(draw);
  };
  const redraw = () => void (turning || requestAnimationFrame(draw));
  requestAnimationFrame(draw);
  window.addEventListener('resize', redraw);
  if (query.get('i') !== '1') return;

  /** @param {number} factor */
  const zoom = (factor) => {
    view.distance = Math.min(8, Math.max(1.6, view.distance * factor));
    redraw();
  };
  const spread = () => {
    const [a, b] = [...fingers.values()];
    return Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);
  };
  canvas.classList.add('interactive');
  canvas.addEventListener('pointerdown', (event) => {
    canvas.setPointerCapture(event.pointerId);
    fingers.set(event.pointerId, event);
  });
  canvas.addEventListener('pointermove', (event) => {
    const before = fingers.get(event.pointerId);
    if (!before) return;
    const gap = fingers.size === 2 ? spread() : 0;
    fingers.set(event.pointerId, event);
    if (gap) return zoom(gap / Math.max(1, spread()));
    view.yaw += (event.clientX - before.clientX) * 0.01;
    view.pitch = Math.min(1.5, Math.max(-1.5, view.pitch + (event.clientY - before.clientY) * 0.01));
    redraw();
  });
  for (const end of ['pointerup', 'pointercancel']) {
    canvas.addEventListener(end, (event) => fingers.delete(/** @type {PointerEvent} */ (event).pointerId));
  }
  canvas.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      zoom(Math.exp(event.deltaY * 0.001));
    },
    { passive: false },
  );
}

show().catch((error) => tell(`ERR ${error instanceof Error ? error.message : error}`));
