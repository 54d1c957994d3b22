import type { Page } from '@playwright/test';

export interface Leftovers {
  timers: number;
  frameRequests: number;
  sensorListeners: number;
  /** Every GL object goes with its context. */
  glContexts: number;
  /** Those too that are given up, as long as anything refers to them. */
  heldContexts: number;
}

// As text, because the compiler would put its own helpers into a function.
const COUNTERS = `{
  const timers = new Set(), frames = new Set(), sensors = new Set(), contexts = [];
  const after = (owner, name, note) => {
    const original = owner[name];
    owner[name] = function (...given) {
      const result = original.apply(this, given);
      note(result, ...given);
      return result;
    };
  };
  for (const [ask, cancel, pending] of [['setTimeout', 'clearTimeout', timers], ['requestAnimationFrame', 'cancelAnimationFrame', frames]]) {
    const original = window[ask];
    window[ask] = (job, ...rest) => {
      const id = original((...given) => (pending.delete(id), job(...given)), ...rest);
      pending.add(id);
      return id;
    };
    after(window, cancel, (_, id) => pending.delete(id));
  }
  after(window, 'setInterval', (id) => timers.add(id));
  after(window, 'clearInterval', (_, id) => timers.delete(id));
  after(window, 'addEventListener', (_, type, listener) => type.startsWith('device') && sensors.add(listener));
  after(window, 'removeEventListener', (_, type, listener) => type.startsWith('device') && sensors.delete(listener));
  after(HTMLCanvasElement.prototype, 'getContext', (gl, kind) => gl && kind === 'webgl2' && contexts.push(new WeakRef(gl)));
  window.leftovers = () => ({
    timers: timers.size,
    frameRequests: frames.size,
    sensorListeners: sensors.size,
    glContexts: contexts.filter((gl) => gl.deref()?.isContextLost() === false).length,
    heldContexts: contexts.filter((gl) => gl.deref()).length,
  });
}`;

/** Call it before the page loads. */
export const countLeftovers = (page: Page) => page.addInitScript(COUNTERS);

export async function leftovers(page: Page): Promise<Leftovers> {
  await page.requestGC();
  return page.evaluate('leftovers()');
}
