import { accessSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

export const GL_VIEW = 'ViewManagerAdapter_ExpoGL';

/** What the app has done with its GL contexts and its orientation sensor. */
export const glUse = { pictures: 0, picturesUploaded: 0, sensorListeners: 0 };

const PACKAGE = 'node_modules/expo-gl/common';
const SAMPLER_2D = 0x8b5e;

const namesIn = (file: string, macro: RegExp) =>
  [...readFileSync(`${PACKAGE}/${file}`, 'utf8').matchAll(macro)].map(([, name]) => name);

const SOURCES = ['EXWebGLMethods.cpp', 'EXWebGLMethodsDraw.cpp', 'EXWebGLMethodsTextures.cpp'];

function unimplemented(name: string) {
  return () => {
    throw new Error(`EXGL: ${name}() isn't implemented yet!`);
  };
}

/** A context that draws nothing. It has only the names that the phone's has, so a call of any other fails here too. */
export function glContext(width: number, height: number): object {
  const constants = namesIn('EXWebGLConstants.def', /GL_CONSTANT\((\w+)\)/g);
  const numbers = Object.fromEntries(constants.map((name, index) => [name, index + 1]));
  const missing = SOURCES.flatMap((file) => namesIn(file, /UNIMPL_NATIVE_METHOD\((\w+)\)/g));
  const methods = namesIn('EXWebGLMethods.def', /METHOD\((\w+)\)/g);
  const parameters: Record<number, unknown> = {
    [numbers.VERSION]: 'OpenGL ES 3.2',
    [numbers.VIEWPORT]: [0, 0, width, height],
    [numbers.SCISSOR_BOX]: [0, 0, width, height],
  };
  let queued = 0;
  return {
    ...numbers,
    ...Object.fromEntries(methods.map((name) => [name, () => (name.startsWith('create') ? {} : null)])),
    ...Object.fromEntries(missing.map((name) => [name, unimplemented(name)])),
    drawingBufferWidth: width,
    drawingBufferHeight: height,
    getContextAttributes: () => ({ alpha: true }),
    getParameter: (name: number) => parameters[name] ?? 4096,
    getShaderPrecisionFormat: () => ({ precision: 23 }),
    getSupportedExtensions: () => [],
    // Every program is linked and has one uniform, its picture.
    getProgramParameter: (_program: object, name: number) => (name === numbers.ACTIVE_ATTRIBUTES ? 0 : 1),
    getActiveUniform: () => ({ name: 'map', type: SAMPLER_2D, size: 1 }),
    texSubImage2D(...given: unknown[]) {
      accessSync(fileURLToPath((given.at(-1) as { localUri: string }).localUri));
      glUse.picturesUploaded++;
    },
    flushEXP() {
      queued = 0;
    },
    endFrameEXP() {
      if (++queued > 1) throw new Error('Pictures pile up before the GPU');
      glUse.pictures++;
    },
  };
}

/** The phone is held still and looks just above the horizon, where Android turns its angles round. */
export const deviceMotion = {
  setUpdateInterval() {},
  addListener(_event: string, listener: (reading: object) => void) {
    const timer = setInterval(
      () =>
        listener({
          rotation: { alpha: 1 - Math.PI, beta: 1.57, gamma: Math.PI, timestamp: Date.now() },
          orientation: 0,
        }),
      16,
    );
    glUse.sensorListeners++;
    return {
      remove() {
        clearInterval(timer);
        glUse.sensorListeners--;
      },
    };
  },
};
